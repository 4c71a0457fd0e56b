/*
 * Reads figures for reports, dashboards and insights. Only `get` is used, so no call here writes,
 * and each one stands alone without an order to keep. Filters are handed on as the caller gives
 * them. The two party statements alone ask across ALL_BRANCHES; the rest pass no scope.
 */
import type { CashBookQuery, CashBookResponse, CashFlowResponse } from "#shared/reports/cash-statements.ts";
import type { DashboardDetail, DashboardDetailKind } from "#shared/reports/dashboard-details.ts";
import type { DashboardQuery, DashboardSummary, ShiftDashboard } from "#shared/reports/dashboards.ts";
import type { Gstr1Query, Gstr1Response } from "#shared/reports/gstr1.ts";
import type { InsightsQuery, InsightsResponse } from "#shared/reports/insights.ts";
import type {
  CustomerStatementQuery,
  CustomerStatementResponse,
  SupplierStatementQuery,
  SupplierStatementResponse,
} from "#shared/reports/party-statements.ts";
import type {
  BranchCompareResponse,
  SalesSummaryQuery,
  SalesSummaryResponse,
} from "#shared/reports/sales-summary.ts";
import type {
  BalanceSheetQuery,
  BalanceSheetResponse,
  ProfitLossQuery,
  ProfitLossResponse,
  StatementRangeQuery,
  TrialBalanceResponse,
} from "#shared/reports/statements.ts";
import type { ReportTable, ReportTableExportQuery, ReportTableQuery } from "#shared/reports/tables.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { type Filters, get, path } from "../calls.ts";

export const reports = {
  salesSummary: (filters?: Filters<SalesSummaryQuery>) =>
    get<SalesSummaryResponse>(path`/reports/sales-summary`, filters),
  gstr1: (filters?: Filters<Gstr1Query>) => get<Gstr1Response>(path`/reports/gstr1`, filters),
  // Shares StatementRangeQuery with the trial balance and the cash flow, so a change to that type
  // reaches all three calls.
  branchCompare: (filters?: Filters<StatementRangeQuery>) =>
    get<BranchCompareResponse>(path`/reports/branch-compare`, filters),
  profitLoss: (filters?: Filters<ProfitLossQuery>) =>
    get<ProfitLossResponse>(path`/reports/profit-loss`, filters),
  balanceSheet: (filters?: Filters<BalanceSheetQuery>) =>
    get<BalanceSheetResponse>(path`/reports/balance-sheet`, filters),
  trialBalanceReport: (filters?: Filters<StatementRangeQuery>) =>
    get<TrialBalanceResponse>(path`/reports/trial-balance`, filters),
  cashBook: (filters?: Filters<CashBookQuery>) => get<CashBookResponse>(path`/reports/cash-book`, filters),
  cashFlow: (filters?: Filters<StatementRangeQuery>) =>
    get<CashFlowResponse>(path`/reports/cash-flow`, filters),
  // A customer owes the shop, and a supplier is owed by it, whichever branch is in view.
  customerStatement: (filters?: Filters<CustomerStatementQuery>) =>
    get<CustomerStatementResponse>(path`/reports/customer-statement`, filters, ALL_BRANCHES),
  // The filters are required here, while a customer statement can be asked for without them.
  supplierStatement: (filters: Filters<SupplierStatementQuery>) =>
    get<SupplierStatementResponse>(path`/reports/supplier-statement`, filters, ALL_BRANCHES),
  // `reportId` is any string, so the compiler catches no misspelt report. Every report comes back
  // as the same ReportTable, whatever its id. `tableExport` takes a filter type of its own, so
  // filters made for one may not fit the other.
  table: (reportId: string, filters?: Filters<ReportTableQuery>) =>
    get<ReportTable>(path`/reports/table/${reportId}`, filters),
  /** The whole report, not a page of it. */
  tableExport: (reportId: string, filters?: Filters<ReportTableExportQuery>) =>
    get<ReportTable>(path`/reports/table/${reportId}/export`, filters),
};

export const dashboard = {
  summary: (filters?: Filters<DashboardQuery>) => get<DashboardSummary>(path`/dashboard/summary`, filters),
  // Card is inferred from the argument, and Extract then picks the member of DashboardDetail whose
  // `card` is that literal, so the caller needs no cast. If the argument is typed as the whole
  // DashboardDetailKind, the answer stays the whole union and has to be narrowed by its `card`.
  detail: <Card extends DashboardDetailKind>(card: Card, filters?: Filters<DashboardQuery>) =>
    get<Extract<DashboardDetail, { card: Card }>>(path`/dashboard/detail/${card}`, filters),
  // Takes no filters, unlike the other two dashboard reads.
  shift: () => get<ShiftDashboard>(path`/dashboard/shift`),
};

export const insights = {
  list: (filters?: Filters<InsightsQuery>) => get<InsightsResponse>(path`/insights`, filters),
};
