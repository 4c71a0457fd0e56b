import { useState } from "react";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { sumPaise } from "#shared/money/paise.ts";
import { useAnswer } from "#ui/data/answer.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useLateItems } from "#ui/goods/use-late-items.ts";
import { useLineList } from "#ui/goods/use-line-list.ts";
import { sizeOfPack, withGoods } from "#ui/goods/with-goods.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { namesOf } from "#ui/items/names-of.ts";
import { ask } from "#ui/kit/overlay/question.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useLineEntry } from "../line-entry-bar.tsx";
import { isAboveZero } from "../lines.ts";
import type { ReceiveColumn } from "./columns.ts";
import {
  checkReceiptLine,
  countedOn,
  isCostOpen,
  type ReceiptLineDraft,
  receiptLineFromItem,
  receiptLineFromOrderLine,
  unscannedLines,
  withLastCost,
  withoutOrder,
} from "./lines.ts";
import { useHiddenCosts } from "./use-hidden-costs.ts";

/** These tell of the item as the shop has it. */
const COLUMNS_OF_ITEM: readonly ReceiveColumn[] = ["inStock", "currentPrice", "sellingPrice", "mrp"];

const linesOf = (order: PurchaseOrderResponse | null | undefined): readonly ReceiptLineDraft[] =>
  order?.lines.map(receiptLineFromOrderLine) ?? [];

/** Once its quantity has changed, somebody has counted the line. */
const counted = (before: ReceiptLineDraft, line: ReceiptLineDraft): ReceiptLineDraft =>
  line.quantity === before.quantity ? line : { ...line, isProposed: false };

/** Whoever scans what was ordered counts it: what the line proposed is not on top of that. */
const toCount =
  ({ id }: { id: string }) =>
  (line: ReceiptLineDraft): ReceiptLineDraft =>
    line.itemId === id && line.isProposed
      ? { ...line, quantity: "0", isProposed: false, isScanned: true }
      : line;

const askForUnscanned = (lines: readonly ReceiptLineDraft[]) =>
  ask({
    title: translate("purchasing.receive.unscanned.title"),
    text: fillPlaceholders(translate("purchasing.receive.unscanned.text"), { lines: namesOf(lines) }),
    choices: [
      { id: "arrived", label: translate("purchasing.receive.unscanned.arrived") },
      { id: "missing", label: translate("purchasing.receive.unscanned.missing") },
    ],
  });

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
  const seesCosts = usePermission("billing.margin.view");
  useLateItems(seesCosts ? lines.filter(({ isCostUnread }) => isCostUnread) : [], changeLines, withLastCost);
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
    linesNow,
    itemOf,
    isCostHidden,
    /** Somebody has to say what these goods cost. */
    lacksCost: lines.some((line) => isCostOpen(line) && !isCostHidden(line)),
    /** Some are booked at a price that is not for these eyes. */
    hasHiddenCosts: lines.some((line) => isCostOpen(line) && isCostHidden(line)),
    ...acts,
    /** For the row in which goods are searched and scanned. */
    entry,
    /** Asks about what was ordered and not scanned. Null where the answer is to go on counting. */
    async counted(): Promise<readonly ReceiptLineDraft[] | null> {
      const unscanned = unscannedLines(linesNow());
      const answer = unscanned.length > 0 ? await askForUnscanned(unscanned) : "arrived";
      if (answer === null) return null;
      const settled = (line: ReceiptLineDraft): ReceiptLineDraft => ({
        ...line,
        isProposed: false,
        quantity: answer === "arrived" ? line.quantity : "0",
      });
      changeLines((current) => current.map((line) => (unscanned.includes(line) ? settled(line) : line)));
      return linesNow();
    },
    /** Begins anew with what is outstanding on another order, or with nothing but what was counted. */
    adopt(adopted: PurchaseOrderResponse | null, hasAllArrived: boolean) {
      const outstanding = linesOf(adopted);
      const counted = withoutOrder(linesNow(), hasAllArrived);
      setOpened(outstanding);
      changeLines(() => (counted.length > 0 ? countedOn(outstanding, counted) : outstanding));
    },
    hasTyped: lines !== opened,
    hasGoods,
    isReady: hasGoods && !checks.some(({ isInvalid }) => isInvalid),
    goodsValue: sumPaise(checks.map(({ value }) => value)),
  };
}
