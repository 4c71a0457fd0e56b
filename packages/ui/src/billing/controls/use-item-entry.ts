import { useEffect, useEffectEvent } from "react";
import { type GoodsLine, useGoodsEntry } from "#ui/goods/use-goods-entry.ts";
import { type CartItem, priceOfNext } from "../cart/line.ts";
import { isBeingSaved, useAfterSave } from "../save/in-flight.ts";
import { rememberHeld } from "../save/typed-behind.ts";
import { type Cart, useAddItems } from "./use-add-items.ts";

/** How items come onto the open bill: as far as the stock allows it, and from the batch that is wanted. */
export function useItemEntry(bill: Cart) {
  const { id, linesNow, tierNow, setLines } = bill;
  const { add, allowsStock, settleQuantity, pendingBatch, resolvePending } = useAddItems(bill);
  // A colleague may have sold from the batches of a draft since it was saved.
  const settleSaved = useEffectEvent(() => {
    for (const line of linesNow()) if (line.agreedBatch) void settleQuantity(line, tierNow());
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each bill that comes in front.
  useEffect(() => settleSaved(), [id]);

  const entry = useGoodsEntry({
    linesNow,
    isBeingSaved: () => isBeingSaved(id),
    add,
    expect: useAfterSave(id, add),
    setQuantity: (uid, quantity) =>
      setLines((lines) => lines.map((line) => (line.uid === uid ? { ...line, quantity } : line))),
    settleQuantity(uid) {
      const line = linesNow().find((known) => known.uid === uid);
      if (line) void settleQuantity(line, tierNow());
    },
  });

  const pickBatch = (batchId: string | null) => {
    const before: readonly GoodsLine[] = linesNow();
    resolvePending(batchId);
    if (pendingBatch) entry.follow(pendingBatch.item.id, before, pendingBatch.typedCount());
  };

  return {
    ...entry,
    remember(quantityField: HTMLInputElement | null) {
      const [putBack, forget] = [entry.remember(quantityField), rememberHeld()];
      return () => {
        putBack();
        forget();
      };
    },
    linesNow,
    allowsStock,
    priceOf: (item: CartItem) => priceOfNext(item, tierNow()),
    pendingBatch,
    pickBatch,
  };
}

export type ItemEntry = ReturnType<typeof useItemEntry>;
