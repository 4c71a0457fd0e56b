import type { ItemSort } from "#shared/commerce/items.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import type { ColumnPrefs } from "#ui/kit/list/column-prefs.ts";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";

/** Names the list in what its users have saved: columns and filters. */
export const ITEM_LIST_ID = "items";

export const ITEM_COLUMNS = ["price", "margin", "stock", "category", "brand"] as const;
export type ItemColumn = (typeof ITEM_COLUMNS)[number];

interface ColumnDefinition {
  labelKey: TextKey;
  /** In pixels at 100 % interface scale. */
  width: number;
  isNumber?: boolean;
  sort?: ItemSort;
  /** The form field that it shows: a shop that hides the field has no such column. */
  field?: string;
}

export const ITEM_LIST_COLUMNS: Readonly<Record<ItemColumn, ColumnDefinition>> = {
  price: { labelKey: "inventory.list.colSellPrice", width: 110, isNumber: true, sort: "price" },
  margin: { labelKey: "inventory.list.colMargin", width: 100, isNumber: true, field: "purchasePrice" },
  stock: { labelKey: "inventory.list.colStock", width: 110, isNumber: true, sort: "stock" },
  category: { labelKey: "inventory.list.colCategory", width: 140, sort: "category", field: "categoryId" },
  brand: { labelKey: "inventory.list.colBrand", width: 140, field: "brand" },
};

export const ITEM_LIST_COLUMN_DEFAULTS: ColumnPrefs<ItemColumn> = {
  order: [...ITEM_COLUMNS],
  visible: ["price", "margin", "stock"],
};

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
    return (column !== "margin" || seesCost) && !(field && hiddenFields.includes(field));
  });
}
