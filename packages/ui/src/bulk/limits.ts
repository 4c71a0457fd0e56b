/** What an import takes from one spreadsheet. */
export const IMPORT_MAX_BYTES = 2 * 1024 * 1024;
export const IMPORT_MAX_ROWS = 2_000;
/** Rows in which a column's example is looked for. */
export const IMPORT_SAMPLE_ROWS = 20;
/** Rows of the template in which codes and phone numbers stay text. */
export const IMPORT_TEMPLATE_TEXT_ROWS = 300;
export const IMPORT_UNMATCHED_SHOWN = 60;
