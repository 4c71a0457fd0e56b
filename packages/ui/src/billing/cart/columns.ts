import {
  CART_COLUMN_IDS,
  CART_COLUMNS_DEFAULT,
  type CartColumnId,
  type CartColumnPrefs,
} from "#shared/settings/billing.ts";

/** Only a shop that charges GST has these. */
export const GST_CART_COLUMNS: readonly CartColumnId[] = ["gst", "gstAmount"];

export const allCartColumns = (customIds: readonly CartColumnId[]): CartColumnId[] => [
  ...CART_COLUMN_IDS,
  ...customIds,
];

/** The shop's columns, with those that its setting does not know yet: a new field appears at the end. */
export function defaultCartColumns(
  shop: CartColumnPrefs,
  customIds: readonly CartColumnId[],
): CartColumnPrefs {
  const isNew = (id: CartColumnId) => !shop.order.includes(id);
  const newFields = customIds.filter(isNew);
  return {
    order: [...shop.order, ...newFields],
    visible: [...shop.visible, ...CART_COLUMNS_DEFAULT.visible.filter(isNew), ...newFields],
  };
}

export const toggledColumn = ({ order, visible }: CartColumnPrefs, id: CartColumnId): CartColumnPrefs => ({
  order,
  visible: visible.includes(id) ? visible.filter((shown) => shown !== id) : [...visible, id],
});

export function movedColumn(columns: CartColumnPrefs, from: number, to: number): CartColumnPrefs {
  const moved = columns.order[from];
  if (from === to || to < 0 || to >= columns.order.length || !moved) return columns;
  return { ...columns, order: columns.order.toSpliced(from, 1).toSpliced(to, 0, moved) };
}
