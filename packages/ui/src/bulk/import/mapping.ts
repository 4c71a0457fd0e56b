import { readAmount } from "#ui/kit/fields/text-readers.ts";
import { type BulkGridColumn, columnLabel } from "../columns.ts";
import { isSameUnit, isUnitName } from "../items/unit-names.ts";
import {
  inEnglish,
  namesOfColumn,
  PREFERRED,
  TURNING_WORDS,
  VAGUE_NAMES,
  wordsBeside,
} from "./header-aliases.ts";

/** Where a column of the file goes when it is left out. */
export const IGNORE_COLUMN = "ignore";

/** For each column of the file, the key of the grid's column that it fills, or `IGNORE_COLUMN`. */
export type ImportColumnMapping = readonly string[];

/** "Prices as on 31/03" are prices, and a "Unit (x)" is a unit. */
export function wordsOf(text: string): readonly string[] {
  const words = text
    .replace(/([a-z])([A-Z])/g, "$1 $2")
    .toLowerCase()
    .replace(/\bas (?:on|at|of)\b.*|\([a-z]\)|[\u200b-\u200d]/g, "")
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter((word) => word !== "");
  const isMixed = words.some((word) => /^[a-z]/.test(word));
  const english = words.flatMap((word) =>
    /^[a-z0-9]/.test(word) ? [word] : (inEnglish(word) ?? (isMixed ? [] : [word])),
  );
  // Many headings say the same in two languages.
  return [...new Set(english)].map((word) =>
    word.replace(/^(price|rate|unit|item|product|tax|due|term|no|number)e?s$/, "$1"),
  );
}

/** "Sell Price (₹)" and "sell-price" are the same heading. */
export const plainName = (text: string) => wordsOf(text).join("");

/** "Price incl. all taxes" names a price. */
export const withoutTaxType = (heading: string) =>
  heading.replace(
    /(?:\b(?:incl|excl|with|without|before|after|plus|ex)\w*|\+)[\s.-]*(?:of\s+)?(?:all\s+)?(?:gst|tax(?:es)?)\b|\b(?:gst|tax)\s+(?:extra|incl|excl)\w*/gi,
    "",
  );

const MEASURE =
  /(?:[/(]|\b(?:per|in)\b)[\s.(]*(?:(?:per|in)\s+)?([a-z]{2,})|^([a-z]{2,})(?=\s+(?:rate|price)\b)/gi;

/**
 * "Rate/Kg", "Box Rate" and "Stock (in Kgs)" say how their figures are measured; "Qty (Nos)" and "Unit Price" say no
 * more than "Qty" and "Price".
 */
export function measureIn(heading: string): { unit: string; heading: string } {
  const found = [...heading.matchAll(MEASURE)].find(([, behind, before]) =>
    isUnitName(behind ?? before ?? ""),
  );
  if (!found) return { unit: "", heading };
  const [whole, behind, before] = found;
  const unit = behind ?? before ?? "";
  const isOfPieces = /^(?:pcs?|pieces?)$/i.test(unit) && /rate|price/i.test(heading);
  return { unit: isSameUnit(unit, "pcs") && !isOfPieces ? "" : unit, heading: heading.replace(whole, " ") };
}

const isFigure = ({ key, kind }: BulkGridColumn) => kind === "money" || kind === "qty" || key === "gstRate";

/** How plainly a heading names the column, 0 where it doesn't: by its label, a known name, or one among other words. */
function fitOf(given: string, column: BulkGridColumn, isOfGoods: boolean): number {
  // "Cost price includes GST?" is answered with a yes or a no.
  if (column.kind === "money" && given.trim().endsWith("?")) return 0;
  const measured = ["money", "qty"].includes(column.kind) ? measureIn(given).heading : given;
  const heading = column.kind === "money" ? withoutTaxType(measured) : measured;
  const whole = plainName(heading);
  const label = plainName(columnLabel(column));
  if (whole === "") return 0;
  if (whole === label) return 1000;
  const names = [label, ...namesOfColumn(column.key, isOfGoods)];
  const weigh = (name: string) => (VAGUE_NAMES.has(name) ? 0 : 100) + name.length;
  if (names.includes(whole)) return weigh(whole) + 0.5;

  const words = wordsOf(heading);
  const beside = wordsBeside(column);
  const fits = words.flatMap((_, start) =>
    words.slice(start).map((__, length) => {
      const name = words.slice(start, start + length + 1).join("");
      const others = words.toSpliced(start, length + 1);
      const isTurned = others.some((word) =>
        VAGUE_NAMES.has(name) ? !beside.has(word) : isFigure(column) && TURNING_WORDS.has(word),
      );
      return names.includes(name) && !isTurned ? weigh(name) : 0;
    }),
  );
  return Math.max(0, ...fits);
}

/** "Rate" beside "Disc %", "Net Rate" or "Sale" may be any of three prices. */
const OTHER_PRICE = /^(?:sale|selling|retail)$|^(?:net|final|offer|special)(?:price|rate)$/;

/** Quantity, rate and amount stand on bills and in valuations, where the rate is what the goods have cost. */
function isPriceUnclear(headers: readonly string[], mapping: ImportColumnMapping): boolean {
  const isBareRate = /^(?:unit)?(?:rate|price)$/.test(
    plainName(headers[mapping.indexOf("sellingPrice")] ?? ""),
  );
  const hasSums = headers.some((heading) =>
    /^(?:total |net )?(?:amount|amt|value|total)\b/i.test(heading.trim()),
  );
  const isBill = hasSums && mapping.includes("openingStock") && !mapping.includes("purchasePrice");
  const isReduced = headers.some((heading) => /^disc/.test(plainName(heading))) && !mapping.includes("mrp");
  const hasOther = headers.some((heading) => OTHER_PRICE.test(plainName(heading)));
  return isBareRate && (isBill || isReduced || hasOther);
}

/** "Purchase" is a price beside the selling price, unless goods that came, went or were left are counted there. */
function costColumn(headers: readonly string[], mapping: ImportColumnMapping): number {
  const countsGoods = headers.some((heading) =>
    /^(?:sales?|sold|issued?|opening|closing)$/.test(plainName(heading)),
  );
  if (countsGoods || !mapping.includes("sellingPrice") || mapping.includes("purchasePrice")) return -1;
  return headers.findIndex((heading) => /^(?:purchase|buying)$/.test(plainName(heading)));
}

/**
 * The plainest heading gets a column first. One that comes too late gets what it means next, but never a price: that
 * would put goods on sale at what they cost.
 */
export function autoMapColumns(
  headers: readonly string[],
  columns: readonly BulkGridColumn[],
): ImportColumnMapping {
  const isOfGoods = columns.some(({ key }) => key === "barcode");
  const fitHere = (heading: string, column: BulkGridColumn) => {
    const fit = fitOf(heading, column, isOfGoods);
    if (fit === 0) return 0;
    // Of two prices the one with GST is exact: ₹38.14 and 18% would make ₹45.01 of ₹45.
    const exact = column.key === "sellingPrice" && /\bincl/i.test(heading) ? 1 : 0;
    // Who sells by the piece and by the dozen scans pieces.
    const ofMany = column.kind === "money" && !isSameUnit(measureIn(heading).unit || "pcs", "pcs") ? 0.1 : 0;
    return fit + exact - ofMany + (PREFERRED[column.key]?.test(heading) ? 1000 : 0);
  };
  const meanings = headers
    .flatMap((heading, index) =>
      columns
        .map((column) => ({ index, column, fit: fitHere(heading, column) }))
        .filter(({ fit }) => fit > 0)
        .sort((one, other) => other.fit - one.fit)
        .filter(({ column }, place) => place === 0 || column.kind !== "money"),
    )
    .sort((one, other) => other.fit - one.fit);
  const mapping = headers.map(() => IGNORE_COLUMN);
  for (const { index, column } of meanings)
    if (mapping[index] === IGNORE_COLUMN && !mapping.includes(column.key)) mapping[index] = column.key;
  const cost = isOfGoods ? costColumn(headers, mapping) : -1;
  if (cost >= 0) mapping[cost] = "purchasePrice";
  if (isPriceUnclear(headers, mapping))
    return mapping.map((key) => (key === "sellingPrice" ? IGNORE_COLUMN : key));
  // Where nobody else is named, it is the firm that one deals with.
  return isOfGoods || mapping.includes("name")
    ? mapping
    : mapping.map((key) => (key === "companyName" ? "name" : key));
}

export interface Table {
  headers: readonly string[];
  /** A row may be shorter than the headers. */
  rows: readonly (readonly string[])[];
}

const FIRST_ROWS = 20;

type Row = readonly string[];

const hasFigure = (row: Row) => row.some((cell) => readAmount(cell.replace("%", "")).is === "value");

/** "(Rs./kg)" and "(%)" below the headings say how the figures are measured. */
const isRemark = (row: Row) =>
  row.some(Boolean) && row.every((cell) => /^(?:\(.*\)|[%₹]|)$/.test(cell.trim()));

/** How many columns a row of headings names. */
const countNamed = (row: Row, columns: readonly BulkGridColumn[]) =>
  autoMapColumns(row, columns).filter((key) => key !== IGNORE_COLUMN).length;

/**
 * "Rate" may stand over "MRP", "Sale" and "Purchase": only together they say which price is which. Over how many it
 * stands, nobody knows: "Tax" may be the next.
 */
function joinHeadings(upper: Row, lower: Row, columns: readonly BulkGridColumn[]): Row {
  let over = "";
  return Array.from({ length: Math.max(upper.length, lower.length) }, (_, index) => {
    const [above = "", below = ""] = [upper[index], lower[index]];
    over = above || over;
    if (!below || below === above) return above;
    const both = `${below} ${over}`;
    return !above && countNamed([both], columns) < countNamed([below], columns) ? below : both;
  });
}

/**
 * A shop's name, a title or a date may stand above the table: its headings name two columns at least, and are no
 * figures. A list without any begins with its first record.
 */
export function splitHeadings(
  rows: readonly Row[],
  columns: readonly BulkGridColumn[],
): { headers: Row; data: readonly Row[] } {
  const found = rows
    .slice(0, FIRST_ROWS)
    .findIndex((row) => !hasFigure(row) && countNamed(row, columns) >= 2);
  const [headers = [], next = [], ...rest] = rows.slice(Math.max(0, found));
  if (found < 0 && hasFigure(headers) && countNamed(headers, columns) === 0)
    return { headers: headers.map(() => ""), data: rows };
  const both = joinHeadings(headers, next, columns);
  const isPart = next.some((cell, index) => cell && !headers[index]) && countNamed(next, columns) > 0;
  const isSecondRow =
    (isPart || isRemark(next)) &&
    !hasFigure(next) &&
    countNamed(both, columns) >= countNamed(headers, columns);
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
