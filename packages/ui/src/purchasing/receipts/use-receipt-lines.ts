import { useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { sumPaise } from "#shared/money/paise.ts";
import { useAnswer } from "#ui/data/answer.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useLineList } from "#ui/goods/use-line-list.ts";
import { sizeOfPack, withGoods } from "#ui/goods/with-goods.ts";
import { useLineEntry } from "../line-entry-bar.tsx";
import { isAboveZero } from "../lines.ts";
import type { ReceiveColumn } from "./columns.ts";
import {
  checkReceiptLine,
  isCostOpen,
  type ReceiptLineDraft,
  receiptLineFromItem,
  receiptLineFromOrderLine,
} from "./lines.ts";
import { useHiddenCosts } from "./use-hidden-costs.ts";

/** These tell of the item as the shop has it. */
const COLUMNS_OF_ITEM: readonly ReceiveColumn[] = ["inStock", "currentPrice", "sellingPrice"];

const linesOf = (order: PurchaseOrderResponse | null | undefined): readonly ReceiptLineDraft[] =>
  order?.lines.map(receiptLineFromOrderLine) ?? [];

/** Once its quantity has changed, somebody has counted the line. */
const counted = (before: ReceiptLineDraft, line: ReceiptLineDraft): ReceiptLineDraft =>
  line.quantity === before.quantity ? line : { ...line, isProposed: false };

/** Whoever scans what was ordered counts it: what the line proposed is not on top of that. */
const toCount =
  ({ id }: { id: string }) =>
  (line: ReceiptLineDraft): ReceiptLineDraft =>
    line.itemId === id && line.isProposed ? { ...line, quantity: "0", isProposed: false } : line;

/** What arrived, line by line; it opens with what is outstanding on an order. */
export function useReceiptLines(
  order: PurchaseOrderResponse | undefined,
  shownColumns: readonly ReceiveColumn[],
) {
  const [opened, setOpened] = useState(() => linesOf(order));
  const { lines, linesNow, change: changeLines } = useLineList(() => opened);
  const needsItems = shownColumns.some((column) => COLUMNS_OF_ITEM.includes(column));
  const lookup = useItemLookup(needsItems ? [...new Set(lines.flatMap(({ itemId }) => itemId ?? []))] : []);
  // While an added item is read, the others keep their prices.
  const items = useAnswer(null, lookup).data;
  const itemOf = (line: ReceiptLineDraft) => items?.get(line.itemId ?? "");
  const isCostHidden = useHiddenCosts(lines);
  const hasGoods = lines.some(({ quantity }) => isAboveZero(quantity));
  const checks = lines.map((line) => checkReceiptLine(line, itemOf(line)));

  // The same functions for good: a line is then drawn again only when it changes itself.
  const [acts] = useState(() => ({
    change: (uid: string, change: (line: ReceiptLineDraft) => ReceiptLineDraft) =>
      changeLines((current) =>
        current.map((line) => (line.uid === uid ? counted(line, change(line)) : line)),
      ),
    remove: (uid: string) => changeLines((current) => current.filter((line) => line.uid !== uid)),
  }));
  const entry = useLineEntry({
    linesNow,
    setQuantity: (uid, quantity) => acts.change(uid, (line) => ({ ...line, quantity })),
    add(item, added) {
      changeLines((current) =>
        withGoods(current.map(toCount(item)), item, added, () => receiptLineFromItem(item)),
      );
      return true;
    },
    sizeOf: sizeOfPack,
  });
  return {
    lines,
    itemOf,
    isCostHidden,
    /** Somebody has to say what these goods cost. */
    lacksCost: lines.some((line) => isCostOpen(line) && !isCostHidden(line)),
    /** Some are booked at a price that is not for these eyes. */
    hasHiddenCosts: lines.some((line) => isCostOpen(line) && isCostHidden(line)),
    ...acts,
    /** For the row in which goods are searched and scanned. */
    entry,
    /** Begins anew with what is outstanding on another order, or with nothing. */
    adopt(adopted: PurchaseOrderResponse | null) {
      const outstanding = linesOf(adopted);
      setOpened(outstanding);
      changeLines(() => outstanding);
    },
    hasTyped: lines !== opened,
    hasGoods,
    isReady: hasGoods && !checks.some(({ isInvalid }) => isInvalid),
    goodsValue: sumPaise(checks.map(({ value }) => value)),
  };
}
