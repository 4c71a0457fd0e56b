import type { RouteObject } from "react-router";
import { screen } from "./screen.tsx";

export const accountingRoutes: RouteObject[] = [
  screen("/accounting", () => import("#ui/accounting/hub/accounting-hub-screen.tsx"), "AccountingHubScreen"),
  screen(
    "/accounting/coa",
    () => import("#ui/accounting/chart/chart-of-accounts-screen.tsx"),
    "ChartOfAccountsScreen",
  ),
  screen(
    "/accounting/accounts/new",
    () => import("#ui/accounting/chart/new-account-screen.tsx"),
    "NewAccountScreen",
  ),
  screen("/accounting/ledgers", () => import("#ui/accounting/ledgers/ledgers-screen.tsx"), "LedgersScreen"),
  screen(
    "/accounting/receivables",
    () => import("#ui/accounting/ageing/receivables-screen.tsx"),
    "ReceivablesScreen",
  ),
  screen("/accounting/payables", () => import("#ui/accounting/ageing/payables-screen.tsx"), "PayablesScreen"),
  screen(
    "/accounting/journal-entries",
    () => import("#ui/accounting/entries/journal-entries-screen.tsx"),
    "JournalEntriesScreen",
  ),
  screen(
    "/accounting/payments",
    () => import("#ui/accounting/payments/payments-list-screen.tsx"),
    "PaymentsListScreen",
  ),
  screen(
    "/accounting/bank-cash",
    () => import("#ui/accounting/money/bank-cash-screen.tsx"),
    "BankCashScreen",
  ),
  screen(
    "/accounting/gst-settlement",
    () => import("#ui/accounting/gst/gst-settlement-screen.tsx"),
    "GstSettlementScreen",
  ),
  screen(
    "/accounting/vouchers/new",
    () => import("#ui/accounting/vouchers/voucher-editor-screen.tsx"),
    "VoucherEditorScreen",
  ),
];
