import type { TextKey } from "#ui/i18n/catalog.ts";

/** In px at 100 % scale. */
export const CUSTOMER_NOTES_MIN_HEIGHT = 52;

export interface CustomerListFilters {
  dueBand: "all" | "has-due" | "no-due";
  cities: string[];
  tags: string[];
}

export const CUSTOMER_LIST_FILTER_DEFAULTS: CustomerListFilters = { dueBand: "all", cities: [], tags: [] };

/** How many filters are set; several cities count as one. */
export const countCustomerFilters = ({ dueBand, cities, tags }: CustomerListFilters) =>
  [dueBand !== "all", cities.length > 0, tags.length > 0].filter(Boolean).length;

export const CUSTOMER_COLUMNS_LIST_ID = "customers";
export const CUSTOMER_LIST_COLUMNS = ["company", "outstanding", "lastPurchase", "tier"] as const;
/** The server does not answer these yet. */
export const CUSTOMER_PENDING_COLUMNS = ["lastPurchase", "tier"] as const;
export const CUSTOMER_COLUMN_LABELS = {
  company: "customers.list.colCompany",
  outstanding: "customers.list.colOutstanding",
  lastPurchase: "customers.list.colLastPurchase",
  tier: "customers.list.colTier",
} as const satisfies Record<(typeof CUSTOMER_LIST_COLUMNS)[number], TextKey>;
