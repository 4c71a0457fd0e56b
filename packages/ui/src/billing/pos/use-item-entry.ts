import { useCallback, useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { type CartLine, lastLineOfItem } from "../cart/line.ts";
import { quantityInCart } from "../cart/units.ts";
import { useBatchPricedAdd } from "../cart/use-batch-priced-add.ts";
import type { SetLines } from "../cart/use-line-discount-unit.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { findScannedItem } from "../controls/find-scanned-item.ts";
import { billTabsStore } from "../tabs/store.ts";
import {
  boxForLine,
  boxText,
  emptyQuantityBox,
  lineOfBox,
  nextQuantity,
  type QuantityBox,
  typedQuantity,
} from "./quantity-box.ts";

/** The lines as they stand now: several items may arrive before the screen is drawn again. */
const linesOf = (tabId: string) => billTabsStore.getState().tabs.find((tab) => tab.id === tabId)?.lines ?? [];

interface OpenBill {
  id: string;
  lines: readonly CartLine[];
  setLines: SetLines;
}

/** How items come onto the open bill: found by name, scanned, or created on the spot. */
export function useItemEntry({ id, lines, setLines }: OpenBill) {
  const toast = useToast();
  const { db } = usePlatform();
  const { checkStock } = useStockGuard();
  const batchPricing = useSettingsBundle().data?.inventory.batchPricing ?? false;
  const { addItem, pending, resolvePending } = useBatchPricedAdd(batchPricing, setLines);

  const [box, setBox] = useState(emptyQuantityBox);
  const latestBox = useRef<QuantityBox>(box);
  const keepBox = useCallback((next: QuantityBox) => {
    latestBox.current = next;
    setBox(next);
  }, []);

  const follow = useCallback(
    (itemId: string) => {
      const now = linesOf(id);
      const line = lastLineOfItem(now, itemId) ?? now.at(-1);
      keepBox(line ? boxForLine(line) : emptyQuantityBox);
    },
    [id, keepBox],
  );

  /** Answers whether the item is on the bill. A refusal leaves everything as it was. */
  const add = useCallback(
    async (item: ItemWithCostResponse): Promise<boolean> => {
      const now = linesOf(id);
      const quantity = nextQuantity(latestBox.current, now);
      const { allowed, message } = checkStock(item, quantity, quantityInCart(now, item.id));
      if (message) toast({ tone: allowed ? "warning" : "error", message });
      if (!allowed || !(await addItem(item, quantity))) return false;
      follow(item.id);
      return true;
    },
    [id, checkStock, toast, addItem, follow],
  );

  // One after another, so that the goods stand on the bill in the order in which they passed the scanner.
  const turns = useRef<Promise<unknown>>(Promise.resolve());
  const [openTurns, setOpenTurns] = useState(0);
  /** Answers whether there is an item with exactly this code. */
  const addByCode = useCallback(
    (code: string): Promise<boolean> => {
      setOpenTurns((count) => count + 1);
      const turn = turns.current.then(async () => {
        const item = await findScannedItem(db, code);
        if (item) await add(item);
        return item !== undefined;
      });
      const settled = turn
        .catch((error: unknown) => {
          toast({ tone: "error", message: errorText(error) });
          return true;
        })
        .finally(() => setOpenTurns((count) => count - 1));
      turns.current = settled;
      return settled;
    },
    [db, add, toast],
  );

  const line = lineOfBox(box, lines);
  const setQuantity = useCallback(
    (uid: string, quantity: string) =>
      setLines((now) => now.map((known) => (known.uid === uid ? { ...known, quantity } : known))),
    [setLines],
  );

  return {
    add,
    addByCode,
    /** Some goods are still on their way onto the bill. */
    isFilling: openTurns > 0,
    quantity: boxText(box, lines),
    lastAddedUid: line?.uid ?? null,
    typeQuantity(typed: string) {
      const next = typedQuantity(box, line, typed);
      if (line && next.lineQuantity !== line.quantity) setQuantity(line.uid, next.lineQuantity);
      keepBox(next);
    },
    /** For a scan that lands in the quantity box: it and its line get back what they had. */
    rememberQuantity: () => () => {
      keepBox(box);
      if (line) setQuantity(line.uid, line.quantity);
    },
    /** A new search begins: the quantity is the next item's again. */
    startNext() {
      if (box.lineUid !== null) keepBox(emptyQuantityBox);
    },
    pendingBatch: pending,
    pickBatch(batchId: string | null) {
      resolvePending(batchId);
      if (pending) follow(pending.item.id);
    },
  };
}

export type ItemEntry = ReturnType<typeof useItemEntry>;
