import { useEffect, useEffectEvent, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { type GoodsLine, useGoodsEntry } from "#ui/goods/use-goods-entry.ts";
import { useLatest } from "#ui/lib/latest.ts";
import { saleForInput } from "../hand-over/hand-over.ts";
import { countAsBefore, countedLines, setCount } from "../lines/counts.ts";
import { type CartItem, priceOfNext } from "../lines/line.ts";
import type { BillingScreen } from "../sale/open-bill.ts";
import { comingTo } from "./coming-goods.ts";
import { type Cart, useAddItems } from "./use-add-items.ts";

/** How items come onto the open bill: as far as the stock allows it, and from the batch that is wanted. */
export function useItemEntry(bill: Cart & { screen: BillingScreen }) {
  const { id, screen, linesNow, tierNow, setLines } = bill;
  const { add, allowsStock, pickBatches, pendingBatch, resolvePending } = useAddItems(bill);
  // A colleague may have sold from the batches of a draft since it was saved.
  const pickForSaved = useEffectEvent(() => {
    for (const line of linesNow()) if (line.agreedBatch) void pickBatches(line);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each bill that comes in front.
  useEffect(() => pickForSaved(), [id]);

  const entry = useGoodsEntry(
    {
      linesNow: () => countedLines(linesNow()),
      add,
      setQuantity: (uid, quantity) => setLines((lines) => setCount(lines, uid, quantity)),
      remember(uid) {
        const before = linesNow();
        return () => setLines((lines) => countAsBefore(lines, before, uid));
      },
      onQuantityLeft(uid) {
        const line = linesNow().find((known) => known.uid === uid);
        if (line) void pickBatches(line);
      },
    },
    comingTo(id),
  );

  const latest = useLatest(entry);
  const [forInput] = useState(() => {
    const now = () => {
      saleForInput(screen);
      return latest.current;
    };
    return {
      add: (item: ItemWithCostResponse, packId?: string | null) => now().add(item, packId),
      addByCode: (...codes: string[]) => now().addByCode(...codes),
      addTyped: (...typed: Parameters<typeof entry.addTyped>) => now().addTyped(...typed),
    };
  });

  const pickBatch = (batchId: string) => {
    const before: readonly GoodsLine[] = countedLines(linesNow());
    resolvePending(batchId);
    if (pendingBatch) entry.follow(pendingBatch.item.id, before, pendingBatch.typedCount());
  };

  return {
    ...entry,
    ...forInput,
    linesNow,
    allowsStock,
    priceOf: (item: CartItem) => priceOfNext(item, tierNow()),
    pendingBatch,
    pickBatch,
  };
}

export type ItemEntry = ReturnType<typeof useItemEntry>;
