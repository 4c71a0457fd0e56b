import type { RouteObject } from "react-router";
import { toCome } from "./screen.tsx";

export const accountingRoutes: RouteObject[] = [
  toCome("/accounting", "Accounting"),
  toCome("/accounting/coa", "Chart of accounts"),
  toCome("/accounting/accounts/new", "New account"),
  toCome("/accounting/ledgers", "Ledgers"),
  toCome("/accounting/receivables", "Receivables"),
  toCome("/accounting/payables", "Payables"),
  toCome("/accounting/journal-entries", "Journal entries"),
  toCome("/accounting/payments", "Payments"),
  toCome("/accounting/bank-cash", "Bank and cash"),
  toCome("/accounting/gst-settlement", "GST settlement"),
  toCome("/accounting/vouchers/new", "New voucher"),
];
