import { itemCodeText } from "#shared/commerce/item-codes.ts";
import { isAbroad } from "#shared/documents/gst-states.ts";
import { PHONE_DIGITS } from "#ui/kit/fields/phone.ts";
import { digitsIn, readDate, readPhone, readSignedNumber, type Typed } from "#ui/kit/fields/text-readers.ts";
import { isSameName, normalizeName } from "#ui/lib/names.ts";
import {
  type CellIssue,
  isBlankCell,
  isLostInFile,
  onOneLine,
  type ParsedCell,
  parseBalanceCell,
  parseNumberCell,
  parseStateCell,
  parseTaxCell,
} from "../cell-values.ts";
import { type BulkGridColumn, optionLabel } from "../columns.ts";
import { type BulkGridRow, withFixedState } from "../rows.ts";
import { leftOutColumns, taxTypesIn } from "./heading-hints.ts";
import type { ImportColumnMapping, Table } from "./mapping.ts";
import type { ReferenceIdMap } from "./references.ts";

function parsePhone(text: string): ParsedCell {
  const phone = readPhone(text);
  if (phone.is === "value") return phone;
  return { value: text, issue: digitsIn(text).length < PHONE_DIGITS ? "too-short" : "too-long" };
}

const valueOr = (issue: CellIssue, read: Typed<string>, text: string): ParsedCell =>
  read.is === "value" ? read : { value: text, issue };

/** Codes of goods have an even number of digits: a spreadsheet program drops the zero in front. */
function tidyHsn(text: string): string {
  const code = text.replace(/\s/g, "");
  return /^(?:\d\d)*\d$/.test(code) ? `0${code}` : code;
}

/** The last line of many lists is no record. */
const SUM = /^(?:(?:grand|sub|net)[\s-]*)?total\W*$/i;

/** A spreadsheet program makes dates of codes, and of two codes in one cell none is ever scanned. */
function barcodeIssue(code: string): CellIssue | undefined {
  if (/\d{8,}[^\da-z]+\d{8,}/i.test(code)) return "many-codes";
  return /\D/.test(code) && readDate(code).is === "value" ? "lost-in-file" : undefined;
}

/** Answers to "TCS applicable" and to "Cost incl. GST". */
const ANSWERS = {
  true: /^(?:true|yes|y|1|x|✓|incl(?:usive|uded)?\.?|with (?:gst|tax))$/i,
  "": /^(?:false|no|n|0|excl(?:usive|uded)?\.?|extra|without (?:gst|tax))$/i,
};

/** A cell of the file that holds something, as a value of the column. */
function parseImportCell(column: BulkGridColumn, text: string, ids: ReferenceIdMap): ParsedCell {
  const { key, kind, maxLength, options = [] } = column;
  if (isLostInFile(text)) return { value: kind === "reference" ? "" : text, issue: "lost-in-file" };
  if (maxLength !== undefined && text.length > maxLength) return { value: text, issue: "too-long" };
  if (key === "gstRate") return parseTaxCell(text);
  if (key === "openingBalance") return parseBalanceCell(text);
  if (key === "state") return parseStateCell(text);
  if (key === "barcode") {
    const issue = barcodeIssue(text);
    return issue ? { value: text, issue } : { value: itemCodeText(text) };
  }
  if (key === "hsnCode") return { value: tidyHsn(text) };
  switch (kind) {
    case "phone":
      return parsePhone(text);
    case "money":
    case "qty": {
      const number = parseNumberCell(text, kind);
      // Goods without a price have a 0 there in many programs, and would be sold for it.
      return ["sellingPrice", "mrp"].includes(key) && Number(number.value) === 0 ? { value: "" } : number;
    }
    case "reference": {
      const id = ids.get(key)?.get(text.toLowerCase());
      if (id === null) return { value: "", issue: "not-created" };
      // Left out, the unit would be pieces: kilograms must not become them unseen.
      return id === undefined && key === "uom"
        ? { value: text, issue: "not-an-option" }
        : { value: id ?? "" };
    }
    case "boolean":
      for (const [value, words] of Object.entries(ANSWERS)) if (words.test(text)) return { value };
      return { value: text, issue: "not-an-option" };
    case "select": {
      const option = options.find((each) =>
        [each.value, optionLabel(each), ...(each.otherNames ?? [])].some((name) => isSameName(name, text)),
      );
      return option ? { value: option.value } : { value: text, issue: "not-an-option" };
    }
    case "date":
      return valueOr("not-a-date", readDate(text), text);
    case "number":
      return valueOr("not-a-number", readSignedNumber(text), text);
    default:
      return { value: text };
  }
}

/** They have lines of their own. */
const NOTES = "notes";

/** Two records never share one. */
const UNIQUE_KEYS = ["barcode", "phone"];

/** A balance may well be none; a tax rate of 0 is one. */
const saysNothing = (key: string, text = "") =>
  key === "openingBalance" ? !/[1-9]/.test(text) : text.trim() === "";

const nameOf = ({ values }: BulkGridRow) => normalizeName(values.name ?? "");

/** "Shirt" in three sizes, none of which has a barcode: size and colour belong to the name, or no bill tells them apart. */
function withNamesApart(rows: readonly BulkGridRow[]): readonly BulkGridRow[] {
  const seen = new Set<string>();
  const shared = new Set<string>();
  for (const name of rows.map(nameOf)) (seen.has(name) ? shared : seen).add(name);
  const apart = new Set(rows.filter(({ values }) => !values.barcode).map(nameOf));
  return rows.map((row) => {
    const { name, model, ...others } = row.values;
    if (!name || !model || !shared.has(nameOf(row)) || !apart.has(nameOf(row))) return row;
    return { ...row, values: { ...others, name: `${name} ${model}`.replaceAll(" · ", " ") } };
  });
}

/** Goods of one name can be told apart by their barcodes only, and not every shop takes them. */
function withNamesakes(rows: readonly BulkGridRow[]): BulkGridRow[] {
  /** By name: whether all that have it have a barcode too. */
  const namesakes = new Map<string, boolean>();
  return withNamesApart(rows).map((row) => {
    const name = nameOf(row);
    const others = namesakes.get(name);
    const canShare = others !== false && Boolean(row.values.barcode);
    namesakes.set(name, canShare);
    if (others === undefined || name === "") return row;
    return { ...row, issues: { name: canShare ? "shared-name" : "twice", ...row.issues } };
  });
}

/** The file's rows as rows of the grid; those that hold nothing at all are left out. */
export function buildImportedRows(
  rows: readonly (readonly string[])[],
  mapping: ImportColumnMapping,
  columns: readonly BulkGridColumn[],
  nextId: () => string,
  ids: ReferenceIdMap,
  leftOut: ReturnType<typeof leftOutColumns> = new Map(),
): BulkGridRow[] {
  const targets = mapping.map((key) => columns.find((column) => column.key === key));
  const filled = rows.filter((row) => row.some((cell) => cell.trim() !== ""));
  const seen = new Set<string>();
  const areGoods = columns.some(({ key }) => key === "barcode");
  const built = filled.map((row) => {
    const values: Record<string, string> = {};
    const issues: Record<string, CellIssue> = {};
    targets.forEach((column, index) => {
      const text = column?.key === NOTES ? (row[index] ?? "").trim() : onOneLine(row[index]);
      if (!column || isBlankCell(text)) return;
      const { value, issue } = parseImportCell(column, text, ids);
      values[column.key] = value;
      const isTwice = UNIQUE_KEYS.includes(column.key) && seen.has(column.key + value);
      seen.add(column.key + value);
      if (issue || isTwice) issues[column.key] = issue ?? "twice";
    });
    const state = row[mapping.indexOf("state")]?.trim();
    if (state && isAbroad(values.country)) {
      values.state = state;
      delete issues.state;
    }
    for (const [key, places] of leftOut) {
      const isAskedFor = key !== "openingBalance" || places.some((place) => !saysNothing(key, row[place]));
      if (isAskedFor && saysNothing(key, values[key])) issues[key] ??= "left-out";
    }
    if (areGoods && SUM.test(values.name ?? "")) issues.name = "sum";
    return withFixedState({ id: nextId(), values, ...(Object.keys(issues).length > 0 && { issues }) });
  });
  return areGoods ? withNamesakes(built) : built;
}

/** Values that were given for every row, where the file has none. */
function withDefaults(row: BulkGridRow, defaults: Readonly<Record<string, string>>): BulkGridRow {
  const missing = Object.entries(defaults).filter(([key, value]) => value !== "" && !row.values[key]);
  return missing.length > 0 ? { ...row, values: { ...row.values, ...Object.fromEntries(missing) } } : row;
}

/**
 * A list with rates leaves them out for goods without tax, and for those that somebody forgot. Where most of the column
 * are no rates, it holds amounts: ₹12 among them are not 12%.
 */
function withTaxDoubted(rows: readonly BulkGridRow[]): readonly BulkGridRow[] {
  const filled = rows.filter(({ values }) => values.gstRate);
  const wrong = filled.filter(({ issues }) => issues?.gstRate);
  if (filled.length === 0) return rows;
  const areAmounts = wrong.length * 2 > filled.length;
  return rows.map((row) => {
    if (row.values.gstRate && !areAmounts) return row;
    const doubt = row.values.gstRate ? "gst-not-a-slab" : "no-rate";
    return { ...row, issues: { gstRate: doubt, ...row.issues } };
  });
}

interface Import {
  table: Table;
  mapping: ImportColumnMapping;
  columns: readonly BulkGridColumn[];
  /** What was chosen for columns that the file doesn't have. */
  defaults: Readonly<Record<string, string>>;
  ids: ReferenceIdMap;
  nextId: () => string;
}

/** A whole list: what it says in its headings counts for each row, and what was not taken from it is asked for. */
export function importRows({
  table,
  mapping,
  columns,
  defaults,
  ids,
  nextId,
}: Import): readonly BulkGridRow[] {
  const given: Readonly<Record<string, string>> = {
    ...taxTypesIn(table, mapping),
    ...defaults,
  };
  const leftOut = new Map([...leftOutColumns(table, mapping, columns)].filter(([key]) => !given[key]));
  const rows = buildImportedRows(table.rows, mapping, columns, nextId, ids, leftOut);
  return withTaxDoubted(rows.map((row) => withDefaults(row, given)));
}
