import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useMemo, useState } from "react";
import type { StockBatchOptionsResponse } from "#shared/commerce/stock.ts";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { readForWork } from "#ui/data/query-client.ts";
import { itemBatchesQuery } from "#ui/data/stock.ts";
import type { TypedCount } from "#ui/goods/use-goods-entry.ts";
import { addFromBatches, type Batch, hasSeveralPrices, linesFromBatches } from "../lines/batches.ts";
import {
  type CartItem,
  type CartLine,
  cartLineFromItem,
  type LineChoice,
  mergeItemIntoCart,
} from "../lines/line.ts";
import type { SetLines } from "../lines/use-line-discount-unit.ts";

/** Longer than a hurried hand takes from one scan to the next. */
const MARK_AFTER_MS = 500;

export interface PendingPick {
  item: CartItem;
  quantity: string;
  typedCount: TypedCount;
  choice: LineChoice;
  batches: StockBatchOptionsResponse["batches"];
  /** Changes the cart that the item was added to, though another may be in front by then. */
  setLines: SetLines;
}

type ReadBatches = (itemId: string) => Promise<StockBatchOptionsResponse | null>;

/**
 * Says which goods expire within so many days, once nobody scans for a moment: no scan waits for it, and the bill is drawn
 * once for all of them, or not at all. It changes neither price nor batch.
 */
function expiryMarks(warnDays: number, readBatches: ReadBatches, setLines: SetLines) {
  const unread = new Set<string>();
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function mark() {
    const pause = timer;
    const lastDay = addDays(businessToday(), warnDays);
    const soon = (date: string | null) => (date && date <= lastDay ? date : null);
    const read = new Map<string, readonly Batch[]>();
    for (const itemId of unread) {
      const batches = (await readBatches(itemId))?.batches ?? [];
      const dated = batches.map((batch) => ({ ...batch, expiryDate: soon(batch.expiryDate) }));
      read.set(itemId, dated);
      unread.delete(itemId);
      // The others follow in the next pause.
      if (timer !== pause) break;
    }
    setLines((lines) =>
      [...read].reduce(
        (now, [itemId, batches]) => linesFromBatches(now, itemId, { batches, isPriced: false }),
        lines,
      ),
    );
  }

  return (itemId: string) => {
    unread.add(itemId);
    clearTimeout(timer);
    timer = setTimeout(mark, MARK_AFTER_MS);
  };
}

/**
 * Adds items to a cart. Where the shop prices its stock by batch, the cart is changed in one step, once the batches are
 * known, so that nothing is lost that happened to it meanwhile. Elsewhere the date of goods that expire within `warnDays`
 * follows them; 0 for a shop that does not want to hear of it.
 */
export function useBatchPricedAdd(
  { batchPricing, warnDays = 0 }: { batchPricing: boolean; warnDays?: number },
  setLines: SetLines,
  canAsk = () => true,
) {
  const queryClient = useQueryClient();
  // Two scans may both have to ask: the second waits for its turn.
  const [picks, setPicks] = useState<readonly PendingPick[]>([]);

  const readBatches = useCallback<ReadBatches>(
    (itemId) =>
      readForWork(queryClient, itemBatchesQuery(itemId))
        // No sale waits for a batch: the shop then chooses one when the bill is issued.
        .catch(() => null),
    [queryClient],
  );

  const markExpiry = useMemo(
    () => expiryMarks(warnDays, readBatches, setLines),
    [warnDays, readBatches, setLines],
  );

  /** Answers whether the item is in the cart; false while the cashier is asked for its batch. */
  const addItem = useCallback(
    async (
      item: CartItem,
      quantity = "1",
      choice: LineChoice = {},
      typedCount: TypedCount = () => null,
    ): Promise<boolean> => {
      const stock = batchPricing ? await readBatches(item.id) : null;
      if (!stock) {
        setLines((lines) => mergeItemIntoCart(lines, item, quantity, choice));
        if (warnDays && item.trackInventory) markExpiry(item.id);
        return true;
      }
      const { batches, policy } = stock;
      const line = cartLineFromItem(item, quantity, choice);
      // A whole pack comes from the first batch that holds one. Over the next customer's goods nobody is asked.
      if (policy === "ask" && !choice.packId && hasSeveralPrices(line, batches) && canAsk()) {
        const priced = batches.map((batch) =>
          batch.isPriced ? batch : { ...batch, effectiveSellingPrice: line.primaryUnitPrice },
        );
        setPicks((waiting) => [
          ...waiting,
          { item, quantity, typedCount, choice, batches: priced, setLines },
        ]);
        return false;
      }
      setLines((lines) => addFromBatches(lines, item, quantity, choice, { batches, isPriced: true }));
      return true;
    },
    [batchPricing, warnDays, readBatches, markExpiry, setLines, canAsk],
  );

  /** For a line that has changed: its goods may come from other batches now. */
  const pickBatches = useCallback(
    async ({ uid, itemId, quantity, stock: onShelf, batchId }: CartLine) => {
      if (!itemId || (onShelf === null && batchId === null)) return;
      if (!batchPricing) {
        if (warnDays) markExpiry(itemId);
        return;
      }
      const stock = await readBatches(itemId);
      if (!stock) return;
      // Another one that is being typed by now has its turn.
      const isAsked = (line: CartLine) => line.uid === uid && line.quantity === quantity;
      const { batches } = stock;
      setLines((lines) =>
        lines.some(isAsked) ? linesFromBatches(lines, itemId, { batches, isPriced: true }) : lines,
      );
    },
    [batchPricing, warnDays, readBatches, markExpiry, setLines],
  );

  const pending = picks[0] ?? null;

  const resolvePending = useCallback(
    (firstId: string) => {
      if (!pending) return;
      const { item, quantity, choice, batches } = pending;
      setPicks((waiting) => waiting.filter((pick) => pick !== pending));
      const stock = { batches, isPriced: true };
      pending.setLines((lines) => addFromBatches(lines, item, quantity, { ...choice, firstId }, stock));
    },
    [pending],
  );

  return { addItem, pickBatches, pending, resolvePending };
}
