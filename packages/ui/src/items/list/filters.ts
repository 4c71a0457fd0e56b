/*
 * Defines the filter of the item list, its defaults and choices, and turns it into a request.
 * `withKnownFilters` drops ids and custom fields that no longer exist, and `itemListRequest`
 * merges what remains with the tab, search and sort. A filter at its default is left out of the
 * request instead of being sent as "all" or empty.
 */
import type { ItemSort, ItemStatus, ItemStockStatus, ItemTabCounts } from "#shared/commerce/items.ts";
import type { GstRate } from "#shared/money/gst.ts";
import type { CustomFieldFilters } from "#shared/rules/custom-fields.ts";
import type { ItemFilters } from "#ui/data/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";

/** Names the list in what its users have saved: columns and filters. */
export const ITEM_LIST_ID = "items";

export type ItemTab = keyof ItemTabCounts;

/**
 * "all", an empty string, an empty array and an empty object each mean that the filter narrows
 * nothing.
 */
export interface ItemListFilter {
  status: ItemStatus | "all";
  stockStatus: ItemStockStatus | "all";
  /** Empty for any. */
  gstRate: GstRate | "";
  categoryIds: string[];
  brandIds: string[];
  /** By the key of the shop's own field. */
  custom: CustomFieldFilters;
}

/**
 * One shared object, so spread it into a new one to change a filter and never write to it.
 */
export const ITEM_LIST_FILTER_DEFAULTS: ItemListFilter = {
  status: "all",
  stockStatus: "all",
  gstRate: "",
  categoryIds: [],
  brandIds: [],
  custom: {},
};

export const ITEM_STATUS_FILTER_OPTIONS: readonly ChipOption<ItemListFilter["status"]>[] = [
  { value: "all", label: translate("inventory.filter.all") },
  { value: "active", label: translate("inventory.filter.statusActive"), dot: "var(--success-ink)" },
  { value: "inactive", label: translate("inventory.filter.statusInactive"), dot: "var(--warning-ink)" },
  { value: "archived", label: translate("inventory.filter.statusArchived"), dot: "var(--ink-3)" },
];

export const STOCK_STATUS_FILTER_OPTIONS: readonly ChipOption<ItemListFilter["stockStatus"]>[] = [
  { value: "all", label: translate("inventory.filter.all") },
  { value: "in", label: translate("inventory.filter.stockIn"), dot: "var(--success-ink)" },
  { value: "low", label: translate("inventory.filter.stockLow"), dot: "var(--warning-ink)" },
  { value: "out", label: translate("inventory.filter.stockOut"), dot: "var(--danger-ink)" },
];

/**
 * The rates are strings: "0" is a real choice and truthy, so only the empty string stands for any
 * rate.
 */
export const GST_RATE_FILTER_OPTIONS: readonly ChipOption<ItemListFilter["gstRate"]>[] = [
  { value: "", label: translate("inventory.filter.all") },
  ...(["0", "5", "12", "18", "28"] as const).map((rate) => ({ value: rate, label: `${rate}%` })),
];

/** Without what the shop has deleted since: nobody could take it out of the panel, and the list would stay empty. */
export function withKnownFilters(
  filters: ItemListFilter,
  { fields, categories, brands }: Record<"fields" | "categories" | "brands", readonly string[] | undefined>,
): ItemListFilter {
  // An undefined list means not known yet and keeps every id; an empty list is known and drops
  // them all.
  const isKnown = (known: readonly string[] | undefined) => (id: string) => !known || known.includes(id);
  return {
    ...filters,
    categoryIds: filters.categoryIds.filter(isKnown(categories)),
    brandIds: filters.brandIds.filter(isKnown(brands)),
    custom: Object.fromEntries(Object.entries(filters.custom).filter(([key]) => isKnown(fields)(key))),
  };
}

interface ListQuestion {
  tab: ItemTab;
  search: string;
  filters: ItemListFilter;
  sort: ItemSort;
  order: SortOrder;
  isOffline: boolean;
}

/** What the list asks for. Its tab decides before the filter of the same thing. */
export function itemListRequest(question: ListQuestion): ItemFilters {
  const { tab, search, filters, sort, order, isOffline } = question;
  // A search of blanks only counts as none.
  const text = search.trim();
  const found = text ? { search: text } : {};
  // Spread after the filter's status below, so it wins: the archived tab with status "active" asks
  // for "archived".
  const archived = tab === "archived" ? ({ status: "archived" } as const) : {};
  // The counter's own copy can be narrowed by nothing else.
  if (isOffline) return { ...found, ...archived };

  const { status, stockStatus, gstRate, categoryIds, brandIds, custom } = filters;
  // The tabs `low` and `out` replace the stock filter, so `low` with a filter of "in" asks for
  // "low". On the other tabs the filter's own value holds.
  const shelf = tab === "low" || tab === "out" ? tab : stockStatus;
  // Spreading false or an empty string adds no key, which is how unset filters stay out.
  return {
    ...found,
    ...(status !== "all" && { status }),
    ...archived,
    ...(shelf !== "all" && { stockStatus: shelf }),
    ...(categoryIds.length > 0 && { categoryIds }),
    ...(brandIds.length > 0 && { brandIds }),
    ...(gstRate && { gstRate }),
    ...(Object.keys(custom).length > 0 && { customFilters: custom }),
    sort,
    order,
  };
}
