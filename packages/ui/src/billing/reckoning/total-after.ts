import { saleNow, type Till } from "./till.ts";

/** The next customer stands behind this one: a reading that takes longer goes on by itself. */
const PATIENCE_MS = 2_000;

/** What a sale comes to once something has been read anew; null when it has ended by then. */
export async function totalAfter(
  till: Till,
  id: string,
  reading: Promise<unknown>,
  patience = PATIENCE_MS,
): Promise<string | null> {
  await Promise.race([reading.catch(() => {}), new Promise((resolve) => setTimeout(resolve, patience))]);
  return saleNow(till, id)?.totals.total ?? null;
}
