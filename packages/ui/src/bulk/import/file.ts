import type { TextKey } from "#ui/i18n/catalog.ts";
import type { BulkGridColumn } from "../columns.ts";
import { IMPORT_MAX_BYTES, IMPORT_MAX_ROWS } from "../limits.ts";
import { parseCsv } from "./csv.ts";
import { gatherColumns } from "./gather-columns.ts";
import { splitHeadings, type Table } from "./mapping.ts";

/** A spreadsheet as it was read, every cell as text. */
export interface ImportTable extends Table {
  fileName: string;
}

export const IMPORT_ERRORS = {
  unsupported: "inventory.csv.unsupported",
  "too-large": "inventory.csv.tooLarge",
  "too-many-rows": "inventory.csv.tooManyRows",
  empty: "inventory.csv.empty",
} as const satisfies Record<string, TextKey>;
export type ImportError = keyof typeof IMPORT_ERRORS;

type SheetValue = string | number | boolean | Date | null | undefined;

const TEXT_EXTENSIONS = [".csv", ".txt", ""];
const WORKBOOK_EXTENSION = ".xlsx";

const fileExtension = (name: string) => /\.[^.]*$/.exec(name)?.[0].toLowerCase() ?? "";

export function cellText(value: SheetValue): string {
  if (value === null || value === undefined) return "";
  if (typeof value === "number") {
    // What a sum that comes to nothing leaves over, 1.13686837721616E-13, shows as 0 there.
    if (Math.abs(value) < 1e-6) return "0";
    // As spreadsheet programs show it: a computed price may be stored as 118.00000000000001. Beyond 15 digits they
    // have lost the rest, and the exponent that comes out says so.
    const shown = value.toPrecision(15);
    return shown.includes("e+") ? shown : String(Number(shown));
  }
  if (value instanceof Date) return value.toISOString().slice(0, 10);
  const text = String(value).trim();
  // ="0123" and '0123 are how lists keep a spreadsheet program from taking a code for a number.
  const [, formula, digits = text] = /^(?:="([^"]*)"|'(\d+))$/.exec(text) ?? [];
  return formula ?? digits;
}

/** Spreadsheet programs write an ordinary CSV in the old encoding of Windows, and a tabbed text in UTF-16. */
function decodeText(bytes: Uint8Array): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder("utf-16le").decode(bytes);
  try {
    return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder("windows-1252").decode(bytes);
  }
}

async function readRows(file: File, maxRows: number): Promise<readonly (readonly SheetValue[])[]> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  if (fileExtension(file.name) !== WORKBOOK_EXTENSION) return parseCsv(decodeText(bytes));
  const { readFirstSheet } = await import("#ui/export/read-workbook.ts");
  return readFirstSheet(bytes, maxRows);
}

const ROWS_ABOVE = 20;

/** The columns tell in which row the headings stand. */
export async function readImportFile(
  file: File,
  columns: readonly BulkGridColumn[],
  { maxBytes, maxRows } = { maxBytes: IMPORT_MAX_BYTES, maxRows: IMPORT_MAX_ROWS },
): Promise<{ table: ImportTable } | { error: ImportError }> {
  if (![...TEXT_EXTENSIONS, WORKBOOK_EXTENSION].includes(fileExtension(file.name)))
    return { error: "unsupported" };
  if (file.size > maxBytes) return { error: "too-large" };
  let rows: string[][];
  try {
    const read = await readRows(file, maxRows + ROWS_ABOVE);
    rows = read.map((row) => Array.from(row, cellText));
  } catch {
    // Damaged, locked with a password, or something else under this name.
    return { error: "unsupported" };
  }
  const { headers, data } = splitHeadings(rows, columns);
  if (data.length === 0) return { error: "empty" };
  return data.length > maxRows
    ? { error: "too-many-rows" }
    : { table: { fileName: file.name, ...gatherColumns({ headers, rows: data }, columns) } };
}
