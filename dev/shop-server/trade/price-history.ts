import { randomUUID } from "node:crypto";
import type { PriceHistoryEntry } from "#shared/commerce/stock.ts";
import type { Call } from "../call.ts";

type PriceChange = Omit<PriceHistoryEntry, "id" | "sourceId" | "createdAt" | "createdByName">;

/** Newest first. */
export function recordPriceChange(call: Call, itemId: string, change: PriceChange): void {
  const { priceHistory } = call.shop;
  const entry = {
    id: randomUUID(),
    ...change,
    sourceId: null,
    createdAt: call.time,
    createdByName: call.person.name,
  };
  priceHistory.set(itemId, [entry, ...(priceHistory.get(itemId) ?? [])]);
}
