/*
 * Turns one section of the return into a table of headed, typed cells, which serves the screen and
 * the export alike. gstr1Table picks the column list by the section's name, tableOf runs each
 * column's value over every row, and gstr1Export places the totals under the columns that name
 * one. Columns that several sections share come from small factories, called anew for each table,
 * so their headers are translated at that moment. Two helpers work on the record counts instead
 * and decide which section to open.
 */
import {
  GSTR1_SECTIONS,
  type Gstr1B2bRow,
  type Gstr1B2clRow,
  type Gstr1B2csRow,
  type Gstr1CdnrRow,
  type Gstr1CdnurRow,
  type Gstr1DocsRow,
  type Gstr1HsnRow,
  type Gstr1NilRow,
  type Gstr1Section,
  type Gstr1SectionData,
  type Gstr1SectionState,
  type Gstr1Totals,
} from "#shared/reports/gstr1.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportCell, ExportColumnType, ExportTable } from "#ui/lib/export-table.ts";

/**
 * A section missing from the list counts as 0, so callers need not tell "absent" from "empty".
 */
export const sectionCount = (sections: readonly Gstr1SectionState[], wanted: Gstr1Section) =>
  sections.find(({ section }) => section === wanted)?.count ?? 0;

/** Stays where there is something to see, else leads to the first section that holds anything. */
export function sectionWithRecords(
  current: Gstr1Section,
  sections: readonly Gstr1SectionState[],
): Gstr1Section {
  // The current section wins even if an earlier one also has records: from "hsn" with 4 in b2b and
  // 1 in hsn, it stays on "hsn".
  if (sectionCount(sections, current) > 0) return current;
  // The order of GSTR1_SECTIONS decides, not that of the answer. With no records anywhere the
  // current section is kept, so asking again with the same counts gives the same result; the
  // report relies on that when it calls this while rendering.
  return GSTR1_SECTIONS.find((section) => sectionCount(sections, section) > 0) ?? current;
}

/**
 * The part of a column that does not depend on the row's type, so tables of different sections can
 * share one type.
 */
interface ColumnLook {
  header: string;
  type: ExportColumnType;
  /** What the foot of the column sums up. */
  total?: keyof Gstr1Totals;
  /** One head of the tax, which the total tax already holds. */
  muted?: boolean;
  /** An identifier. */
  mono?: boolean;
  /** Shown, but not exported, in an empty cell. */
  emptyText?: string;
}

/**
 * Row names just the fields that value reads, which lets one shared column serve each row type
 * that has them.
 */
interface Gstr1Column<Row> extends ColumnLook {
  value: (row: Row) => ExportCell;
}

/**
 * Cell n of a row belongs to column n, so columns and cells must keep the same order. The totals
 * are held by name and get their positions in gstr1Export.
 */
export interface Gstr1Table {
  columns: readonly ColumnLook[];
  rows: readonly (readonly ExportCell[])[];
  totals: Gstr1Totals;
}

const word = (key: string) => translate(`reports.gst.${key}`);
const supplyText = ({ supplyKind }: Pick<Gstr1B2csRow, "supplyKind">) => word(`supply.${supplyKind}`);

/**
 * Stands apart from the other tax heads because b2cl and cdnur show IGST without CGST and state
 * tax.
 */
const igstColumn = (): Gstr1Column<{ igst: string }> => ({
  header: "IGST",
  type: "money",
  muted: true,
  total: "igst",
  // Money stays the decimal text it came as; turning it into a number could bring in rounding
  // errors.
  value: (row) => row.igst,
});

/**
 * The name given for the state tax changes the header alone: under "SGST" or "UTGST" the amount is
 * read from sgst.
 */
const taxHeadColumns = (stateTax: string): Gstr1Column<Pick<Gstr1Totals, "igst" | "cgst" | "sgst">>[] => [
  igstColumn(),
  { header: "CGST", type: "money", muted: true, total: "cgst", value: (row) => row.cgst },
  { header: stateTax, type: "money", muted: true, total: "sgst", value: (row) => row.sgst },
];

const taxableColumn = (): Gstr1Column<{ taxableValue: string }> => ({
  header: word("colTaxable"),
  type: "money",
  total: "taxableValue",
  value: (row) => row.taxableValue,
});

const totalTaxColumn = (): Gstr1Column<{ totalTax: string }> => ({
  header: word("colTotalTax"),
  type: "money",
  total: "totalTax",
  value: (row) => row.totalTax,
});

const rateColumn = (): Gstr1Column<{ gstRate: string }> => ({
  header: word("colRate"),
  type: "percent",
  // Unlike money, a rate becomes a number: "5.00" gives 5.
  value: (row) => Number(row.gstRate),
});

const placeColumn = (): Gstr1Column<{ placeOfSupply: string }> => ({
  header: word("colPos"),
  type: "text",
  value: (row) => row.placeOfSupply,
});

const invoicesColumn = (): Gstr1Column<{ invoiceCount: number }> => ({
  header: word("colInvoices"),
  type: "int",
  value: (row) => row.invoiceCount,
});

const invoiceColumns = (): Gstr1Column<Pick<Gstr1B2clRow, "invoiceNumber" | "invoiceDate">>[] => [
  { header: word("colInvoice"), type: "text", value: (row) => row.invoiceNumber },
  { header: word("colDate"), type: "date", value: (row) => row.invoiceDate },
];

/**
 * It names no total, so the foot of this column stays empty.
 */
const invoiceTotalColumn = (): Gstr1Column<{ invoiceTotal: string }> => ({
  header: word("colInvoiceTotal"),
  type: "money",
  value: (row) => row.invoiceTotal,
});

const noteColumns = (): Gstr1Column<
  Pick<Gstr1CdnrRow, "noteNumber" | "noteDate" | "originalInvoiceNumber">
>[] => [
  { header: word("colNote"), type: "text", mono: true, value: (row) => row.noteNumber },
  { header: word("colNoteDate"), type: "date", value: (row) => row.noteDate },
  {
    header: word("colAgainstInvoice"),
    type: "text",
    mono: true,
    value: (row) => row.originalInvoiceNumber,
  },
];

const noteTotalColumn = (): Gstr1Column<{ totalValue: string }> => ({
  header: word("colInvoiceTotal"),
  type: "money",
  value: (row) => row.totalValue,
});

const b2bColumns = (stateTax: string): Gstr1Column<Gstr1B2bRow>[] => [
  { header: word("colGstin"), type: "text", mono: true, value: (row) => row.gstin },
  { header: word("colTradeName"), type: "text", value: (row) => row.tradeName },
  ...invoiceColumns(),
  { header: word("colType"), type: "text", value: (row) => word(`invType.${row.invoiceType}`) },
  taxableColumn(),
  ...taxHeadColumns(stateTax),
  totalTaxColumn(),
  invoiceTotalColumn(),
];

const b2clColumns = (): Gstr1Column<Gstr1B2clRow>[] => [
  placeColumn(),
  ...invoiceColumns(),
  taxableColumn(),
  igstColumn(),
  totalTaxColumn(),
  invoiceTotalColumn(),
];

const b2csColumns = (stateTax: string): Gstr1Column<Gstr1B2csRow>[] => [
  placeColumn(),
  rateColumn(),
  { header: word("colSupplyKind"), type: "text", value: supplyText },
  invoicesColumn(),
  taxableColumn(),
  ...taxHeadColumns(stateTax),
  totalTaxColumn(),
];

const cdnrColumns = (stateTax: string): Gstr1Column<Gstr1CdnrRow>[] => [
  ...noteColumns(),
  { header: word("colGstin"), type: "text", mono: true, value: (row) => row.customerGstin },
  rateColumn(),
  taxableColumn(),
  ...taxHeadColumns(stateTax),
  totalTaxColumn(),
  noteTotalColumn(),
];

const cdnurColumns = (): Gstr1Column<Gstr1CdnurRow>[] => [
  ...noteColumns(),
  placeColumn(),
  rateColumn(),
  taxableColumn(),
  igstColumn(),
  totalTaxColumn(),
  noteTotalColumn(),
];

/**
 * Exempt and non-GST amounts may be absent and then read "0.00", so the cell still holds an
 * amount. No column here names a total, so the exported totals line holds nothing but nulls.
 */
const nilColumns = (): Gstr1Column<Gstr1NilRow>[] => [
  { header: word("colSupplyKind"), type: "text", value: supplyText },
  {
    header: word("colRecipient"),
    type: "text",
    value: (row) => word(row.registered ? "registered" : "unregistered"),
  },
  invoicesColumn(),
  { header: word("colNilRated"), type: "money", value: (row) => row.nilRated },
  { header: word("colExempt"), type: "money", value: (row) => row.exempt ?? "0.00" },
  { header: word("colNonGst"), type: "money", value: (row) => row.nonGst ?? "0.00" },
];

/**
 * There is no total tax column here, so the tax shows only by its heads. The total value has no
 * sum at its foot.
 */
const hsnColumns = (stateTax: string): Gstr1Column<Gstr1HsnRow>[] => [
  {
    header: word("colSupplyClass"),
    type: "text",
    // A row without a class passes its empty value on; otherwise a text would be looked up under a
    // key that does not exist.
    value: (row) => row.supplyClass && word(`supplyClass.${row.supplyClass}`),
  },
  { header: word("colHsn"), type: "text", mono: true, emptyText: word("noHsn"), value: (row) => row.hsnCode },
  { header: word("colDescription"), type: "text", value: (row) => row.description },
  { header: word("colUqc"), type: "text", value: (row) => row.uom },
  { header: word("colQty"), type: "qty", value: (row) => Number(row.quantity) },
  rateColumn(),
  taxableColumn(),
  ...taxHeadColumns(stateTax),
  { header: word("colTotalValue"), type: "money", value: (row) => row.totalValue },
];

const docsColumns = (): Gstr1Column<Gstr1DocsRow>[] => [
  { header: word("colDocType"), type: "text", value: (row) => word(`docType.${row.documentType}`) },
  {
    header: word("colSeries"),
    type: "text",
    mono: true,
    // Uses || rather than ??, so a blank series gets the standard name as well as a missing one.
    value: (row) => row.series || word("standardSeries"),
  },
  { header: word("colFrom"), type: "text", mono: true, value: (row) => row.fromNumber },
  { header: word("colTo"), type: "text", mono: true, value: (row) => row.toNumber },
  { header: word("colTotalDocs"), type: "int", value: (row) => row.total },
  { header: word("colCancelled"), type: "int", value: (row) => row.cancelled },
  { header: word("colNetIssued"), type: "int", value: (row) => row.netIssued },
];

/**
 * Gives one array per row with one cell per column: a single row under the eleven HSN columns
 * becomes one array of eleven cells. The totals pass through as they came and are not added up
 * from the rows.
 */
const tableOf = <Row>(
  { rows, totals }: { rows: readonly Row[]; totals: Gstr1Totals },
  columns: readonly Gstr1Column<Row>[],
): Gstr1Table => ({
  columns,
  rows: rows.map((row) => columns.map(({ value }) => value(row))),
  totals,
});

/** A section of the return as a table; null for the one that is not computed. */
export function gstr1Table(data: Gstr1SectionData, stateTax: string): Gstr1Table | null {
  // Each case narrows data to its own row type, so a column list that does not fit its section
  // fails to compile. There is no default on purpose of the types: a new section left out here
  // would let the function end without a result, which strict type checking reports.
  switch (data.section) {
    case "b2b":
      return tableOf(data, b2bColumns(stateTax));
    case "b2cl":
      return tableOf(data, b2clColumns());
    case "b2cs":
      return tableOf(data, b2csColumns(stateTax));
    case "cdnr":
      return tableOf(data, cdnrColumns(stateTax));
    case "cdnur":
      return tableOf(data, cdnurColumns());
    case "nil":
      return tableOf(data, nilColumns());
    case "hsn":
      return tableOf(data, hsnColumns(stateTax));
    case "docs":
      return tableOf(data, docsColumns());
    case "at":
      return null;
  }
}

/** "Section total (12)" */
export const sectionTotalLabel = ({ rows }: Gstr1Table) => `${word("sectionTotal")} (${rows.length})`;

/**
 * Puts the totals in column order, with null where a column names none. For HSN that is six nulls,
 * then taxable value, IGST, CGST and state tax, then null for the total value.
 */
export const gstr1Export = (table: Gstr1Table): ExportTable => ({
  columns: table.columns,
  rows: table.rows,
  totals: table.columns.map(({ total }) => (total ? table.totals[total] : null)),
  totalLabel: sectionTotalLabel(table),
});
