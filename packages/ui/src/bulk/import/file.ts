import type { TextKey } from "#ui/i18n/catalog.ts";
import { IMPORT_MAX_BYTES, IMPORT_MAX_ROWS } from "../limits.ts";
import { parseCsv } from "./csv.ts";

/** A spreadsheet as it was read, every cell as text. */
export interface ImportTable {
  fileName: string;
  headers: readonly string[];
  /** A row may be shorter than the headers. */
  rows: readonly (readonly string[])[];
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
  if (value === null || value === undefined || value === false) return "";
  // As spreadsheet programs show it: a computed price may be stored as 118.00000000000001.
  if (typeof value === "number") return String(Number(value.toPrecision(15)));
  if (value instanceof Date) return value.toISOString().slice(0, 10);
  return String(value).trim();
}

function tableFromRows(fileName: string, rows: readonly (readonly SheetValue[])[]): ImportTable | undefined {
  const [headers, ...data] = rows.map((row) => Array.from(row, cellText));
  return headers && { fileName, headers, rows: data };
}

async function readRows(file: File): Promise<readonly (readonly SheetValue[])[]> {
  if (fileExtension(file.name) !== WORKBOOK_EXTENSION) return parseCsv(await file.text());
  const { readFirstSheet } = await import("#ui/export/read-workbook.ts");
  return readFirstSheet(new Uint8Array(await file.arrayBuffer()));
}

export async function readImportFile(
  file: File,
  { maxBytes, maxRows } = { maxBytes: IMPORT_MAX_BYTES, maxRows: IMPORT_MAX_ROWS },
): Promise<{ table: ImportTable } | { error: ImportError }> {
  if (![...TEXT_EXTENSIONS, WORKBOOK_EXTENSION].includes(fileExtension(file.name)))
    return { error: "unsupported" };
  if (file.size > maxBytes) return { error: "too-large" };
  let table: ImportTable | undefined;
  try {
    table = tableFromRows(file.name, await readRows(file));
  } catch {
    // Damaged, locked with a password, or something else under this name.
    return { error: "unsupported" };
  }
  if (!table || table.rows.length === 0) return { error: "empty" };
  return table.rows.length > maxRows ? { error: "too-many-rows" } : { table };
}
