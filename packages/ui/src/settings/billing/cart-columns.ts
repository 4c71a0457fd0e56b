import type { CartColumnId, CartColumnPrefs } from "#shared/settings/billing.ts";
import { allCartColumns, defaultCartColumns } from "#ui/billing/rows/columns.ts";
import { mergeColumnPrefs } from "#ui/kit/list/column-prefs.ts";

/** The shop's columns as the cart shows them: fields that are gone left out, new ones in their places. */
export function currentCartColumns(
  saved: CartColumnPrefs,
  customIds: readonly CartColumnId[],
): CartColumnPrefs {
  const known = defaultCartColumns(saved, customIds);
  return inOrder(mergeColumnPrefs(known, allCartColumns(customIds), known));
}

export const inOrder = ({ order, visible }: CartColumnPrefs): CartColumnPrefs => ({
  order,
  visible: order.filter((id) => visible.includes(id)),
});
