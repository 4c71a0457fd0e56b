/*
 * Pairs the report paths with their screens. Unlike the lists of the other areas, this one is
 * placed under a frame that carries the reports rail. Each report is a module of its own, so
 * opening one does not fetch the others.
 */
import type { RouteObject } from "react-router";
import { REPORT_PATHS, REPORT_TABLE_ROUTE } from "#ui/paths/reports.ts";
import { screen } from "./screen.tsx";

/**
 * The sales summary and the cash flow name their export; the rest rely on their module exporting
 * one value only. The table route stands last for the reader: its place in the list does not
 * affect which path wins.
 */
export const reportRoutes: RouteObject[] = [
  screen(REPORT_PATHS.hub, () => import("#ui/reports/hub/reports-hub.tsx")),
  screen(
    REPORT_PATHS.salesSummary,
    () => import("#ui/reports/sales-summary/sales-summary-report.tsx"),
    "SalesSummaryReport",
  ),
  screen(REPORT_PATHS.gstr1, () => import("#ui/reports/gstr1/gstr1-report.tsx")),
  screen(REPORT_PATHS.profitLoss, () => import("#ui/reports/profit-loss/profit-loss-report.tsx")),
  screen(REPORT_PATHS.branchCompare, () => import("#ui/reports/branch-compare/branch-compare-report.tsx")),
  screen(REPORT_PATHS.balanceSheet, () => import("#ui/reports/balance-sheet/balance-sheet-report.tsx")),
  screen(REPORT_PATHS.trialBalance, () => import("#ui/reports/trial-balance/trial-balance-report.tsx")),
  screen(REPORT_PATHS.cashFlow, () => import("#ui/reports/cash-flow/cash-flow-report.tsx"), "CashFlowReport"),
  screen(REPORT_PATHS.cashBook, () => import("#ui/reports/cash-book/cash-book-report.tsx")),
  screen(
    REPORT_PATHS.customerStatement,
    () => import("#ui/reports/customer-statement/customer-statement-report.tsx"),
  ),
  screen(REPORT_TABLE_ROUTE, () => import("#ui/reports/table/report-table-screen.tsx")),
];
