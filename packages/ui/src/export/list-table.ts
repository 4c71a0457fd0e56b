import { translate } from "#ui/i18n/translate.ts";
import { type ExportCell, type ExportColumnType, type ExportTable, isNumericColumn } from "./table.ts";

/** A column of a list's export. */
export interface ExportColumnDef<Row> {
  header: string;
  value: (record: Row) => ExportCell;
  /** "text" when left out. */
  type?: ExportColumnType;
  /** Stays also when every cell is empty. */
  required?: boolean;
  /** The form field that it shows: the column goes where the shop has hidden the field. */
  field?: string;
  /** Whether the record fills the column; left out, any value does that is not empty or 0. */
  hasData?: (record: Row) => boolean;
}

/** The columns of a list that hold something, for the given records. */
export function buildExportTable<Row>(
  columns: readonly ExportColumnDef<Row>[],
  records: readonly Row[],
  { hiddenFields = [] }: { hiddenFields?: readonly string[] } = {},
): ExportTable {
  const kept = columns.filter(({ field, required, header, type = "text", value, hasData }) => {
    if (field !== undefined && hiddenFields.includes(field)) return false;
    const isFilled = hasData ?? ((record) => !isEmptyCell(value(record), isNumericColumn({ header, type })));
    return required || records.some(isFilled);
  });
  return {
    columns: kept.map(({ header, type = "text" }) => ({ header, type })),
    rows: records.map((record) => kept.map(({ value }) => value(record))),
  };
}

const isEmptyCell = (value: ExportCell, numeric: boolean) =>
  String(value ?? "").trim() === "" || (numeric && Number(value) === 0);

/** The value of a record's custom field. */
export function exportCellValue(value: unknown): ExportCell {
  if (value === null || value === undefined || value === "" || value === false) return null;
  if (value === true) return translate("common.yes");
  return typeof value === "number" ? value : String(value);
}

/** Says yes or no, and is left out where every record says no. */
export const yesNoColumn = <Row>(
  header: string,
  predicate: (record: Row) => boolean,
  field?: string,
): ExportColumnDef<Row> => ({
  header,
  value: (record) => translate(predicate(record) ? "common.yes" : "common.no"),
  hasData: predicate,
  ...(field !== undefined && { field }),
});
