/*
 * Describes the item table to the list around it: a name column kept apart, the columns whose
 * order and visibility can vary, and the fields to sort by. An item carries only the id of its
 * category, so `itemColumns` takes the lookup of names from its caller and closes over it. Cells
 * are drawn from the item alone, except the margin, which also needs the tax policy and is
 * therefore a component.
 */
import type { ItemSort, ItemWithCostResponse } from "#shared/commerce/items.ts";
import { effectiveSellingPrice } from "#shared/commerce/units.ts";
import { useTaxPolicy } from "#ui/data/settings.ts";
import { GoodsName } from "#ui/goods/model-note.tsx";
import { translate } from "#ui/i18n/translate.ts";
import type { ColumnPrefs } from "#ui/kit/list/column-prefs.ts";
import type { Column } from "#ui/kit/list/columns.tsx";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import { formatRupeesTrim } from "#ui/lib/money-format.ts";
import { priceUnitNote, unitShortLabel } from "#ui/lib/unit-label.ts";
import type { TableKind } from "#ui/lists/record-table.tsx";
import { ItemAvatar } from "../item-avatar.tsx";
import { bookedCost, itemMargin } from "../margin.ts";
import { StockCell } from "../stock-cell.tsx";
import { ITEM_COLUMNS, type ItemColumn } from "./offered-columns.ts";

type ItemListColumn = Column<ItemWithCostResponse, ItemSort>;

/**
 * Uses `||`, so an empty display name falls back to `name` just as a missing one does.
 */
const itemNameOf = ({ displayName, name }: ItemWithCostResponse) => displayName || name;

export const ITEM_TABLE: TableKind<ItemWithCostResponse> = {
  guide: "inventory.item-list",
  guides: { row: undefined },
  nameOf: itemNameOf,
  ticks: { all: translate("inventory.list.selectAll"), one: translate("inventory.list.selectItem") },
  picture: (item) => <ItemAvatar name={itemNameOf(item)} imageUrl={item.imageUrl} />,
  rows: "tall",
  actionsWidth: 132,
  isLong: true,
};

/** Always there. */
export const NAME_COLUMN: ItemListColumn = {
  label: translate("words.item"),
  width: 220,
  sort: "name",
  cell: (item) => (
    <>
      <GoodsName name={itemNameOf(item)} model={item.model} className="font-medium" />
      <span className="input-mono block truncate text-label text-ink-3">{item.itemCode}</span>
    </>
  ),
};

/**
 * The Record over `ItemColumn` makes the type check fail if a column id has no entry here.
 * `margin` and `brand` carry no `sort`.
 */
export const itemColumns = (
  categoryName: (id: string | null) => string,
): Readonly<Record<ItemColumn, ItemListColumn>> => ({
  price: {
    label: translate("inventory.export.sellingPrice"),
    width: 100,
    isAmount: true,
    sort: "price",
    look: "font-medium",
    cell: (item) => (
      <>
        {formatRupeesTrim(effectiveSellingPrice(item))}
        <span className="text-label font-normal text-ink-3">{priceUnitNote(item)}</span>
      </>
    ),
  },
  margin: {
    label: translate("words.margin"),
    width: 100,
    isAmount: true,
    // Drawn as a component, because it calls a hook and `cell` is a plain callback.
    cell: (item) => <Margin item={item} />,
  },
  stock: {
    label: translate("inventory.list.colStock"),
    width: 110,
    isAmount: true,
    sort: "stock",
    cell: (item) => <StockCell {...item} />,
  },
  category: {
    label: translate("words.category"),
    width: 140,
    sort: "category",
    // Only the look depends on the missing category; the text for a null id still comes from
    // `categoryName`.
    look: ({ categoryId }) => (categoryId ? undefined : "text-ink-3"),
    title: ({ categoryId }) => categoryName(categoryId),
    cell: ({ categoryId }) => categoryName(categoryId),
  },
  brand: {
    label: translate("words.brand"),
    width: 140,
    title: ({ brand }) => brand,
    cell: ({ brand }) => brand || "-",
  },
});

/**
 * `category` and `brand` have their place in the order but start hidden. The spread gives the
 * preferences an array of their own, apart from ITEM_COLUMNS.
 */
export const ITEM_LIST_COLUMN_DEFAULTS: ColumnPrefs<ItemColumn> = {
  order: [...ITEM_COLUMNS],
  visible: ["price", "margin", "stock"],
};

/**
 * `updated` can be chosen only here, as no column above sorts by it.
 */
export const ITEM_SORT_OPTIONS: readonly SortOption<ItemSort>[] = [
  { field: "name", labelKey: "words.name" },
  { field: "price", labelKey: "inventory.sort.price" },
  { field: "stock", labelKey: "inventory.sort.stock" },
  { field: "category", labelKey: "words.category" },
  { field: "updated", labelKey: "inventory.sort.updated" },
];

/** What a sale leaves, and over which cost. */
function Margin({ item }: { item: ItemWithCostResponse }) {
  // The cost names its unit only when `priceUom` is set and differs from `uom`; otherwise the bare
  // amount is shown.
  const { priceUom, uom } = item;
  // The hook has to run before the early return. A margin of zero is still an object, so it reads
  // "0.0%" and not "-".
  const margin = itemMargin(item, useTaxPolicy());
  if (!margin) return "-";
  return (
    <>
      {margin.pct.toFixed(1)}% {translate("inventory.list.onCost")}
      <span className="block text-label text-ink-3">
        {formatRupeesTrim(bookedCost(item))}
        {priceUom && priceUom !== uom && ` / ${unitShortLabel(uom)}`}
      </span>
    </>
  );
}
