/*
 * Holds the columns and wording of the sales summary and builds its export table from them.
 */
import type { SalesSummaryResponse, SalesSummaryRow } from "#shared/reports/sales-summary.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";

/**
 * Position links these to the cells of each row, and the ids complete the translation keys of the
 * headers.
 */
export const SALES_COLUMNS = [
  { id: "Date", type: "date" },
  { id: "Bill", type: "text" },
  { id: "Customer", type: "text" },
  { id: "Items", type: "int" },
  { id: "Amount", type: "money" },
  { id: "Payment", type: "text" },
  { id: "Status", type: "text" },
] as const;

/**
 * The null is left to the caller, so that a table may show a dash where a file stays empty.
 */
export const billNumberText = ({ billNumber }: SalesSummaryRow) => (billNumber ? `#${billNumber}` : null);
export const customerText = ({ customerName }: SalesSummaryRow) =>
  customerName ?? translate("reports.sales.walkIn");
export const modeText = ({ paymentMode }: SalesSummaryRow) => translate(`reports.sales.mode.${paymentMode}`);
export const statusText = ({ paymentStatus }: SalesSummaryRow) =>
  translate(`reports.sales.status.${paymentStatus}`);

/** "Total (847 bills)" */
export const totalLabel = ({ totalBillCount }: SalesSummaryResponse) =>
  `${translate("reports.sales.footTotal")} (${totalBillCount} ${translate("reports.sales.bills")})`;

/**
 * Each row and the totals need seven entries, one for each column. Index 4 is Amount, where the
 * answer's own total goes.
 */
export const salesSummaryExport = (answer: SalesSummaryResponse): ExportTable => ({
  columns: SALES_COLUMNS.map(({ id, type }) => ({ header: translate(`reports.sales.col${id}`), type })),
  rows: answer.rows.map((row) => [
    row.date,
    billNumberText(row),
    customerText(row),
    row.itemCount,
    row.amount,
    modeText(row),
    statusText(row),
  ]),
  totals: [null, null, null, null, answer.totalAmount, null, null],
  totalLabel: totalLabel(answer),
});
