import { latinDigits } from "#shared/commerce/spelling.ts";
import { stateOf } from "#shared/documents/gst-states.ts";
import { findGstSlab } from "#shared/money/gst.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { readAmount, readNumber, readQuantity, readSignedNumber } from "#ui/kit/fields/text-readers.ts";

/** What is wrong with a value that came from a file, or with none. */
export const CELL_ISSUES = {
  "not-a-number": "inventory.bulk.issue.not-a-number",
  "below-zero": "inventory.bulk.issue.below-zero",
  "gst-not-a-slab": "inventory.bulk.issue.gst-not-a-slab",
  "not-an-option": "inventory.bulk.issue.not-an-option",
  "not-a-state": "inventory.bulk.issue.not-a-state",
  "not-a-date": "inventory.bulk.issue.not-a-date",
  "not-created": "inventory.bulk.issue.not-created",
  "too-long": "inventory.bulk.issue.too-long",
  "too-short": "inventory.bulk.issue.too-short",
  "lost-in-file": "inventory.bulk.issue.lost-in-file",
  "many-codes": "inventory.bulk.issue.many-codes",
  refused: "inventory.bulk.issue.refused",
  "above-mrp": "inventory.bulk.issue.above-mrp",
  twice: "inventory.bulk.issue.twice",
  "shared-name": "inventory.bulk.issue.shared-name",
  sum: "inventory.bulk.issue.sum",
  "no-rate": "inventory.bulk.issue.no-rate",
  "left-out": "inventory.bulk.issue.left-out",
  "in-credit": "inventory.bulk.issue.in-credit",
} as const satisfies Record<string, TextKey>;
export type CellIssue = keyof typeof CELL_ISSUES;

/** A value for a cell; with an issue, the text stays as it was found. */
export interface ParsedCell {
  value: string;
  issue?: CellIssue;
}

/** Lists write a long name on two lines of its cell. */
export const onOneLine = (text = "") => text.trim().replace(/\s*[\r\n]+\s*/g, " ");

/** Sheets show a zero as a dash, and people write one where there is nothing. */
export const isBlankCell = (text: string) => /^[-\u2013\u2014]*$/.test(text);

/** "#N/A" of a formula, and a long code of which a spreadsheet program kept 8.90123E+12. */
export const isLostInFile = (text: string) =>
  /^#(?:N\/A|REF!|DIV\/0!|VALUE!|NAME\?|NUM!|NULL!)$/.test(text) || /^\d(?:\.\d+)?e\+?\d+$/i.test(text);

/** An amount or a quantity: "₹ 1,250.50" becomes "1250.50". What a sheet has computed, 84.7457627, is rounded. */
export function parseNumberCell(text: string, kind: "money" | "qty"): ParsedCell {
  const [read, decimals] = kind === "money" ? [readAmount, 2] : [readQuantity, 3];
  const exact = readNumber(text);
  const isComputed = exact.is === "value" && (exact.value.split(".")[1] ?? "").length > decimals;
  const number = read(isComputed ? Number(exact.value).toFixed(decimals) : text);
  if (number.is === "unfinished") {
    const signed = readSignedNumber(text);
    const isBelowZero = signed.is === "value" && signed.value.startsWith("-");
    return { value: text.trim(), issue: isBelowZero ? "below-zero" : "not-a-number" };
  }
  return { value: number.is === "value" ? number.value : "" };
}

/** "KA" and "29-Karnataka" become "Karnataka". */
export function parseStateCell(text: string): ParsedCell {
  const state = stateOf({ state: text });
  return state ? { value: state.name } : { value: text, issue: "not-a-state" };
}

/** "18%" and "18.00" become "18", and so does 0.18, which a sheet shows as 18% or not. */
export function parseGstCell(text: string): ParsedCell {
  const typed = text.trim();
  if (typed === "") return { value: "" };
  const rate = latinDigits(typed).replace(/[%\s]/g, "");
  const slab = /^\d+(\.\d+)?$/.test(rate)
    ? (findGstSlab(rate) ?? (Number(rate) < 1 ? findGstSlab((Number(rate) * 100).toFixed(2)) : null))
    : null;
  return slab === null ? { value: typed, issue: "gst-not-a-slab" } : { value: slab };
}

/** Words say a rate too: "GST @ 5%", "Exempt". */
export function parseTaxCell(text: string): ParsedCell {
  const bare = text.trim().replace(/^(?:i?gst|tax)\s*[@:-]?|(?:i?gst|tax)$/gi, "");
  const rate = parseGstCell(/^\s*(?:nil|exempt)/i.test(bare) ? "0" : bare);
  return rate.issue ? { ...rate, value: text.trim() } : rate;
}

const OWED =
  /\s*\(?(?<!\p{L})(?:dr?|debit|receivable|to (?:receive|collect)|udha+r|lena|नामे|उधार|लेना)\.?\)?$/iu;
const HELD = /\s*\(?(?<!\p{L})(?:cr?|credit|advance|payable|to pay|jama|dena|जमा|देना)\.?\)?$/iu;

/** Whether a text says nothing but on which side of the books an amount stands. */
export const isSideOfBooks = (text: string) => text.replace(OWED, "").replace(HELD, "") === "";

/** What a customer owes. Money that the shop holds for somebody must not become a debt. */
export function parseBalanceCell(text: string): ParsedCell {
  const amount = parseNumberCell(text.replace(OWED, "").replace(HELD, ""), "money");
  if (amount.issue) return { ...amount, value: text.trim() };
  return HELD.test(text) && Number(amount.value) !== 0 ? { value: text.trim(), issue: "in-credit" } : amount;
}
