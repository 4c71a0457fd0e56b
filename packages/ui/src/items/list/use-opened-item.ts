import { useCallback, useLayoutEffect, useRef, useState } from "react";
import { useNavigate, useSearchParams } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { focusKeyboardRow } from "#ui/kit/list/keyboard-rows.ts";
import { ITEM_BACK_PARAM, ITEM_ROUTES, ITEM_VIEW_PARAM } from "#ui/paths/items.ts";

/** The item that the address names, over the list; the list keeps its place. */
export function useOpenedItem(rows: readonly ItemWithCostResponse[], search: string) {
  const listRef = useRef<HTMLDivElement>(null);
  const [params] = useSearchParams();
  const navigate = useNavigate();
  const id = params.get(ITEM_VIEW_PARAM);
  const backFrom = params.get(ITEM_BACK_PARAM);
  const [currentId, setCurrentId] = useState(id ?? backFrom);
  if (id && id !== currentId) setCurrentId(id);

  const hasRows = rows.length > 0;
  // Whoever comes back from a form goes on at its row, as soon as there is one, unless a search was begun before that.
  const wasOpen = useRef(backFrom !== null);
  const [searchBefore] = useState(search);
  const isSearching = !hasRows && search !== searchBefore;
  useLayoutEffect(() => {
    if (isSearching) wasOpen.current = false;
    if (!hasRows) return;
    const row = currentId && listRef.current?.querySelector<HTMLElement>('[aria-current="true"]');
    if (row && id) row.scrollIntoView({ block: "nearest" });
    // The last one that was looked at, which need not be the one that was opened.
    else if (row && wasOpen.current) focusKeyboardRow(row);
    wasOpen.current = id !== null;
  }, [id, currentId, hasRows, isSearching]);

  // Stays the same, so that no row is drawn again when one opens.
  const open = useCallback(
    (item: { id: string }) => void navigate(ITEM_ROUTES.view(item.id), { replace: true }),
    [navigate],
  );
  return {
    listRef,
    id,
    currentId,
    open,
    close: () => void navigate(ITEM_ROUTES.list, { replace: true }),
    /** On to the next item of the list, or back to the one before. */
    step: (by: 1 | -1) => {
      const place = rows.findIndex((item) => item.id === id);
      const next = place === -1 ? undefined : rows[place + by];
      if (next) open(next);
    },
  };
}
