import { translate } from "#ui/i18n/translate.ts";

/** In px at 100 % scale. */
export const CUSTOMER_NOTES_MIN_HEIGHT = 52;

export interface CustomerListFilters {
  dueBand: "all" | "has-due" | "no-due";
  cities: string[];
  tags: string[];
}

export const CUSTOMER_LIST_FILTER_DEFAULTS: CustomerListFilters = { dueBand: "all", cities: [], tags: [] };

/** The views above the list, and what each asks of the server; nobody can be made a VIP yet. */
export const CUSTOMER_LIST_TABS = {
  all: { labelKey: "customers.list.tabAll", guide: "tab-all", asks: {} },
  active: { labelKey: "customers.list.tabActive", guide: "tab-active", asks: { status: "active" } },
  dues: { labelKey: "customers.list.tabWithDues", guide: "tab-with-dues", asks: { dueBand: "has-due" } },
  vip: { labelKey: "customers.list.tabVip", guide: "tab-vip", asks: null },
  inactive: { labelKey: "customers.list.tabInactive", guide: "tab-inactive", asks: { status: "inactive" } },
} as const;
export type CustomerListTab = keyof typeof CUSTOMER_LIST_TABS;

export const CUSTOMER_COLUMNS_LIST_ID = "customers";
export const CUSTOMER_LIST_COLUMNS = ["company", "outstanding", "lastPurchase", "tier"] as const;
/** The server does not answer these yet. */
export const CUSTOMER_PENDING_COLUMNS = ["lastPurchase", "tier"] as const;
export const CUSTOMER_COLUMN_LABELS: Readonly<Record<(typeof CUSTOMER_LIST_COLUMNS)[number], string>> = {
  company: translate("customers.list.colCompany"),
  outstanding: translate("customers.list.colOutstanding"),
  lastPurchase: translate("customers.list.colLastPurchase"),
  tier: translate("customers.list.colTier"),
};
