/*
 * Describes the columns and sort orders of the item list and works out which columns a person may
 * choose. The column names are the keys that labels and definitions share, so a name added to the
 * list needs an entry in both before the types are satisfied.
 */
import type { ItemSort } from "#shared/commerce/items.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { ColumnPrefs } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

/** Names the list in what its users have saved: columns and filters. */
export const ITEM_LIST_ID = "items";

export const ITEM_COLUMNS = ["price", "margin", "stock", "category", "brand"] as const;
export type ItemColumn = (typeof ITEM_COLUMNS)[number];

/**
 * Translated once, when the module loads.
 */
export const ITEM_COLUMN_LABELS: Readonly<Record<ItemColumn, string>> = {
  price: translate("inventory.list.colSellPrice"),
  margin: translate("inventory.list.colMargin"),
  stock: translate("inventory.list.colStock"),
  category: translate("inventory.list.colCategory"),
  brand: translate("inventory.list.colBrand"),
};

interface ColumnDefinition {
  /** In pixels at 100 % interface scale. */
  width: number;
  isNumber?: boolean;
  sort?: ItemSort;
  /** The form field that it shows: a shop that hides the field has no such column. */
  field?: string;
}

/**
 * Price and stock name no form field, so hiding fields cannot remove them. Margin hangs on the
 * purchase price field.
 */
export const ITEM_LIST_COLUMNS: Readonly<Record<ItemColumn, ColumnDefinition>> = {
  price: { width: 110, isNumber: true, sort: "price" },
  margin: { width: 100, isNumber: true, field: "purchasePrice" },
  stock: { width: 110, isNumber: true, sort: "stock" },
  category: { width: 140, sort: "category", field: "categoryId" },
  brand: { width: 140, field: "brand" },
};

export const ITEM_LIST_COLUMN_DEFAULTS: ColumnPrefs<ItemColumn> = {
  order: [...ITEM_COLUMNS],
  visible: ["price", "margin", "stock"],
};

/**
 * Name and update time can be sorted by without being columns.
 */
export const ITEM_SORT_OPTIONS: readonly SortOption<ItemSort>[] = [
  { field: "name", labelKey: "inventory.sort.name" },
  { field: "price", labelKey: "inventory.sort.price" },
  { field: "stock", labelKey: "inventory.sort.stock" },
  { field: "category", labelKey: "inventory.sort.category" },
  { field: "updated", labelKey: "inventory.sort.updated" },
];

/** What this person in this shop can choose from. */
export function offeredColumns(
  order: readonly ItemColumn[],
  { seesCost, hiddenFields }: { seesCost: boolean; hiddenFields: readonly string[] },
): ItemColumn[] {
  return order.filter((column) => {
    const { field } = ITEM_LIST_COLUMNS[column];
    // Margin would give costs away, so it needs the right as well as a field that is not hidden.
    // With "brand" hidden and no right to costs, price, stock and category remain, in the order
    // given.
    return (column !== "margin" || seesCost) && !(field && hiddenFields.includes(field));
  });
}
