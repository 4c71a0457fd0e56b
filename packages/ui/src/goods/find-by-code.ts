import { barcodeWithoutZeros, matchCode, matchExactCode } from "#shared/commerce/item-codes.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { COUNTER_SEARCH_LIMIT } from "#ui/data/items.ts";
import { readLocalItems } from "#ui/data/items-from-mirror.ts";
import { withOfflineFallback } from "#ui/data/offline-read.ts";
import { codeOrName } from "#ui/kit/fields/text-readers.ts";
import { isSameName } from "#ui/lib/names.ts";
import type { Platform } from "#ui/platform/platform.ts";

export interface FoundByCode {
  item: ItemWithCostResponse;
  /** The pack whose barcode it was. */
  packId: string | null;
}

/** A short code such as 12 stands in many longer ones. */
const MOST_PAGES = 8;

/**
 * The active item with exactly this code, on this counter when the server is away. What a hand has typed may also be a name,
 * or all that is needed to tell one item from the others.
 */
export async function findByCode(
  db: Platform["db"],
  typed: string,
  isByHand = false,
): Promise<FoundByCode | null> {
  const text = codeOrName(typed);
  const withoutZeros = barcodeWithoutZeros(text);
  const found = await findIn(db, text, typed, isByHand);
  return found || withoutZeros === text ? found : findIn(db, withoutZeros, typed, isByHand);
}

async function findIn(
  db: Platform["db"],
  search: string,
  typed: string,
  isByHand: boolean,
): Promise<FoundByCode | null> {
  let meant: ItemWithCostResponse | undefined;
  /** But for the zeros in front: another item may have the very code. */
  let nearly: FoundByCode | undefined;
  const query = { search, status: "active", limit: COUNTER_SEARCH_LIMIT } as const;
  let cursor: string | null = null;
  for (let page = 0; page < MOST_PAGES; page += 1) {
    const { data } = await withOfflineFallback<{ items: ItemWithCostResponse[]; nextCursor: string | null }>(
      db,
      () => api.items.list({ ...query, cursor }),
      async () => ({ items: await readLocalItems(db, () => db.items(query)), nextCursor: null }),
    );
    for (const item of data.items) {
      const match = matchExactCode(item, typed);
      if (match) return { item, ...match };
      const near = matchCode(item, typed);
      if (near) nearly ??= { item, ...near };
    }
    if (isByHand) {
      const isOnly = page === 0 && data.items.length === 1 && !data.nextCursor;
      meant ??= isOnly ? data.items[0] : data.items.find((item) => isSameName(item.name, typed));
    }
    cursor = data.nextCursor;
    if (!cursor) break;
  }
  if (nearly) return nearly;
  return meant ? { item: meant, packId: null } : null;
}
