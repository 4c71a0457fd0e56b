import { readNumber } from "#ui/kit/fields/text-readers.ts";
import type { BulkGridColumn } from "../columns.ts";
import {
  IGNORE_COLUMN,
  type ImportColumnMapping,
  plainName,
  type Table,
  withoutTaxType,
  wordsOf,
} from "./mapping.ts";

/** Of what a heading speaks, also where it names no column. */
const SUBJECTS: Readonly<Record<string, { speaks: RegExp; alone?: RegExp; unless: RegExp }>> = {
  gstRate: { speaks: /^(?:[cis]|ut)?gst$|^tax$|^vat$|^cess$/, unless: /^(?:price|mrp|cost|incl|excl|with)/ },
  uom: { speaks: /^(?:unit|uom|uqc)$/, unless: /^(?:price|rate|mrp|cost|gst|tax|stock)$/ },
  openingBalance: {
    speaks:
      /^(?:balance|bal|due|outstanding|pending|debit|credit|dr|cr|receivable|payable|advance|get|give|udha+ri?|jama|lena|dena|ba+ki|owes?)$/,
    alone: /^(?:amount|amt|rs)$/,
    unless: /^(?:op|limit|day|date|period|term|note|point|allowed|type|rating|status)/,
  },
};

/** By column of the grid, the columns of the file that speak of the same and are left out. */
export function leftOutColumns(
  { headers, rows }: Table,
  mapping: ImportColumnMapping,
  columns: readonly BulkGridColumn[],
): ReadonlyMap<string, readonly number[]> {
  const leftOut = new Map<string, number[]>();
  for (const [key, { speaks, alone, unless }] of Object.entries(SUBJECTS)) {
    const places = headers.flatMap((heading, index) => {
      const words = wordsOf(heading);
      const isSpokenOf = words.some((word) => speaks.test(word)) || alone?.test(words.join(""));
      const isMeant = isSpokenOf && !words.some((word) => unless.test(word));
      const isLeftOut = isMeant && mapping[index] === IGNORE_COLUMN;
      return isLeftOut && rows.some((row) => row[index]?.trim()) ? [index] : [];
    });
    if (places.length > 0 && columns.some((column) => column.key === key)) leftOut.set(key, places);
  }
  return leftOut;
}

const TAX_TYPES = {
  exclusive: /\bexcl|(?:\b(?:without|before|plus|ex)|\+)[\s.-]*(?:gst|tax)|\b(?:gst|tax) extra/i,
  inclusive: /\bincl|\b(?:with|after) (?:gst|tax)/i,
};

const OPPOSITES = { exclusive: "inclusive", inclusive: "exclusive", none: "" };
const taxTypeIn = (heading: string) =>
  (["exclusive", "inclusive"] as const).find((type) => TAX_TYPES[type].test(heading));

const figureOf = (text = "") => {
  const figure = readNumber(text.replace("%", ""));
  return figure.is === "value" ? Number(figure.value) : 0;
};

/** Where a column that was left out is the price with its GST, or without, the figures say how it is taxed. */
function taxTypeInFigures({ headers, rows }: Table, mapping: ImportColumnMapping) {
  const [price, rate] = [mapping.indexOf("sellingPrice"), mapping.indexOf("gstRate")];
  const taxed = rows
    .map((row) => row.map(figureOf))
    .filter((row) => (row[price] ?? 0) > 0 && (row[rate] ?? 0) >= 1);
  const holds = (change: (price: number, factor: number) => number) =>
    headers.some(
      (_, index) =>
        mapping[index] === IGNORE_COLUMN &&
        taxed.every((row) => {
          const other = change(row[price] ?? 0, 1 + (row[rate] ?? 0) / 100);
          const isOther = [other.toFixed(2), other.toFixed(0)].some(
            (figure) => Number(figure) === row[index],
          );
          return isOther && row[index] !== row[price];
        }),
    );
  if (taxed.length === 0) return "";
  if (holds((amount, factor) => amount * factor)) return "exclusive";
  return holds((amount, factor) => amount / factor) ? "inclusive" : "";
}

/** "Rate (excl. GST)" says of every price in its column how it is taxed. */
export function taxTypesIn(table: Table, mapping: ImportColumnMapping) {
  const { headers } = table;
  const typeOf = (price: string) => {
    const heading = headers[mapping.indexOf(price)];
    if (!heading) return "";
    // Beside "Price incl. GST", a plain "Price" is the one without.
    const twin = headers.find(
      (other) => other !== heading && plainName(withoutTaxType(other)) === plainName(heading),
    );
    return taxTypeIn(heading) ?? (twin && OPPOSITES[taxTypeIn(twin) ?? "none"]) ?? "";
  };
  return {
    gstType: typeOf("sellingPrice") || taxTypeInFigures(table, mapping),
    costPriceType: typeOf("purchasePrice"),
  };
}
