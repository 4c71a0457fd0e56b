import { api } from "#ui/api/endpoints.ts";

const isSame = (one: number, other: number) => Math.abs(one - other) < 0.0005;

/**
 * By how much others have corrected an item's stock since it was this much. Whoever counts the same shelf misses the same
 * packets: both corrections together would write them off twice.
 */
export async function correctedSince(itemId: string, countedAt: string) {
  const { items: latestFirst } = await api.stock.movementsToChange(itemId);
  const now = latestFirst[0]?.balanceAfter ?? countedAt;
  let stock = Number(now);
  let by = 0;
  for (const { qtyDelta, balanceAfter, reason } of latestFirst) {
    if (isSame(stock, Number(countedAt))) break;
    if (reason === "adjustment") by += Number(qtyDelta);
    stock = Number(balanceAfter) - Number(qtyDelta);
  }
  return { by: isSame(stock, Number(countedAt)) ? Math.round(by * 1000) / 1000 : 0, currentStock: now };
}
