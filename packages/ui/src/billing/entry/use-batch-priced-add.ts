import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useMemo, useState } from "react";
import type { StockBatchOptionsResponse } from "#shared/commerce/stock.ts";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { readForWork } from "#ui/data/query-client.ts";
import type { TypedCount } from "#ui/goods/use-goods-entry.ts";
import { addFromBatches, chosenFirst, spreadBeyondBatch } from "../lines/batches.ts";
import { type CartItem, type CartLine, type LineChoice, mergeItemIntoCart } from "../lines/line.ts";
import { NO_TIER, type PriceTier, pricesAtTier, usualPrice } from "../lines/prices.ts";
import type { SetLines } from "../lines/use-line-discount-unit.ts";

const FRESH_MS = 5_000;

/** Longer than a hurried hand takes from one scan to the next. */
const MARK_AFTER_MS = 500;

export const itemBatchesKey = (itemId: string) => ["item-batches", itemId];

/** What is left may all cost the same, and yet not what the item costs by now. All of it is per price unit. */
const hasOtherPrices = ({ hasPriceDivergence, batches }: StockBatchOptionsResponse, itemPrice: string) =>
  hasPriceDivergence ||
  batches.some((batch) => batch.isPriced && Number(batch.effectiveSellingPrice) !== Number(itemPrice));

export interface PendingPick {
  item: CartItem;
  quantity: string;
  typedCount: TypedCount;
  tier?: PriceTier | undefined;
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
    const dates = new Map<string | null, string>();
    for (const itemId of unread) {
      const date = (await readBatches(itemId))?.batches[0]?.expiryDate;
      if (date && date <= lastDay) dates.set(itemId, date);
      unread.delete(itemId);
      // The others follow in the next pause.
      if (timer !== pause) break;
    }
    if (!dates.size) return;
    const dateOf = ({ itemId, expiryDate }: CartLine) =>
      expiryDate === undefined ? dates.get(itemId) : undefined;
    setLines((lines) =>
      lines.some(dateOf)
        ? lines.map((line) => (dateOf(line) ? { ...line, expiryDate: dateOf(line) } : line))
        : lines,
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
      readForWork(queryClient, {
        queryKey: itemBatchesKey(itemId),
        queryFn: () => api.stock.batches(itemId),
        staleTime: FRESH_MS,
        retry: false,
      })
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
      choice: Omit<LineChoice, "batch"> = {},
      typedCount: TypedCount = () => null,
    ): Promise<boolean> => {
      const { tier, packId } = choice;
      // The stock of a whole pack is the shop's to choose.
      const stock = batchPricing && !packId ? await readBatches(item.id) : null;
      const effectiveSellingPrice = usualPrice(item, tier ?? NO_TIER);
      // Whoever has a price of his own pays it for every batch.
      const hasOwnPrice = tier && pricesAtTier(item, tier).tierPrice !== null;
      if (!stock || hasOwnPrice || !hasOtherPrices(stock, effectiveSellingPrice)) {
        const expiryDate = stock?.batches[0]?.expiryDate;
        setLines((lines) => mergeItemIntoCart(lines, item, quantity, { ...choice, expiryDate }));
        if (warnDays && !stock && item.trackInventory) markExpiry(item.id);
        return true;
      }
      const batches = stock.batches.map((batch) =>
        batch.isPriced ? batch : { ...batch, effectiveSellingPrice },
      );
      // Over the next customer's goods nobody is asked: the shop then chooses.
      if (stock.hasPriceDivergence && stock.policy === "ask" && canAsk()) {
        setPicks((waiting) => [...waiting, { item, quantity, typedCount, tier, batches, setLines }]);
        return false;
      }
      setLines((lines) => addFromBatches(lines, item, quantity, batches, tier));
      return true;
    },
    [batchPricing, warnDays, readBatches, markExpiry, setLines, canAsk],
  );

  /** For a quantity that was typed: it may be more than the line's batch has. */
  const settleQuantity = useCallback(
    async ({ uid, itemId, batchId, quantity }: CartLine, tier: PriceTier) => {
      const stock = itemId && batchId ? await readBatches(itemId) : null;
      if (!stock) return;
      // Another one that is being typed by now is settled in its turn.
      const isAsked = (line: CartLine) => line.uid === uid && line.quantity === quantity;
      setLines((lines) => (lines.some(isAsked) ? spreadBeyondBatch(lines, uid, stock.batches, tier) : lines));
    },
    [readBatches, setLines],
  );

  const pending = picks[0] ?? null;

  /** Without a batch the shop chooses when the bill is issued. */
  const resolvePending = useCallback(
    (batchId: string | null) => {
      if (!pending) return;
      const { item, quantity, tier, batches } = pending;
      setPicks((waiting) => waiting.filter((pick) => pick !== pending));
      pending.setLines((lines) =>
        batchId === null
          ? mergeItemIntoCart(lines, item, quantity, { tier })
          : addFromBatches(lines, item, quantity, chosenFirst(batches, batchId), tier),
      );
    },
    [pending],
  );

  return { addItem, settleQuantity, pending, resolvePending };
}
