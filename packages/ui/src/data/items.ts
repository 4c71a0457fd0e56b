import { type QueryClient, useQuery, useQueryClient } from "@tanstack/react-query";
import type { ItemListQuery, ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { Filters, Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { codeOrName } from "#ui/kit/fields/text-readers.ts";
import { withSubCategories } from "#ui/lib/category-path.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { ITEM_QUERY_KEYS } from "./item-keys.ts";
import { readLocalItems } from "./items-from-mirror.ts";
import {
  heldHere,
  OFFLINE_LIST_LIMIT,
  useCounts,
  useOfflinePages,
  useRecordView,
  withOfflineFallback,
} from "./offline-read.ts";
import { categoriesQuery } from "./properties.ts";
import { readForWork } from "./query-client.ts";
import { everyPage, type MaybeId } from "./reads.ts";

export type ItemFilters = Filters<Omit<ItemListQuery, "limit" | "cursor">>;
type ItemPage = Page<ItemWithCostResponse>;

export const ITEM_PAGE_SIZE = 50;
export const COUNTER_SEARCH_LIMIT = 25;
export const ITEM_LOOKUP_LIMIT = 100;
const GROUP_FETCH_PAGE_SIZE = 100;
const GROUP_FETCH_MAX_ITEMS = 1_000;
const COUNTS_STALE_MS = 30_000;

/** The server takes categories by the letter, and so many in one question. */
const MOST_CATEGORIES = 50;

const readSubCategories = async (queryClient: QueryClient, ids: readonly string[]) =>
  withSubCategories(ids, await readForWork(queryClient, categoriesQuery));

async function asServerTakes(queryClient: QueryClient, filters: ItemFilters): Promise<ItemFilters> {
  if (!filters.categoryIds) return filters;
  const categoryIds = await readSubCategories(queryClient, filters.categoryIds);
  if (categoryIds.length <= MOST_CATEGORIES) return { ...filters, categoryIds };
  // In parts, the list would be sorted part by part.
  const text = translate("inventory.filter.tooManyCategories", { max: MOST_CATEGORIES });
  throw new ApiError("VALIDATION_ERROR", text, 400);
}

/** Items page by page; offline one page by name, narrowed by search, status, barcode and category alone. */
export function useItemList(asked: ItemFilters, { isLasting = false } = {}) {
  const filters = { ...asked, ...(asked.search && { search: codeOrName(asked.search) }) };
  const queryClient = useQueryClient();
  return useOfflinePages<ItemWithCostResponse>({
    queryKey: ITEM_QUERY_KEYS.list(filters),
    online: async (cursor) =>
      api.items.list({ ...(await asServerTakes(queryClient, filters)), limit: ITEM_PAGE_SIZE, cursor }),
    local: (db) => readLocalList(db, filters),
    isNarrowed: Boolean(filters.search || filters.categoryId || filters.barcode),
    isLasting,
  });
}

async function readLocalList(db: ReturnType<typeof usePlatform>["db"], filters: ItemFilters) {
  const { search, status, barcode, categoryId } = filters;
  const items = await readLocalItems(db, () =>
    db.items({
      limit: OFFLINE_LIST_LIMIT,
      ...(search && { search }),
      ...(status && { status }),
      ...(categoryId && { categoryId }),
    }),
  );
  return barcode ? items.filter((item) => (item.barcode !== null) === (barcode === "with")) : items;
}

/** What the cashier types or scans while billing. */
export function useCounterItemSearch(typed: string) {
  const { db } = usePlatform();
  const text = codeOrName(typed);
  return useQuery({
    queryKey: ITEM_QUERY_KEYS.counterSearch(text),
    meta: { waitsForUse: true },
    enabled: text.trim() !== "",
    queryFn: async () => {
      const query = { search: text, status: "active", limit: COUNTER_SEARCH_LIMIT } as const;
      const { data, stale } = await withOfflineFallback<Pick<ItemPage, "items">>(
        db,
        () => api.items.list(query),
        async () => ({ items: await readLocalItems(db, () => db.items(query)) }),
      );
      return { data: data.items, stale };
    },
  });
}

/** One item to look at, also while the server is away. */
export const useItemView = (id: MaybeId) =>
  useRecordView<ItemWithCostResponse>(ITEM_QUERY_KEYS.view(id), id, api.items.get, async (db, itemId) =>
    heldHere((await readLocalItems(db, () => db.itemsByIds([itemId])))[0]),
  );

/** Items by their id, as they are now, or as the counter's copy has them. */
export async function lookUpItems(db: Platform["db"], ids: readonly string[], list = api.items.list) {
  const sorted = [...ids].sort();
  const found = new Map<string, ItemWithCostResponse>();
  for (let start = 0; start < sorted.length; start += ITEM_LOOKUP_LIMIT) {
    const part = sorted.slice(start, start + ITEM_LOOKUP_LIMIT);
    const { data } = await withOfflineFallback<Pick<ItemPage, "items">>(
      db,
      () => list({ ids: part, limit: ITEM_LOOKUP_LIMIT }),
      async () => ({ items: await readLocalItems(db, () => db.itemsByIds(part)) }),
    );
    for (const item of data.items) found.set(item.id, item);
  }
  return found;
}

/** `toSell`: as the counter sells them, whichever branch is in view, and also while the server is away. */
export function useItemLookup(ids: readonly string[], { toSell = false } = {}) {
  const { db } = usePlatform();
  return useQuery({
    queryKey: [...ITEM_QUERY_KEYS.lookup(ids), toSell],
    enabled: ids.length > 0,
    // Stock is counted from these: the next visit must not start from an old figure.
    gcTime: 0,
    queryFn: () =>
      toSell ? lookUpItems(db, ids, api.items.listToSell) : lookUpItems({ ...db, supported: false }, ids),
  });
}

/** How many items each tab of the list holds. */
export const useItemTabCounts = () => useCounts(ITEM_QUERY_KEYS.counts, api.items.tabCounts);

export function useActiveItemCount() {
  return useQuery({
    queryKey: ITEM_QUERY_KEYS.activeCount,
    staleTime: COUNTS_STALE_MS,
    queryFn: async () => {
      const { total = 0 } = await api.items.list({ limit: 1, withTotal: true, status: "active" });
      return total;
    },
  });
}

export type ItemGroupKind = "category" | "brand" | "tag";

/** Gives a function that reads the active items of a category, a brand or a tag. */
export function useGroupItemsFetcher() {
  const queryClient = useQueryClient();
  return (kind: ItemGroupKind, id: string) =>
    readForWork(queryClient, {
      queryKey: ITEM_QUERY_KEYS.group(kind, id),
      staleTime: COUNTS_STALE_MS,
      queryFn: async () => {
        if (kind !== "category")
          return readActiveItems(kind === "brand" ? { brandIds: [id] } : { tagIds: [id] });
        const ids = await readSubCategories(queryClient, [id]);
        const found: ItemWithCostResponse[] = [];
        for (let start = 0; start < ids.length && !isCutGroup(found); start += MOST_CATEGORIES)
          found.push(...(await readActiveItems({ categoryIds: ids.slice(start, start + MOST_CATEGORIES) })));
        return found;
      },
    });
}

/** A group may have more than are read at once. */
export const isCutGroup = (items: readonly ItemWithCostResponse[]) => items.length >= GROUP_FETCH_MAX_ITEMS;

export async function readActiveItems(group: ItemFilters = {}) {
  const found: ItemWithCostResponse[] = [];
  const query = { ...group, status: "active", limit: GROUP_FETCH_PAGE_SIZE } as const;
  for await (const { items } of everyPage((cursor) => api.items.list({ ...query, cursor }))) {
    found.push(...items);
    if (isCutGroup(found)) break;
  }
  return found;
}
