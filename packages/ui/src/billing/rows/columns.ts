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
