/*
 * Finds the one item that a typed or scanned code stands for, asking the server first and the
 * local copy when it is offline. Both get the same query.
 */
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { COUNTER_SEARCH_LIMIT } from "#ui/data/items.ts";
import { readLocalItems } from "#ui/data/items-from-mirror.ts";
import { withOfflineFallback } from "#ui/data/offline-read.ts";
import { latinDigits } from "#ui/kit/fields/typed.ts";
import type { Platform } from "#ui/platform/platform.ts";

/** The active item with exactly this barcode or code, on this counter when the server is away. */
export async function findScannedItem(
  db: Platform["db"],
  typed: string,
): Promise<ItemWithCostResponse | undefined> {
  const code = latinDigits(typed);
  const query = { search: code, status: "active", limit: COUNTER_SEARCH_LIMIT } as const;
  const { data } = await withOfflineFallback<ItemWithCostResponse[]>(
    db,
    async () => (await api.items.list(query)).items,
    () => readLocalItems(db, () => db.items(query)),
  );
  // A search can also bring items that merely resemble the code, so only an equal barcode or item
  // code counts; otherwise the result is undefined.
  return data.find((item) => item.barcode === code || item.itemCode === code);
}
