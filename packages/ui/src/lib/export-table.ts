export const EXPORT_COLUMN_TYPES = ["text", "money", "qty", "int", "percent", "date"] as const;
export type ExportColumnType = (typeof EXPORT_COLUMN_TYPES)[number];

const NUMERIC_EXPORT_TYPES: readonly ExportColumnType[] = ["money", "qty", "int", "percent"];
export const isNumericColumn = ({ type }: ExportColumn) => NUMERIC_EXPORT_TYPES.includes(type);

export interface ExportColumn {
  header: string;
  type: ExportColumnType;
}

/** Amounts and dates as they are stored: each format writes them in its own way. */
export type ExportCell = string | number | null | undefined;
export type ExportRow = readonly ExportCell[];

export interface ExportTable {
  columns: readonly ExportColumn[];
  rows: readonly ExportRow[];
  /** The first row is an opening balance, which nobody counts as one. */
  hasOpening?: boolean;
  totals?: ExportRow | null;
  /** Stands in the first cell of the totals, whatever that column adds up to. */
  totalLabel?: string;
}

/** What a screen hands over to be exported or printed. */
export interface ExportSpec {
  /** The file is named after it. */
  fileBase: string;
  title: string;
  /** Lines under the title. */
  details?: readonly string[];
  /** Leaves out when the table was exported. */
  omitGenerated?: boolean;
  /** Names no branch, whichever is in view. */
  isOfWholeShop?: boolean;
  table: ExportTable;
}
