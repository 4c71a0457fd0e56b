import type { MaybeId } from "./reads.ts";

/** Query keys of sales documents. To refresh one is to refresh every longer key that begins with it. */
export const BILL_QUERY_KEYS = {
  list: (query: object) => ["bills", "list", query],
  summary: (query: object) => ["bills", "summary", query],
  detail: (id: MaybeId) => ["bills", "detail", id ?? "missing"],
  view: (id: MaybeId) => ["bills", "detail", id ?? "missing", "view"],
  editability: (id: MaybeId) => ["bills", "detail", id ?? "", "editability"],
  maker: (id: MaybeId) => ["bills", "detail", id ?? "", "maker"],
} as const;

export const ESTIMATE_QUERY_KEYS = {
  list: (query: object) => ["estimates", "list", query],
  detail: (id: MaybeId) => ["estimates", "detail", id ?? "missing"],
  counts: ["estimates", "counts"],
} as const;

export const INVOICE_SERIES_QUERY_KEYS = { all: ["invoice-series"] } as const;

/** The number that the next invoice or estimate will get. */
export const NEXT_NUMBER_QUERY_KEY = ["next-document-number"] as const;

/** Statements and receipts of customers. */
export const LEDGER_QUERY_KEYS = {
  parties: (filter: object) => ["ledger", "parties", filter],
  statement: (customerId: MaybeId, range: object) => ["ledger", "statement", customerId ?? "missing", range],
  receipts: (filter: object) => ["ledger", "receipts", filter],
  suggestion: (customerId: MaybeId, amount: string) => ["ledger", "suggestion", customerId ?? "", amount],
} as const;

export const LOYALTY_QUERY_KEYS = {
  summary: ["loyalty", "summary"],
  members: (search: string, tierId: string) => ["loyalty", "members", search, tierId],
  activity: ["loyalty", "activity"],
  quote: (customerId: MaybeId, ...amounts: readonly (string | null)[]) => [
    "loyalty",
    "quote",
    customerId ?? "walk-in",
    ...amounts,
  ],
} as const;
