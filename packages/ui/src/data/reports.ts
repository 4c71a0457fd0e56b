import type { CashBookQuery } from "#shared/reports/cash-statements.ts";
import type { CustomerStatementQuery } from "#shared/reports/party-statements.ts";
import type { SalesSummaryQuery, SalesSummaryResponse } from "#shared/reports/sales-summary.ts";
import type { ReportTableQuery } from "#shared/reports/tables.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useAnswer } from "./last-answer.ts";
import { readWhole, usePages, useRead } from "./reads.ts";

const CASH_BOOK_PAGE_SIZE = 50;
const EXPORT_PAGE_SIZE = 200;
const SALES_EXPORT_MAX_BILLS = 10_000;

/** Waits until a customer is chosen, and never shows one customer's statement as another's. */
export const useCustomerStatementReport = (query: Filters<CustomerStatementQuery>) =>
  useAnswer(
    query,
    useRead(api.reports.customerStatement, query.customerId ? query : null),
    query.customerId ?? "",
  );

export const useReportTable = (reportId: string, query: Filters<ReportTableQuery>) =>
  useAnswer(query, useRead(api.reports.table, reportId, query), reportId);

type CashBookFilter = Omit<Filters<CashBookQuery>, "cursor" | "limit">;

export const useCashBookPages = (filter: CashBookFilter) =>
  usePages(api.reports.cashBook, { ...filter, limit: CASH_BOOK_PAGE_SIZE });

export const fetchWholeCashBook = (filter: CashBookFilter) =>
  readWhole((cursor) => api.reports.cashBook({ ...filter, cursor, limit: EXPORT_PAGE_SIZE }));

/** Every bill of the period; refuses more than a file can usefully hold, before it reads them. */
export async function fetchWholeSalesSummary(
  filter: Filters<SalesSummaryQuery>,
): Promise<SalesSummaryResponse> {
  const read = (cursor: string | null) =>
    api.reports.salesSummary({ ...filter, cursor, limit: EXPORT_PAGE_SIZE });
  const first = await read(null);
  if (first.totalBillCount > SALES_EXPORT_MAX_BILLS) throw new Error(translate("reports.export.tooMany"));
  if (!first.nextCursor) return first;
  // The newest bill comes first: one made while pages are read is in no row, nor in the first page's sums.
  const { rows } = await readWhole(read, first.nextCursor);
  return { ...first, rows: [...first.rows, ...rows], nextCursor: null };
}
