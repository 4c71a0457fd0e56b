import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { formatQty } from "#ui/lib/money-format.ts";

interface Goods {
  packId: string | null;
  quantity: string;
}

/** How much of the item's own unit that is: its packs come in cartons and boxes. */
function inItemUnit({ itemUnits }: Pick<ItemWithCostResponse, "itemUnits">, { packId, quantity }: Goods) {
  const pack = itemUnits.find(({ id }) => id === packId);
  return Number(quantity) * Number(pack?.factorToPrimary ?? 1);
}

/** Adds to the line that has the item already, else makes one. */
export function withGoods<Line extends { itemId: string | null; quantity: string }>(
  lines: readonly Line[],
  item: Pick<ItemWithCostResponse, "id" | "itemUnits">,
  goods: Goods,
  make: () => Line,
): readonly Line[] {
  const added = inItemUnit(item, goods);
  const known = lines.find(({ itemId }) => itemId === item.id);
  if (!known) return [...lines, { ...make(), quantity: formatQty(added) }];
  // Half typed, it counts as nothing.
  const quantity = formatQty((Number(known.quantity) || 0) + added);
  return lines.map((line) => (line === known ? { ...line, quantity } : line));
}
