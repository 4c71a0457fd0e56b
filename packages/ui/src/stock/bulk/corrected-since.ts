import { api } from "#ui/api/endpoints.ts";

/** A server's reply tells whole seconds: the shop's time is up to one behind it. */
const BEHIND_MS = 1_000;

/**
 * By how much others have corrected an item's stock since it was this much, at that time. Whoever counts the same shelf misses
 * the same packets: both corrections together would write them off twice.
 */
export async function correctedSince(itemId: string, countedAt: string, time = Number.POSITIVE_INFINITY) {
  const { items: latestFirst } = await api.stock.movementsToChange(itemId);
  const now = latestFirst[0]?.balanceAfter ?? countedAt;
  const isCounted = (stock: number) => Math.abs(stock - Number(countedAt)) < 0.0005;
  let [all, by] = [0, 0];
  for (const { qtyDelta, balanceAfter, reason, createdAt } of latestFirst) {
    if (isCounted(Number(balanceAfter))) by = all;
    // After a correction and a sale it may have been as much again.
    if (isCounted(Number(balanceAfter)) && Date.parse(createdAt) < time + BEHIND_MS) break;
    if (reason === "adjustment") all += Number(qtyDelta);
    if (isCounted(Number(balanceAfter) - Number(qtyDelta))) by = all;
  }
  return { by: Math.round(by * 1000) / 1000, currentStock: now };
}
