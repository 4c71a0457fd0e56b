import type { Platform } from "#ui/platform/platform.ts";
import { openBills } from "./store.ts";

type Counter = Pick<Platform["offlineBilling"], "supported" | "soldLines">;

/**
 * Takes off the open bills what was sold on this counter already: a power cut may bring a bill back that was saved a
 * moment before. Gives the numbers under which it was sold.
 */
export async function dropSoldLines({ supported, soldLines }: Counter): Promise<string[]> {
  const lineIds = openBills.getState().bills.flatMap(({ lines }) => lines.map(({ uid }) => uid));
  if (!supported || lineIds.length === 0) return [];
  const sold = new Map((await soldLines(lineIds)).map(({ lineId, billNumber }) => [lineId, billNumber]));
  for (const { id, lines } of openBills.getState().bills) {
    const left = lines.filter(({ uid }) => !sold.has(uid));
    if (left.length === 0 && lines.length > 0) openBills.close(id);
    else if (left.length < lines.length) openBills.patch(id, { lines: left });
  }
  return [...new Set(sold.values())];
}
