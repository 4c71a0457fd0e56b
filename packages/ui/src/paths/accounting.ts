import type { VoucherType } from "#shared/accounting/vouchers.ts";

/** On the path of a new account: what kind it is. */
export const ACCOUNT_TYPE_PARAM = "type";

export const NEW_ACCOUNT_KINDS = ["customer", "supplier", "salesperson", "bank", "cash", "other"] as const;
export type NewAccountKind = (typeof NEW_ACCOUNT_KINDS)[number];

const ACCOUNT_NEW = "/accounting/accounts/new";
const GST_SETTLEMENT = "/accounting/gst-settlement";
const ENTRIES = "/accounting/journal-entries";
const LEDGERS = "/accounting/ledgers";
const VOUCHER_NEW = "/accounting/vouchers/new";

export const ACCOUNTING_ROUTES = {
  hub: "/accounting",
  coa: "/accounting/coa",
  accountNew: ACCOUNT_NEW,
  accountNewOf: (kind: NewAccountKind) => `${ACCOUNT_NEW}?${ACCOUNT_TYPE_PARAM}=${kind}`,
  ledgers: LEDGERS,
  /** From its first entry on, or from a day. */
  ledgerFor: (accountId: string, from?: string) =>
    `${LEDGERS}?account=${encodeURIComponent(accountId)}${from ? `&from=${from}` : ""}`,
  receivables: "/accounting/receivables",
  payables: "/accounting/payables",
  entries: ENTRIES,
  /** The list with this entry open. */
  entry: (id: string) => `${ENTRIES}?entry=${encodeURIComponent(id)}`,
  voucherNew: VOUCHER_NEW,
  voucher: (type: VoucherType = "journal") => `${VOUCHER_NEW}?type=${type}`,
  voucherEdit: (id: string) => `${VOUCHER_NEW}?edit=${encodeURIComponent(id)}`,
  bankCash: "/accounting/bank-cash",
  gstSettlement: GST_SETTLEMENT,
  gstSettlementOf: (month: string) => `${GST_SETTLEMENT}?month=${encodeURIComponent(month)}`,
  payments: "/accounting/payments",
} as const;
