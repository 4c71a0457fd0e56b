import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { isUnreadable } from "./quantity-box.ts";

/** So many of an item, or of one of its packs. */
export interface Goods {
  packId: string | null;
  quantity: string;
}

/** How much of the item's own unit one of these is: its packs come in cartons and boxes. */
export const sizeOfPack = ({ itemUnits }: Pick<ItemWithCostResponse, "itemUnits">, packId: string | null) =>
  Number(itemUnits.find(({ id }) => id === packId)?.factorToPrimary ?? 1);

/** Adds to the line that has the item already, else makes one. */
export function withGoods<Line extends { itemId: string | null; quantity: string }>(
  lines: readonly Line[],
  item: Pick<ItemWithCostResponse, "id" | "itemUnits">,
  { packId, quantity: count }: Goods,
  make: () => Line,
): readonly Line[] {
  const added = Number(count) * sizeOfPack(item, packId);
  const known = lines.find(({ itemId }) => itemId === item.id);
  if (!known) return [...lines, { ...make(), quantity: formatQty(added) }];
  // What cannot be read stays until somebody has corrected it.
  if (isUnreadable(known.quantity)) return lines.map((line) => (line === known ? { ...line } : line));
  // Half typed, it counts as nothing.
  const quantity = formatQty((Number(known.quantity) || 0) + added);
  return lines.map((line) => (line === known ? { ...line, quantity } : line));
}
