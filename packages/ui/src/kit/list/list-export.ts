import { translate } from "#ui/i18n/translate.ts";
import type { ExportCell, ExportColumnType, ExportTable } from "#ui/lib/export-table.ts";

/** One column of a list's export. */
export interface ExportColumnDef<Row> {
  header: string;
  value: (record: Row) => ExportCell;
  type?: ExportColumnType;
  /** Kept although every cell is empty. */
  required?: boolean;
  /** The form field that it shows: a shop that hides the field does not export it. */
  field?: string;
  /** Whether the record says something here, where the cell alone does not tell. */
  hasData?: (record: Row) => boolean;
}

/** The table of a list with the columns that hold anything. */
export function buildExportTable<Row>(
  columns: readonly ExportColumnDef<Row>[],
  records: readonly Row[],
  { hiddenFields = [] }: { hiddenFields?: readonly string[] } = {},
): ExportTable {
  const kept = columns.filter((column) => {
    if (column.field && hiddenFields.includes(column.field)) return false;
    const hasData = column.hasData ?? ((record: Row) => !isEmptyCell(column.value(record), column.type));
    return column.required || records.some(hasData);
  });
  return {
    columns: kept.map(({ header, type = "text" }) => ({ header, type })),
    rows: records.map((record) => kept.map((column) => column.value(record))),
  };
}

function isEmptyCell(value: ExportCell, type: ExportColumnType = "text"): boolean {
  if (value === null || value === undefined || String(value).trim() === "") return true;
  return type !== "text" && type !== "date" && Number(value) === 0;
}

/** The cell of a custom field. */
export function exportCellValue(value: unknown): ExportCell {
  if (value === null || value === undefined || value === "" || value === false) return null;
  if (value === true) return translate("common.yes");
  return typeof value === "number" ? value : String(value);
}

/** The field of a form, given out as the record has it. */
export const plainColumn = <Field extends string>(header: string, field: Field, type?: ExportColumnType) => ({
  header,
  value: (record: Readonly<Record<Field, ExportCell>>) => record[field],
  type,
  field,
});

/** A column that is worth exporting only when some record says yes. */
export function yesNoColumn<Row>(
  header: string,
  predicate: (record: Row) => boolean,
  field?: string,
): ExportColumnDef<Row> {
  const value = (record: Row) => translate(predicate(record) ? "common.yes" : "common.no");
  return { header, value, hasData: predicate, field };
}
