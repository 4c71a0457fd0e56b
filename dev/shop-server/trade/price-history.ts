/*
 * Logs changes of an item's selling and purchase price. The snapshot has to be taken before the
 * work that may change prices; the function handed back runs after it, compares the changed items
 * with that snapshot and writes one entry for each whose price really moved.
 */
import { randomUUID } from "node:crypto";
import type { PriceHistoryEntry } from "#shared/commerce/stock.ts";
import { toPaise } from "#shared/money/paise.ts";
import type { Call } from "../call.ts";

type PriceChange = Omit<PriceHistoryEntry, "id" | "createdAt" | "createdByName">;

/**
 * A price of "0" gives 0n and a missing one null, so going from no price to zero counts as a
 * change.
 */
const paiseOf = (price: string | null | undefined) => (price ? toPaise(price) : null);

/** Remembers the prices of all items, and later keeps which of them have changed since. */
export function watchPrices(call: Call): (sourceType: string, sourceId: string | null) => void {
  const { items } = call.shop;
  const { revision } = items;
  const known = items.all();
  return (sourceType, sourceId) => {
    // Neither the revision nor the snapshot moves on, so a second call would record the same
    // changes again.
    for (const now of items.changedAfter(revision)) {
      const before = known.find(({ id }) => id === now.id);
      const isSame = (["sellingPrice", "purchasePrice"] as const).every(
        (price) => paiseOf(before?.[price]) === paiseOf(now[price]),
      );
      // An item added since the snapshot has no earlier price to compare.
      if (!before || isSame) continue;
      const prices = {
        oldSellingPrice: before.sellingPrice,
        newSellingPrice: now.sellingPrice,
        oldPurchasePrice: before.purchasePrice,
        newPurchasePrice: now.purchasePrice,
      };
      recordPriceChange(call, now.id, { ...prices, batchId: null, sourceType, sourceId });
    }
  };
}

/** Newest first. */
export function recordPriceChange(call: Call, itemId: string, change: PriceChange): void {
  const { priceHistory } = call.shop;
  const entry = {
    id: randomUUID(),
    ...change,
    createdAt: call.time,
    createdByName: call.person.name,
  };
  priceHistory.set(itemId, [entry, ...(priceHistory.get(itemId) ?? [])]);
}
