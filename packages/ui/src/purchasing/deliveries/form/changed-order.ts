import type { PurchaseOrderLineResponse, PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { formatQty } from "#ui/lib/money-format.ts";

type Ordered = Pick<PurchaseOrderResponse, "lines">;

interface GoodsOfOrder {
  purchaseOrderLineId?: string | null | undefined;
  itemId?: string | null | undefined;
}

/** An edited order has new lines: the same goods are found again by their item, others by their name. */
function successorOf(line: PurchaseOrderLineResponse, now: Ordered): PurchaseOrderLineResponse | undefined {
  const isSame = ({ itemId, name }: PurchaseOrderLineResponse) =>
    line.itemId ? itemId === line.itemId : !itemId && name === line.name;
  return now.lines.find(({ id }) => id === line.id) ?? now.lines.find(isSame);
}

/** What was counted on the order as it was opened, on the order as it is now. What left it came without an order. */
export function onOrderNow<Counted extends GoodsOfOrder>(
  counted: readonly Counted[],
  opened: Ordered,
  now: Ordered,
): Counted[] {
  return counted.map((line) => {
    const known = opened.lines.find(({ id }) => id === line.purchaseOrderLineId);
    if (!known) return line;
    const successor = successorOf(known, now);
    if (successor) return { ...line, purchaseOrderLineId: successor.id };
    return known.itemId ? { ...line, purchaseOrderLineId: undefined, itemId: known.itemId } : line;
  });
}

/** "Tea 500 g: 10 → 12", for each line that was counted and that somebody has changed or taken off. */
export const changesOfOrder = (counted: readonly GoodsOfOrder[], opened: Ordered, now: Ordered): string[] =>
  opened.lines
    .filter(({ id }) => counted.some(({ purchaseOrderLineId }) => purchaseOrderLineId === id))
    .flatMap((line) => {
      const quantity = successorOf(line, now)?.quantity ?? "0";
      if (Number(quantity) === Number(line.quantity)) return [];
      return `${line.name}: ${formatQty(line.quantity)} → ${formatQty(quantity)}`;
    });
