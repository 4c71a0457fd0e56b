import type { ItemResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";

/** A server's reply tells whole seconds: its time as it is known here is up to one behind. */
const BEHIND_MS = 1_000;

/**
 * By how much others have corrected an item's stock since it was this much, at that time. Whoever counts the same shelf misses
 * the same packets: both corrections together would write them off twice.
 */
export async function correctedSince(itemId: string, countedAt: string, time = Number.POSITIVE_INFINITY) {
  const isCounted = (stock: number) => Math.abs(stock - Number(countedAt)) < 0.0005;
  let [all, by] = [0, 0];
  let now: string | undefined;
  const found = () => ({ by: Math.round(by * 1000) / 1000, currentStock: now ?? countedAt });
  let cursor: string | null = null;
  do {
    const { items: latestFirst, nextCursor } = await api.stock.movementsToChange(itemId, { cursor });
    now ??= latestFirst[0]?.balanceAfter;
    for (const { qtyDelta, balanceAfter, reason, createdAt } of latestFirst) {
      if (isCounted(Number(balanceAfter))) by = all;
      // After a correction and a sale it may have been as much again.
      if (isCounted(Number(balanceAfter)) && Date.parse(createdAt) < time + BEHIND_MS) return found();
      if (reason === "adjustment") all += Number(qtyDelta);
      if (isCounted(Number(balanceAfter) - Number(qtyDelta))) by = all;
    }
    // Of what sells fast, an hour fills several pages.
    const isSince = Date.parse(latestFirst.at(-1)?.createdAt ?? "") >= time;
    cursor = isSince ? nextCursor : null;
  } while (cursor);
  return found();
}

/** Somebody else has counted it too, and came to another stock; or goods have come and gone without a paper. */
export const correctedText = ({ uom }: Pick<ItemResponse, "uom">, count: string, by: number) =>
  translate("inventory.bulkStock.corrected", {
    change: `${by > 0 ? "+" : ""}${formatQty(by)} ${unitShortLabel(uom)}`,
    count,
  });
