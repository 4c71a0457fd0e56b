import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useRef, useState } from "react";
import { createStore } from "zustand/vanilla";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { ITEM_QUERY_KEYS } from "#ui/data/item-keys.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import type { CartLine } from "../cart/line.ts";
import { quantityInCart } from "../cart/units.ts";
import { useBatchPricedAdd } from "../cart/use-batch-priced-add.ts";
import type { SetLines } from "../cart/use-line-discount-unit.ts";
import { useStockGuard } from "../cart/use-stock-guard.ts";
import { findScannedItem } from "./find-scanned-item.ts";

const FRESH_MS = 5_000;

interface Cart {
  /** The lines as they stand now: several items may arrive before the screen is drawn again. */
  linesNow: () => readonly CartLine[];
  setLines: SetLines;
}

/** Puts items into a cart, as far as the stock allows it, and asks for their batch where the shop wants that. */
export function useAddItems({ linesNow, setLines }: Cart) {
  const toast = useToast();
  const { checkStock } = useStockGuard();
  const batchPricing = useSettingsBundle().data?.inventory.batchPricing ?? false;
  const { addItem, pending, resolvePending } = useBatchPricedAdd(batchPricing, setLines);

  /** Says what the stock rules have to say, and whether the sale may go on. */
  const allowsStock = useCallback(
    (item: ItemWithCostResponse, quantity: string): boolean => {
      const { allowed, message } = checkStock(item, quantity, quantityInCart(linesNow(), item.id));
      if (message) toast({ tone: allowed ? "warning" : "error", message });
      return allowed;
    },
    [checkStock, linesNow, toast],
  );

  /** Answers whether the item is in the cart. A refusal leaves everything as it was. */
  const add = useCallback(
    async (item: ItemWithCostResponse, quantity = "1"): Promise<boolean> =>
      allowsStock(item, quantity) && (await addItem(item, quantity)),
    [allowsStock, addItem],
  );

  return { add, allowsStock, pendingBatch: pending, resolvePending };
}

/** Finds items by their code, one after another: they are added in the order in which they were scanned. */
export function useAddByCode(add: (item: ItemWithCostResponse) => Promise<unknown>) {
  const toast = useToast();
  const { db } = usePlatform();
  const queryClient = useQueryClient();
  const turns = useRef<Promise<unknown>>(Promise.resolve());
  // A store of its own, so that a scan does not draw the whole screen twice more.
  const [lookups] = useState(() => createStore(() => ({ open: 0 })));

  const lookUp = useCallback(
    (code: string) =>
      // Only once for five packs of the same thing.
      queryClient.fetchQuery({
        queryKey: [...ITEM_QUERY_KEYS.all, "scan", code],
        staleTime: FRESH_MS,
        queryFn: async () => (await findScannedItem(db, code)) ?? null,
      }),
    [queryClient, db],
  );

  /** Answers whether there is an item with exactly one of these codes. The first that there is, is added. */
  const addByCode = useCallback(
    (...codes: string[]): Promise<boolean> => {
      const count = (by: 1 | -1) => lookups.setState(({ open }) => ({ open: open + by }));
      count(1);
      // Asked for at once, however long the others take.
      const found = [...new Set(codes)].reduce<ReturnType<typeof lookUp>>(
        async (earlier, code) => (await earlier) ?? lookUp(code),
        Promise.resolve(null),
      );
      const turn = Promise.all([found, turns.current])
        .then(async ([item]) => {
          if (item) await add(item);
          return item !== null;
        })
        .catch((error: unknown) => {
          toast({ tone: "error", message: errorText(error) });
          return true;
        })
        .finally(() => count(-1));
      turns.current = turn;
      return turn;
    },
    [lookUp, add, toast, lookups],
  );

  /** How many codes are still being looked up. */
  return { addByCode, lookups };
}
