import { useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { sumPaise } from "#shared/money/paise.ts";
import { useAnswer } from "#ui/data/answer.ts";
import { useItemLookup } from "#ui/data/items.ts";
import type { GoodsList } from "#ui/goods/use-goods-entry.ts";
import { useLineList } from "#ui/goods/use-line-list.ts";
import { withGoods } from "#ui/goods/with-goods.ts";
import { isAboveZero } from "../lines.ts";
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
  const checks = lines.map((line) => checkReceiptLine(line, itemOf(line)));

  // The same functions for good: a line is then drawn again only when it changes itself.
  const [acts] = useState(() => ({
    change: (uid: string, change: (line: ReceiptLineDraft) => ReceiptLineDraft) =>
      changeLines((current) => current.map((line) => (line.uid === uid ? change(line) : line))),
    remove: (uid: string) => changeLines((current) => current.filter((line) => line.uid !== uid)),
  }));
  const entry: GoodsList = {
    linesNow,
    setQuantity: (uid, quantity) => acts.change(uid, (line) => ({ ...line, quantity })),
    add(item, added) {
      changeLines((current) => withGoods(current, item, added, () => receiptLineFromItem(item)));
      return true;
    },
  };
  return {
    lines,
    itemOf,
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
    isReady:
      lines.some(({ quantity }) => isAboveZero(quantity)) && !checks.some(({ isInvalid }) => isInvalid),
    goodsValue: sumPaise(checks.map(({ value }) => value)),
  };
}
