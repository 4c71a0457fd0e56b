import type { MaybeId } from "./reads.ts";

/** Query keys of sales documents. To refresh one is to refresh every longer key that begins with it. */
export const BILL_QUERY_KEYS = {
  list: (query: object) => ["bills", "list", query],
  view: (id: MaybeId) => ["bills", "view", id ?? "missing"],
  maker: (id: MaybeId) => ["bills", "maker", id ?? ""],
} as const;

export const ESTIMATE_QUERY_KEYS = {
  list: (query: object) => ["estimates", "list", query],
  detail: (id: MaybeId) => ["estimates", "detail", id ?? "missing"],
  counts: ["estimates", "counts"],
} as const;

export const INVOICE_SERIES_QUERY_KEYS = { all: ["invoice-series"] } as const;

/** The number that the next invoice or estimate will get. */
export const NEXT_NUMBER_QUERY_KEY = ["next-document-number"] as const;

export const LOYALTY_QUERY_KEYS = {
  quote: (customerId: MaybeId, ...amounts: readonly (string | null)[]) => [
    "loyalty",
    "quote",
    customerId ?? "walk-in",
    ...amounts,
  ],
} as const;
