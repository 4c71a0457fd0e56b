import { keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { CashBookQuery, CashBookResponse } from "#shared/reports/cash-statements.ts";
import type { Gstr1Query } from "#shared/reports/gstr1.ts";
import type { CustomerStatementQuery, CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import type { SalesSummaryQuery, SalesSummaryResponse } from "#shared/reports/sales-summary.ts";
import type { BalanceSheetQuery, ProfitLossQuery, StatementRangeQuery } from "#shared/reports/statements.ts";
import type { ReportTableQuery } from "#shared/reports/tables.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";

export const REPORT_STALE_MS = 60_000;
const CASH_BOOK_PAGE_SIZE = 50;
const EXPORT_PAGE_SIZE = 200;
const SALES_EXPORT_MAX_BILLS = 10_000;

const reportKey = (report: string, ...query: readonly unknown[]) => ["reports", report, ...query];

/** While the answer to another question is on its way, the last one stays in sight. */
const useReport = <Answer>(queryKey: readonly unknown[], read: () => Promise<Answer>, enabled = true) =>
  useQuery({
    queryKey,
    enabled,
    staleTime: REPORT_STALE_MS,
    placeholderData: keepPreviousData,
    queryFn: read,
  });

export const useSalesSummaryReport = (query: Filters<SalesSummaryQuery>) =>
  useReport(reportKey("sales-summary", query), () => api.reports.salesSummary(query));

export const useGstr1Report = (query: Filters<Gstr1Query>) =>
  useReport(reportKey("gstr1", query), () => api.reports.gstr1(query));

export const useProfitLossReport = (query: Filters<ProfitLossQuery>, enabled = true) =>
  useReport(reportKey("profit-loss", query), () => api.reports.profitLoss(query), enabled);

export const useBalanceSheetReport = (query: Filters<BalanceSheetQuery>) =>
  useReport(reportKey("balance-sheet", query), () => api.reports.balanceSheet(query));

export const useTrialBalanceReport = (query: Filters<StatementRangeQuery>) =>
  useReport(reportKey("trial-balance", query), () => api.reports.trialBalanceReport(query));

export const useCashFlowReport = (query: Filters<StatementRangeQuery>) =>
  useReport(reportKey("cash-flow", query), () => api.reports.cashFlow(query));

export const useBranchCompareReport = (query: Filters<StatementRangeQuery>) =>
  useReport(reportKey("branch-compare", query), () => api.reports.branchCompare(query));

/** Waits until a customer is chosen, and never shows one customer's statement as another's. */
export const useCustomerStatementReport = (query: Filters<CustomerStatementQuery>) =>
  useQuery({
    queryKey: reportKey("customer-statement", query),
    enabled: Boolean(query.customerId),
    staleTime: REPORT_STALE_MS,
    placeholderData: (last?: CustomerStatementResponse) =>
      last?.customer.id === query.customerId ? last : undefined,
    queryFn: () => api.reports.customerStatement(query),
  });

export const useReportTable = (reportId: string, query: Filters<ReportTableQuery>) =>
  useReport(reportKey("table", reportId, query), () => api.reports.table(reportId, query));

type CashBookFilter = Omit<Filters<CashBookQuery>, "cursor" | "limit">;

export const useCashBookPages = (filter: CashBookFilter) => {
  const query = { ...filter, limit: CASH_BOOK_PAGE_SIZE };
  return useInfiniteQuery({
    queryKey: reportKey("cash-book", query),
    staleTime: REPORT_STALE_MS,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) => api.reports.cashBook({ ...query, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });
};

interface RowPage {
  rows: readonly unknown[];
  nextCursor: string | null;
}

/** The first page with the rows of all pages. */
async function readWhole<Page extends RowPage>(
  readPage: (page: { cursor: string | null; limit: number }) => Promise<Page>,
  check?: (first: Page) => void,
): Promise<Page> {
  const first = await readPage({ cursor: null, limit: EXPORT_PAGE_SIZE });
  check?.(first);
  const rows = [...first.rows];
  let cursor = first.nextCursor;
  while (cursor) {
    const page: Page = await readPage({ cursor, limit: EXPORT_PAGE_SIZE });
    rows.push(...page.rows);
    cursor = page.nextCursor;
  }
  return { ...first, rows, nextCursor: null };
}

/** Every receipt and payment of the period, for exports and paper. */
export const fetchWholeCashBook = (filter: CashBookFilter) =>
  readWhole<CashBookResponse>((page) => api.reports.cashBook({ ...filter, ...page }));

/** Every bill of the period; refuses more than a file can usefully hold, before it reads them. */
export const fetchWholeSalesSummary = (filter: Filters<SalesSummaryQuery>) =>
  readWhole<SalesSummaryResponse>(
    (page) => api.reports.salesSummary({ ...filter, ...page }),
    ({ totalBillCount }) => {
      if (totalBillCount > SALES_EXPORT_MAX_BILLS) throw new Error(translate("reports.export.tooMany"));
    },
  );
