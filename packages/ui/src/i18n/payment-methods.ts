import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";

/** What each way to pay is called, on every screen. */
export const methodNames = {
  cash: "Cash",
  upi: "UPI",
  card: "Card",
  bank_transfer: "Bank transfer",
  cheque: "Cheque",
} as const satisfies Record<MoneyMethod, string>;
