import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const reportRoutes: RouteObject[] = [
  toCome("/reports", "Reports"),
  toCome("/reports/sales-summary", "Sales summary"),
  toCome("/reports/gstr1", "GSTR-1"),
  toCome("/reports/profit-loss", "Profit and loss"),
  toCome("/reports/branch-compare", "Branch comparison"),
  toCome("/reports/balance-sheet", "Balance sheet"),
  toCome("/reports/trial-balance", "Trial balance"),
  toCome("/reports/cash-flow", "Cash flow"),
  toCome("/reports/cash-book", "Cash and bank book"),
  toCome("/reports/customer-statement", "Customer statement"),
  toCome("/reports/table/:reportId", "Report"),
];
