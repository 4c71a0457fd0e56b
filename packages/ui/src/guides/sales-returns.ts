/*
 * Describes the way of a sales return from the list, through the choice of an invoice and the
 * composer, to the detail of a finished return. One helper is bound to each of the four screens,
 * and each call then yields a single row. All rows share the module "returns" and differ in the
 * screen, which guide reads from the id. The result is a flat list, with blank lines between the
 * screens for the reader alone.
 */
import { type GuideRow, type GuideType, guide } from "./registry.ts";

/**
 * Takes the screen first and the control later, so that the rows below need not repeat the screen.
 * For example, rowsOf("return-detail")("void", ...) gives the id "returns.return-detail.void", the
 * module "returns" and the screen "return-detail". Label and description are both strings, so the
 * compiler does not notice when they are swapped.
 */
const rowsOf =
  (screen: string) =>
  (name: string, type: GuideType, label: string, description: string): GuideRow =>
    guide(`returns.${screen}.${name}`, type, label, description);

/**
 * The screen passed here becomes part of every id made with the helper; changing it renames all of
 * those ids, and components that name the old ones no longer find their rows.
 */
const list = rowsOf("return-list");
const picker = rowsOf("invoice-picker");
const composer = rowsOf("return-composer");
const detail = rowsOf("return-detail");

/**
 * A name may recur on another screen but not on the same one: "search" stands under the list, the
 * picker and the composer, and gives three different ids. Labels may repeat, as "Cancel return"
 * does for the button, the modal and its confirmation. The column rows are written out with their
 * own texts, so a change to columnControls does not reach them.
 */
export const salesReturnsGuides: GuideRow[] = [
  list("search", "input", "Search returns", "Finds returns by number, invoice or customer."),
  list("sort", "button", "Sort", "Chooses what the list is sorted by."),
  list("new-return", "button", "New return", "Finds the invoice that goods come back from."),
  list("row", "button", "Return", "Opens the return beside the list."),
  list("filter-panel", "menu", "Filter returns", "Status, customers and who issued the return."),
  list("filter-row-status", "button", "Status", "Opens the filter by status."),
  list("filter-chips-status", "select", "Status choices", "One status, or all."),
  list("filter-row-customer", "button", "Customer", "Opens the filter by customer."),
  list("filter-multi-customer", "input", "Customers", "Finds the customers whose returns are shown."),
  list("filter-row-created-by", "button", "Created by", "Opens the filter by who issued the return."),
  list("filter-multi-created-by", "select", "People", "The people whose returns are shown."),
  list("columns-btn", "button", "Columns", "Opens the choice of columns."),
  list("columns-panel", "menu", "Column editor", "Shows, hides and reorders the columns."),
  list("columns-reset", "button", "Reset columns", "Brings back the usual columns."),

  picker("search", "input", "Search invoices", "Finds the invoice by number, customer or phone."),
  picker("offline-note", "panel", "Offline invoice list", "Says that the list is this counter's own copy."),
  picker("row", "button", "Invoice", "Takes the return against this invoice."),

  composer("select-all", "button", "Select all", "Takes back everything that can still be returned."),
  composer("search", "input", "Search items", "Finds a line of the invoice."),
  composer("item", "button", "Item", "Takes the item back, or leaves it with the customer."),
  composer("reason", "select", "Return reason", "Why the goods come back."),
  composer("note", "input", "Notes", "Anything else worth keeping about the return."),
  composer("refund-cash", "panel", "Cash refund", "The only way where there is no account for credit."),
  composer("refund-method", "select", "Refund method", "Cash, or credit on the customer's account."),
  composer("credit-ask", "select", "Other dues", "Settle other invoices, keep the credit or refund it."),
  composer("process", "button", "Process return", "Issues the credit note and puts the goods back in stock."),
  composer("cancel", "button", "Cancel", "Leaves without a return."),
  composer("paid-from", "select", "Paid from", "The till a cash refund leaves."),

  detail("panel", "panel", "Return detail", "One return with its items, totals and history."),
  detail("tab-summary", "button", "Summary", "What came back and where the money went."),
  detail("tab-activity", "button", "Activity", "Who issued, changed or cancelled the return, and when."),
  detail("invoice-link", "nav", "Against invoice", "Opens the invoice that the return credits."),
  detail("close", "button", "Close", "Closes the return."),
  detail("void", "button", "Cancel return", "Reverses the return. Needs the cancel-invoice permission."),
  detail("void-modal", "modal", "Cancel return", "Asks why before a return is reversed."),
  detail("void-reason", "input", "Reason", "Why the return is cancelled or deleted."),
  detail("void-confirm", "button", "Cancel return", "Reverses the return and keeps it on record."),
  detail("edit", "button", "Edit return", "Changes what came back while the shop's rules allow it."),
  detail("delete", "button", "Delete return", "Reverses the return and takes it off every list."),
  detail("delete-confirm", "button", "Delete return", "Deletes the return; its number stays unused."),
];
