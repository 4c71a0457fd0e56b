import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { sumPaise } from "#shared/money/paise.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useLastKnown } from "#ui/items/use-last-known.ts";
import { addGoods, isAboveZero } from "../lines.ts";
import type { ReceiveColumn } from "./columns.ts";
import {
  checkReceiptLine,
  type ReceiptLineDraft,
  receiptLineFromItem,
  receiptLineFromOrderLine,
} from "./lines.ts";

/** These tell of the item as the shop has it. */
const COLUMNS_OF_ITEM: readonly ReceiveColumn[] = ["inStock", "currentPrice", "sellingPrice"];

const linesOf = (order: PurchaseOrderResponse | null | undefined): readonly ReceiptLineDraft[] =>
  order?.lines.map(receiptLineFromOrderLine) ?? [];

export type ReceiptLines = ReturnType<typeof useReceiptLines>;

/** What arrived, line by line; it opens with what is outstanding on an order. */
export function useReceiptLines(
  order: PurchaseOrderResponse | undefined,
  shownColumns: readonly ReceiveColumn[],
) {
  const [opened, setOpened] = useState(() => linesOf(order));
  const [lines, setLines] = useState(opened);
  const needsItems = shownColumns.some((column) => COLUMNS_OF_ITEM.includes(column));
  const lookup = useItemLookup(needsItems ? [...new Set(lines.flatMap(({ itemId }) => itemId ?? []))] : []);
  // While an added item is read, the others keep their prices.
  const items = useLastKnown(lookup.data, lookup.isPending);
  const itemOf = (line: ReceiptLineDraft) => items?.get(line.itemId ?? "");
  const checks = lines.map((line) => checkReceiptLine(line, itemOf(line)));

  // The same functions for good: a line is then drawn again only when it changes itself.
  const [acts] = useState(() => ({
    change: (uid: string, change: (line: ReceiptLineDraft) => ReceiptLineDraft) =>
      setLines((current) => current.map((line) => (line.uid === uid ? change(line) : line))),
    remove: (uid: string) => setLines((current) => current.filter((line) => line.uid !== uid)),
  }));
  return {
    lines,
    itemOf,
    ...acts,
    add(item: ItemWithCostResponse, quantity: string) {
      const { lines: next, ...added } = addGoods(lines, item.id, quantity, () => receiptLineFromItem(item));
      setLines(next);
      return added;
    },
    /** Begins anew with what is outstanding on another order, or with nothing. */
    adopt(adopted: PurchaseOrderResponse | null) {
      const outstanding = linesOf(adopted);
      setOpened(outstanding);
      setLines(outstanding);
    },
    hasTyped: lines !== opened,
    isReady:
      lines.some(({ quantity }) => isAboveZero(quantity)) && !checks.some(({ isInvalid }) => isInvalid),
    goodsValue: sumPaise(checks.map(({ value }) => value)),
  };
}
