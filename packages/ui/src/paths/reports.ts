export const REPORT_PATHS = {
  hub: "/reports",
  salesSummary: "/reports/sales-summary",
  gstr1: "/reports/gstr1",
  profitLoss: "/reports/profit-loss",
  balanceSheet: "/reports/balance-sheet",
  trialBalance: "/reports/trial-balance",
  cashFlow: "/reports/cash-flow",
  cashBook: "/reports/cash-book",
  customerStatement: "/reports/customer-statement",
  branchCompare: "/reports/branch-compare",
} as const;

export const REPORT_TABLE_ROUTE = "/reports/table/:reportId";
export const reportTablePath = (id: string) => `/reports/table/${id}`;
