import { useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { useItemList } from "#ui/data/items.ts";
import { exactFirst } from "#ui/goods/use-goods-search.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { POS_SEARCH_DEBOUNCE_MS } from "../constants.ts";

const NO_ITEMS: readonly ItemWithCostResponse[] = [];

interface Shown {
  pages: NonNullable<ReturnType<typeof useItemList>["data"]>["pages"] | undefined;
  items: readonly ItemWithCostResponse[];
}

/** The goods of a category, or those that answer what is typed. */
export function useProductSearch(categoryId: string | null) {
  const [text, setText] = useState("");
  const search = useDebouncedValue(text, POS_SEARCH_DEBOUNCE_MS).trim();
  const filters = { status: "active", ...(search && { search }), ...(categoryId && { categoryId }) } as const;
  // A card sells at the price that it shows.
  const list = useItemList(filters, { isLasting: true });

  // What was found last stays in sight while the next answer is on its way.
  const [shown, setShown] = useState<Shown>({ pages: undefined, items: NO_ITEMS });
  if (list.data && list.data.pages !== shown.pages) {
    const items = list.data.pages.flatMap((page) => page.items);
    setShown({ pages: list.data.pages, items: search ? exactFirst(items, search) : items });
  }

  return {
    text,
    setText,
    items: shown.items,
    /** Nothing was shown yet, or what was asked for now cannot be read: the goods of before must not stand for it. */
    isUnread: shown.pages === undefined || (list.data === undefined && list.isError),
    error: list.error,
    refetch: list.refetch,
    /** The goods answer what is in the box now. */
    isCurrent: list.data !== undefined && search === text.trim(),
    hasMore: list.hasNextPage,
    isLoadingMore: list.isFetchingNextPage,
    loadMore: () => void list.fetchNextPage(),
  };
}
