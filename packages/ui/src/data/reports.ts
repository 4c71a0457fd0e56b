import { useQuery } from "@tanstack/react-query";
import type { CashBookQuery } from "#shared/reports/cash-statements.ts";
import type { Gstr1Query } from "#shared/reports/gstr1.ts";
import type { CustomerStatementQuery } from "#shared/reports/party-statements.ts";
import type { SalesSummaryQuery, SalesSummaryResponse } from "#shared/reports/sales-summary.ts";
import type { BalanceSheetQuery, ProfitLossQuery, StatementRangeQuery } from "#shared/reports/statements.ts";
import type { ReportTableQuery } from "#shared/reports/tables.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useAnswer } from "./last-answer.ts";
import { readWhole, usePages } from "./reads.ts";

export const REPORT_STALE_MS = 60_000;
const CASH_BOOK_PAGE_SIZE = 50;
const EXPORT_PAGE_SIZE = 200;
const SALES_EXPORT_MAX_BILLS = 10_000;

const reportKey = (report: string, ...query: readonly unknown[]) => ["reports", report, ...query];

const useReport = <Query extends object, Report>(
  name: string,
  query: Query,
  read: (query: Query) => Promise<Report>,
  enabled = true,
) =>
  useQuery({
    queryKey: reportKey(name, query),
    enabled,
    staleTime: REPORT_STALE_MS,
    queryFn: () => read(query),
  });

export const useSalesSummaryReport = (query: Filters<SalesSummaryQuery>) =>
  useAnswer(query, useReport("sales-summary", query, api.reports.salesSummary));

export const useGstr1Report = (query: Filters<Gstr1Query>) =>
  useAnswer(query, useReport("gstr1", query, api.reports.gstr1));

/** For figures beside others, which all wait for their own period. */
export const useProfitLoss = (query: Filters<ProfitLossQuery>, enabled = true) =>
  useReport("profit-loss", query, api.reports.profitLoss, enabled);

export const useProfitLossReport = (query: Filters<ProfitLossQuery>) =>
  useAnswer(query, useProfitLoss(query));

export const useBalanceSheetReport = (query: Filters<BalanceSheetQuery>) =>
  useAnswer(query, useReport("balance-sheet", query, api.reports.balanceSheet));

export const useTrialBalanceReport = (query: Filters<StatementRangeQuery>) =>
  useAnswer(query, useReport("trial-balance", query, api.reports.trialBalanceReport));

export const useCashFlowReport = (query: Filters<StatementRangeQuery>) =>
  useAnswer(query, useReport("cash-flow", query, api.reports.cashFlow));

export const useBranchCompareReport = (query: Filters<StatementRangeQuery>) =>
  useAnswer(query, useReport("branch-compare", query, api.reports.branchCompare));

/** Waits until a customer is chosen, and never shows one customer's statement as another's. */
export const useCustomerStatementReport = (query: Filters<CustomerStatementQuery>) =>
  useAnswer(
    query,
    useReport("customer-statement", query, api.reports.customerStatement, Boolean(query.customerId)),
    query.customerId ?? "",
  );

export const useReportTable = (reportId: string, query: Filters<ReportTableQuery>) =>
  useAnswer(
    query,
    useReport(`table-${reportId}`, query, () => api.reports.table(reportId, query)),
    reportId,
  );

type CashBookFilter = Omit<Filters<CashBookQuery>, "cursor" | "limit">;

export const useCashBookPages = (filter: CashBookFilter) => {
  const query = { ...filter, limit: CASH_BOOK_PAGE_SIZE };
  return usePages(reportKey("cash-book", query), (cursor) => api.reports.cashBook({ ...query, cursor }), {
    staleTime: REPORT_STALE_MS,
  });
};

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
