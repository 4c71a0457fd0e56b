import type { RouteObject } from "react-router";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { screen } from "./screen.tsx";

export const accountingRoutes: RouteObject[] = [
  screen(
    ACCOUNTING_ROUTES.hub,
    () => import("#ui/accounting/hub/accounting-hub-screen.tsx"),
    "AccountingHubScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.coa,
    () => import("#ui/accounting/chart/chart-of-accounts-screen.tsx"),
    "ChartOfAccountsScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.accountNew,
    () => import("#ui/accounting/chart/new-account-screen.tsx"),
    "NewAccountScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.ledgers,
    () => import("#ui/accounting/ledgers/ledgers-screen.tsx"),
    "LedgersScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.receivables,
    () => import("#ui/accounting/ageing/receivables-screen.tsx"),
    "ReceivablesScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.payables,
    () => import("#ui/accounting/ageing/payables-screen.tsx"),
    "PayablesScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.entries,
    () => import("#ui/accounting/entries/journal-entries-screen.tsx"),
    "JournalEntriesScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.payments,
    () => import("#ui/accounting/payments/payments-list-screen.tsx"),
    "PaymentsListScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.bankCash,
    () => import("#ui/accounting/money/bank-cash-screen.tsx"),
    "BankCashScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.gstSettlement,
    () => import("#ui/accounting/gst/gst-settlement-screen.tsx"),
    "GstSettlementScreen",
  ),
  screen(
    ACCOUNTING_ROUTES.voucherNew,
    () => import("#ui/accounting/vouchers/voucher-editor-screen.tsx"),
    "VoucherEditorScreen",
  ),
];
