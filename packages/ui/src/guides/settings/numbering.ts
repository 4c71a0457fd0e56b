/*
 * Supplies the help text for document numbering: how a number is put together, how a counter's
 * bills are numbered, and the further invoice series of a branch. Every entry goes through one
 * local helper that adds the shared id prefix and calls guide, so the exported array is already
 * flat and needs no spreading.
 */
import { type GuideRow, type GuideType, guide } from "../registry.ts";

/**
 * Turns row("prefix", "input", ...) into the id settings.numbering.prefix. GuideType lets the type
 * check reject an unknown kind of control, but label and description are both plain strings:
 * swapping them still compiles and shows the long sentence as the label.
 */
const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`settings.numbering.${control}`, type, label, description);

/**
 * Limits such as three characters for the prefix, five for the suffix and five extra series are
 * only wording here, so they must be kept in step with the rules that enforce them. Retiring and
 * deleting have separate rows, each with its own confirm button, because they end differently: a
 * retired series can be restored and keeps its invoices, while deletion is for a series that has
 * never numbered one.
 */
export const numberingSettingsGuides: GuideRow[] = [
  row("reset", "select", "Start again from 1", "Every financial year by default."),
  row("show-year", "input", "Print the year", "Numbers carry the year that they belong to. On by default."),
  row("separator", "select", "Between the parts", "A hyphen, a slash or nothing."),
  row("confirm-btn", "button", "Change numbering", "Issued documents keep their numbers."),
  row("anatomy", "panel", "Next invoice number", "The number taken apart, and how long it can grow."),
  row("documents-table", "panel", "Document numbers", "How each kind of document is numbered."),
  row("prefix", "input", "Prefix", "Up to three letters or digits in front of the number."),
  row(
    "start",
    "input",
    "Starts at",
    "The first number of this branch’s series. Locks once a number is issued.",
  ),
  row("digits", "select", "Digits", "How many digits the running number is padded to."),
  row("suffix", "input", "Suffix", "Up to five characters behind the number."),
  row(
    "counter-modes",
    "select",
    "Counter numbers",
    "How the tills of a branch number their bills, online and offline.",
  ),
  row("series", "panel", "Invoice series", "Further series on which a branch numbers some of its invoices."),
  row("series-add", "button", "Add series", "A branch can have five besides the standard one."),
  row("series-branch", "select", "Branch", "Whose series are shown."),
  row("series-default", "button", "Default series", "What the cashier’s new bills start with."),
  row("series-rename", "button", "Rename series", "The prefix never changes."),
  row("series-retire", "button", "Retire series", "Cashiers are no longer offered it. Its invoices stay."),
  row("series-restore", "button", "Restore series", "Offers a retired series again."),
  row(
    "series-delete",
    "button",
    "Delete",
    "Only a series that has never numbered an invoice can be deleted. A used one is retired instead, and its invoices keep their numbers.",
  ),
  row("series-modal", "modal", "Invoice series", "Adds or renames a series."),
  row("series-prefix", "input", "Series prefix", "Prints on every invoice of the series."),
  row("series-name", "input", "Series name", "What the cashier reads while billing."),
  row("series-save", "button", "Save series", "The series can be billed on at once."),
  row("series-retire-confirm", "button", "Confirm retirement", "Retires the series. It can be restored."),
  row("series-delete-confirm", "button", "Confirm deletion", "Deletes the series and frees its place."),
];
