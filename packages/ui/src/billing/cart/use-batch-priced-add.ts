import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useState } from "react";
import type { StockBatchOptionsResponse } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import { addFromBatches, chosenFirst } from "./batches.ts";
import { type CartItem, mergeItemIntoCart } from "./line.ts";
import type { SetLines } from "./use-line-discount-unit.ts";

const FRESH_MS = 5_000;

export interface PendingPick {
  item: CartItem;
  quantity: string;
  batches: StockBatchOptionsResponse["batches"];
  /** Changes the cart that the item was added to, though another may be in front by then. */
  setLines: SetLines;
}

/**
 * Adds items to a cart in a shop that prices its stock by batch. The cart is changed in one step, once the
 * batches are known, so that nothing is lost that happened to it meanwhile.
 */
export function useBatchPricedAdd(batchPricing: boolean, setLines: SetLines) {
  const queryClient = useQueryClient();
  // Two scans may both have to ask: the second waits for its turn.
  const [picks, setPicks] = useState<readonly PendingPick[]>([]);

  const readBatches = useCallback(
    (itemId: string): Promise<StockBatchOptionsResponse | null> =>
      queryClient
        .fetchQuery({
          queryKey: ["item-batches", itemId],
          queryFn: () => api.stock.batches(itemId),
          staleTime: FRESH_MS,
          retry: false,
        })
        // No sale waits for a batch: the shop then chooses one when the bill is issued.
        .catch(() => null),
    [queryClient],
  );

  /** Answers whether the item is in the cart; false while the cashier is asked for its batch. */
  const addItem = useCallback(
    async (item: CartItem, quantity = "1"): Promise<boolean> => {
      const stock = batchPricing ? await readBatches(item.id) : null;
      if (!stock?.hasPriceDivergence) {
        setLines((lines) => mergeItemIntoCart(lines, item, quantity));
        return true;
      }
      const { batches } = stock;
      if (stock.policy === "ask") {
        setPicks((waiting) => [...waiting, { item, quantity, batches, setLines }]);
        return false;
      }
      setLines((lines) => addFromBatches(lines, item, quantity, batches));
      return true;
    },
    [batchPricing, readBatches, setLines],
  );

  const pending = picks[0] ?? null;

  /** Without a batch the shop chooses when the bill is issued. */
  const resolvePending = useCallback(
    (batchId: string | null) => {
      if (!pending) return;
      const { item, quantity, batches } = pending;
      setPicks((waiting) => waiting.filter((pick) => pick !== pending));
      pending.setLines((lines) =>
        batchId === null
          ? mergeItemIntoCart(lines, item, quantity)
          : addFromBatches(lines, item, quantity, chosenFirst(batches, batchId)),
      );
    },
    [pending],
  );

  return { addItem, pending, resolvePending };
}
