import { type BulkGridColumn, columnLabel } from "../columns.ts";
import { HEADER_ALIASES } from "./header-aliases.ts";

/** Where a column of the file goes when it is left out. */
export const IGNORE_COLUMN = "ignore";

/** For each column of the file, the key of the grid's column that it fills, or `IGNORE_COLUMN`. */
export type ImportColumnMapping = readonly string[];

/** "Sell Price (₹)" and "sell-price" are the same heading. */
const plainName = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, "");

function matchNames(column: BulkGridColumn): string[] {
  return [plainName(columnLabel(column)), ...(HEADER_ALIASES[column.key] ?? [])].filter(
    (name) => name !== "",
  );
}

/** Same headings first, then those that merely contain a known one: "Selling Price Incl GST". */
export function autoMapColumns(
  headers: readonly string[],
  columns: readonly BulkGridColumn[],
): ImportColumnMapping {
  const mapping = headers.map(() => IGNORE_COLUMN);
  const names = columns.map((column) => ({ key: column.key, names: matchNames(column) }));
  const match = (fits: (header: string, name: string) => boolean) => {
    headers.forEach((text, index) => {
      const header = plainName(text);
      if (mapping[index] !== IGNORE_COLUMN || header === "") return;
      const found = names.find(
        (column) => !mapping.includes(column.key) && column.names.some((name) => fits(header, name)),
      );
      if (found) mapping[index] = found.key;
    });
  };
  match((header, name) => header === name);
  match((header, name) => header.includes(name));
  return mapping;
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
