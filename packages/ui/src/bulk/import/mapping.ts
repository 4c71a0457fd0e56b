import { type BulkGridColumn, columnLabel } from "../columns.ts";
import { HEADER_ALIASES, PLAIN_PRICE_WORDS, TURNING_WORDS, VAGUE_NAMES } from "./header-aliases.ts";

/** Where a column of the file goes when it is left out. */
export const IGNORE_COLUMN = "ignore";

/** For each column of the file, the key of the grid's column that it fills, or `IGNORE_COLUMN`. */
export type ImportColumnMapping = readonly string[];

/** "Sell Price (₹)" and "sell-price" are the same heading. */
const plainName = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, "");

const wordsOf = (text: string) =>
  text
    .replace(/([a-z])([A-Z])/g, "$1 $2")
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter((word) => word !== "");

const isFigure = ({ key, kind }: BulkGridColumn) => kind === "money" || kind === "qty" || key === "gstRate";

/** How plainly a heading names the column, 0 where it doesn't: by its label, a known name, or one among other words. */
function fitOf(heading: string, column: BulkGridColumn): number {
  const whole = plainName(heading);
  const label = plainName(columnLabel(column));
  if (whole === "") return 0;
  if (whole === label) return 1000;
  const names = [label, ...(HEADER_ALIASES[column.key]?.split(" ") ?? [])];
  const weigh = (name: string) => (VAGUE_NAMES.has(name) ? 0 : 100) + name.length;
  if (names.includes(whole)) return weigh(whole) + 0.5;

  const words = wordsOf(heading);
  const fits = words.flatMap((_, start) =>
    words.slice(start).map((__, length) => {
      const name = words.slice(start, start + length + 1).join("");
      const others = words.toSpliced(start, length + 1);
      const isVaguePrice = column.kind === "money" && VAGUE_NAMES.has(name);
      const isTurned =
        isFigure(column) &&
        others.some((word) => TURNING_WORDS.has(word) || (isVaguePrice && !PLAIN_PRICE_WORDS.has(word)));
      return names.includes(name) && !isTurned ? weigh(name) : 0;
    }),
  );
  return Math.max(0, ...fits);
}

/**
 * Each heading means the column that it names most plainly, also when another heading names that column more plainly:
 * then it is left out, since the next best guess would put goods on sale at cost price.
 */
export function autoMapColumns(
  headers: readonly string[],
  columns: readonly BulkGridColumn[],
): ImportColumnMapping {
  const meanings = headers.map((heading) =>
    columns
      .map((column) => ({ key: column.key, fit: fitOf(heading, column) }))
      .reduce((best, next) => (next.fit > best.fit ? next : best), { key: IGNORE_COLUMN, fit: 0 }),
  );
  return meanings.map(({ key, fit }, index) => {
    const isOutdone = meanings.some(
      (other, place) => other.key === key && (other.fit > fit || (other.fit === fit && place < index)),
    );
    return isOutdone ? IGNORE_COLUMN : key;
  });
}

const FIRST_ROWS = 20;

type Row = readonly string[];

/** How many columns a row of headings names. Figures are no headings. */
const countNamed = (row: Row, columns: readonly BulkGridColumn[]) =>
  row.some((cell) => /^[\d.,]+$/.test(cell))
    ? 0
    : autoMapColumns(row, columns).filter((key) => key !== IGNORE_COLUMN).length;

/** "Rate" may stand over "MRP", "Sale" and "Purchase": only together they say which price is which. */
function joinHeadings(upper: Row, lower: Row): Row {
  let over = "";
  return Array.from({ length: Math.max(upper.length, lower.length) }, (_, index) => {
    const [above = "", below = ""] = [upper[index], lower[index]];
    over = above || over;
    return below && below !== above ? `${below} ${over}` : above;
  });
}

/** A shop's name, a title or a date may stand above the table: its headings name two columns at least. */
export function splitHeadings(
  rows: readonly Row[],
  columns: readonly BulkGridColumn[],
): { headers: Row; data: readonly Row[] } {
  const found = rows.slice(0, FIRST_ROWS).findIndex((row) => countNamed(row, columns) >= 2);
  const [headers = [], next = [], ...rest] = rows.slice(Math.max(0, found));
  const both = joinHeadings(headers, next);
  const isSecondRow =
    next.some((cell, index) => cell && !headers[index]) &&
    countNamed(next, columns) > 0 &&
    countNamed(both, columns) > countNamed(headers, columns);
  if (isSecondRow) return { headers: both, data: rest };
  return { headers, data: rows.slice(Math.max(0, found) + 1) };
}

/** Whether the file has the grid's own headings, as the template does: then there is nothing to ask. */
export function headersMatchLabels(headers: readonly string[], columns: readonly BulkGridColumn[]): boolean {
  const labels = new Set(columns.map((column) => plainName(columnLabel(column))));
  labels.delete("");
  const names = headers.map(plainName).filter((name) => name !== "");
  return (
    names.length > 0 && names.length >= Math.min(4, labels.size) && names.every((name) => labels.has(name))
  );
}

/** A column of the grid takes its values from one column of the file. */
export const mapColumn = (mapping: ImportColumnMapping, index: number, target: string): ImportColumnMapping =>
  mapping.map((key, position) => {
    if (position === index) return target;
    return key === target ? IGNORE_COLUMN : key;
  });

const ITEM_ESSENTIALS = ["name", "sellingPrice"];

/** What an item cannot do without and no column of the file gives; other records are not asked for it. */
export function missingRequiredImportKeys(
  mapping: ImportColumnMapping,
  columns: readonly BulkGridColumn[],
): string[] {
  const isAboutItems = ITEM_ESSENTIALS.every((key) => columns.some((column) => column.key === key));
  return isAboutItems ? ITEM_ESSENTIALS.filter((key) => !mapping.includes(key)) : [];
}
