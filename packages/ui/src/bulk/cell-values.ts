import { findGstSlab } from "#shared/money/gst.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { readNumber } from "#ui/kit/fields/typed.ts";

/** What is wrong with a value that came from a file. */
export const CELL_ISSUES = {
  "not-a-number": "inventory.bulk.issue.not-a-number",
  "gst-not-a-slab": "inventory.bulk.issue.gst-not-a-slab",
  "not-an-option": "inventory.bulk.issue.not-an-option",
  "not-a-date": "inventory.bulk.issue.not-a-date",
  "not-created": "inventory.bulk.issue.not-created",
  "too-long": "inventory.bulk.issue.too-long",
  "too-short": "inventory.bulk.issue.too-short",
} as const satisfies Record<string, TextKey>;
export type CellIssue = keyof typeof CELL_ISSUES;

/** A value for a cell; with an issue, the text stays as it was found. */
export interface ParsedCell {
  value: string;
  issue?: CellIssue;
}

/** An amount or a quantity: "₹ 1,250.50" becomes "1250.50". */
export function parseMoneyCell(text: string): ParsedCell {
  const number = readNumber(text);
  if (number.is === "unfinished") return { value: text.trim(), issue: "not-a-number" };
  return { value: number.is === "value" ? number.value : "" };
}

/** "18%" and "18.00" become "18". */
export function parseGstCell(text: string): ParsedCell {
  const typed = text.trim();
  if (typed === "") return { value: "" };
  const rate = typed.replace(/[%\s]/g, "");
  const slab = /^\d+(\.\d+)?$/.test(rate) ? findGstSlab(rate) : null;
  return slab === null ? { value: typed, issue: "gst-not-a-slab" } : { value: slab };
}
