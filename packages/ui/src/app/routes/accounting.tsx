/*
 * Pairs each accounting path with the import of its screen, which runs only when the path is
 * opened. No export is named here, so each of these modules must export exactly one value. A
 * second one, even a helper, makes the path throw when it is opened; exported types do not count,
 * as they are gone at run time.
 */
import type { RouteObject } from "react-router";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { screen } from "./screen.tsx";

/**
 * A new path here also raises the count in the route table's test.
 */
export const accountingRoutes: RouteObject[] = [
  screen(ACCOUNTING_ROUTES.hub, () => import("#ui/accounting/hub/accounting-hub-screen.tsx")),
  screen(ACCOUNTING_ROUTES.coa, () => import("#ui/accounting/chart/chart-of-accounts-screen.tsx")),
  screen(ACCOUNTING_ROUTES.accountNew, () => import("#ui/accounting/chart/new-account-screen.tsx")),
  screen(ACCOUNTING_ROUTES.ledgers, () => import("#ui/accounting/ledgers/ledgers-screen.tsx")),
  screen(ACCOUNTING_ROUTES.receivables, () => import("#ui/accounting/ageing/receivables-screen.tsx")),
  screen(ACCOUNTING_ROUTES.payables, () => import("#ui/accounting/ageing/payables-screen.tsx")),
  screen(ACCOUNTING_ROUTES.entries, () => import("#ui/accounting/entries/journal-entries-screen.tsx")),
  screen(ACCOUNTING_ROUTES.payments, () => import("#ui/accounting/payments/payments-list-screen.tsx")),
  screen(ACCOUNTING_ROUTES.bankCash, () => import("#ui/accounting/money/bank-cash-screen.tsx")),
  screen(ACCOUNTING_ROUTES.gstSettlement, () => import("#ui/accounting/gst/gst-settlement-screen.tsx")),
  screen(ACCOUNTING_ROUTES.voucherNew, () => import("#ui/accounting/vouchers/voucher-editor-screen.tsx")),
];
