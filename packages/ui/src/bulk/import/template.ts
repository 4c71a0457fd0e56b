/*
 * Builds the workbook that a user fills in and imports, and hands it over as a download.
 * `templateSheets` makes two sheets: one with the column headings over blank rows, and one with
 * instructions. Both use the same `isRequired`, so the headings marked as required and those
 * listed in the guide agree.
 */
import type { SheetCell } from "#ui/export/sheet.ts";
import type { WorkbookSheet } from "#ui/export/workbook.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type BulkGridColumn, columnLabel } from "../columns.ts";
import { IMPORT_TEMPLATE_TEXT_ROWS } from "../limits.ts";

/** Codes and figures that a spreadsheet program would otherwise take for numbers or dates. */
const TEXT_FORMAT_COLUMNS = ["barcode", "hsnCode", "aliasCode", "lowStockAlertQty", "code", "accountNumber"];
/**
 * A key that the grid has no column for does nothing, as only existing columns are checked against
 * it.
 */
const ALWAYS_REQUIRED = ["name", "sellingPrice"];
/**
 * Does not hinder reading the file back: `plainName` in mapping.ts drops punctuation, so "Name *"
 * and "Name" compare as equal.
 */
const REQUIRED_HEADER_MARK = " *";
const HEADING_COLOUR = "#0F172A";
const REQUIRED_HEADING_COLOUR = "#B91C1C";
const GUIDE_WIDTH = 92;

/**
 * Six more than the label's length, kept within 12 and 38: a label of 4 gives 12, one of 20 gives
 * 26, one of 40 gives 38.
 */
const columnWidth = (label: string) => Math.min(38, Math.max(12, label.length + 6));

type IsRequired = (column: BulkGridColumn) => boolean;

/**
 * A generator can be run through only once, so each workbook needs a new call.
 */
function* columnSheetRows(
  columns: readonly BulkGridColumn[],
  isRequired: IsRequired,
): Generator<SheetCell[]> {
  yield columns.map((column) => ({
    value: columnLabel(column) + (isRequired(column) ? REQUIRED_HEADER_MARK : ""),
    bold: true,
    shaded: true,
    colour: isRequired(column) ? REQUIRED_HEADING_COLOUR : HEADING_COLOUR,
  }));
  // One array is yielded for all blank rows, so whoever reads them must not change it.
  const blank = columns.map(({ key }) => ({ value: "", keepsText: TEXT_FORMAT_COLUMNS.includes(key) }));
  for (let row = 0; row < IMPORT_TEMPLATE_TEXT_ROWS; row++) yield blank;
}

/** How to fill the template, a line a row. */
function templateGuideRows(columns: readonly BulkGridColumn[], isRequired: IsRequired): SheetCell[][] {
  const required = columns.filter(isRequired).map(columnLabel).join(", ");
  const texts = [
    translate("inventory.csv.guideTitle"),
    "",
    translate("inventory.csv.guideKeepHeadings"),
    translate("inventory.csv.guideReorder"),
    `${translate("inventory.csv.guideRequired")} ${required}`,
    translate("inventory.csv.guideBlank"),
    "",
    translate("inventory.csv.guideValuesTitle"),
    translate("inventory.csv.guideGst"),
    translate("inventory.csv.guideReferences"),
    translate("inventory.csv.guideDates"),
    translate("inventory.csv.guideMoney"),
    ...(columns.some(({ kind }) => kind === "image") ? [translate("inventory.csv.guidePhotoColumn")] : []),
    "",
    translate("inventory.csv.guideNothingSaved"),
  ];
  // Headings are recognised by their text, so these must be the same translations as in `texts` to
  // come out bold.
  const headings = [translate("inventory.csv.guideTitle"), translate("inventory.csv.guideValuesTitle")];
  return texts.map((value) => [{ value, wrap: true, bold: headings.includes(value) }]);
}

function templateSheets(
  columns: readonly BulkGridColumn[],
  requiredKeys: readonly string[],
): WorkbookSheet[] {
  const required = [...ALWAYS_REQUIRED, ...requiredKeys];
  const isRequired: IsRequired = ({ key }) => required.includes(key);
  return [
    {
      name: translate("words.items"),
      rows: columnSheetRows(columns, isRequired),
      columnWidths: columns.map((column) => columnWidth(columnLabel(column))),
    },
    {
      name: translate("inventory.csv.templateSheetGuide"),
      rows: templateGuideRows(columns, isRequired),
      columnWidths: [GUIDE_WIDTH],
    },
  ];
}

/** Saves a workbook that has the grid's own columns, to be filled and read back. */
export async function downloadImportTemplate(
  columns: readonly BulkGridColumn[],
  requiredKeys: readonly string[],
  fileName: string,
): Promise<void> {
  // Loaded only when a template is asked for. If either import fails, the promise rejects before
  // anything is downloaded.
  const [{ writeWorkbook }, { downloadXlsx }] = await Promise.all([
    import("#ui/export/workbook.ts"),
    import("#ui/export/download.ts"),
  ]);
  downloadXlsx(await writeWorkbook(...templateSheets(columns, requiredKeys)), fileName);
}
