import type {
  DashboardDetail,
  DashboardDetailKind,
  DashboardQuery,
  DashboardSummary,
  InsightList,
  InsightQuery,
  ShiftDashboard,
} from "#shared/reports/dashboards.ts";
import type { Gstr1Query, Gstr1Report } from "#shared/reports/gstr1.ts";
import type {
  BalanceSheet,
  BalanceSheetQuery,
  BranchCompare,
  BranchCompareQuery,
  CashBook,
  CashBookQuery,
  CashFlow,
  CashFlowQuery,
  CustomerStatement,
  CustomerStatementQuery,
  ProfitLoss,
  ProfitLossQuery,
  SalesSummary,
  SalesSummaryQuery,
  SupplierStatement,
  SupplierStatementQuery,
  TrialBalance,
  TrialBalanceQuery,
} from "#shared/reports/statements.ts";
import type { ReportTable, ReportTableExportQuery, ReportTableQuery } from "#shared/reports/tables.ts";
import { type Filters, get, path } from "../calls.ts";

export const reports = {
  salesSummary: (filters?: Filters<SalesSummaryQuery>) =>
    get<SalesSummary>(path`/reports/sales-summary`, filters),
  gstr1: (filters?: Filters<Gstr1Query>) => get<Gstr1Report>(path`/reports/gstr1`, filters),
  branchCompare: (filters?: Filters<BranchCompareQuery>) =>
    get<BranchCompare>(path`/reports/branch-compare`, filters),
  profitLoss: (filters?: Filters<ProfitLossQuery>) => get<ProfitLoss>(path`/reports/profit-loss`, filters),
  balanceSheet: (filters?: Filters<BalanceSheetQuery>) =>
    get<BalanceSheet>(path`/reports/balance-sheet`, filters),
  trialBalanceReport: (filters?: Filters<TrialBalanceQuery>) =>
    get<TrialBalance>(path`/reports/trial-balance`, filters),
  cashBook: (filters?: Filters<CashBookQuery>) => get<CashBook>(path`/reports/cash-book`, filters),
  cashFlow: (filters?: Filters<CashFlowQuery>) => get<CashFlow>(path`/reports/cash-flow`, filters),
  customerStatement: (filters: Filters<CustomerStatementQuery>) =>
    get<CustomerStatement>(path`/reports/customer-statement`, filters),
  supplierStatement: (filters: Filters<SupplierStatementQuery>) =>
    get<SupplierStatement>(path`/reports/supplier-statement`, filters),
  table: (reportId: string, filters?: Filters<ReportTableQuery>) =>
    get<ReportTable>(path`/reports/table/${reportId}`, filters),
  /** The whole report, not a page of it. */
  tableExport: (reportId: string, filters?: Filters<ReportTableExportQuery>) =>
    get<ReportTable>(path`/reports/table/${reportId}/export`, filters),
};

export const dashboard = {
  summary: (filters?: Filters<DashboardQuery>) => get<DashboardSummary>(path`/dashboard/summary`, filters),
  detail: <Card extends DashboardDetailKind>(card: Card, filters?: Filters<DashboardQuery>) =>
    get<Extract<DashboardDetail, { card: Card }>>(path`/dashboard/detail/${card}`, filters),
  shift: () => get<ShiftDashboard>(path`/dashboard/shift`),
};

export const insights = {
  list: (filters?: Filters<InsightQuery>) => get<InsightList>(path`/insights`, filters),
};
