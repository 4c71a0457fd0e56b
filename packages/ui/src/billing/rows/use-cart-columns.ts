import { useMemo } from "react";
import { create } from "zustand";
import type { CartColumnId, CartColumnPrefs } from "#shared/settings/billing.ts";
import { useSettings } from "#ui/data/settings.ts";
import { mergeColumnPrefs, movedColumn, shownColumns, toggledColumn } from "#ui/kit/list/column-prefs.ts";
import { allCartColumns, defaultCartColumns, GST_CART_COLUMNS } from "./columns.ts";
import { useBillLineFields } from "./use-line-fields.ts";

/** The cashier's changes, each for one bill alone: they end with the page. */
const useChanges = create<Readonly<Record<string, CartColumnPrefs | undefined>>>(() => ({}));

export function useCartColumnPrefs(key: string, all: readonly CartColumnId[], defaults: CartColumnPrefs) {
  const changed = useChanges((changes) => changes[key]);
  return useMemo(() => {
    const state = mergeColumnPrefs(changed ?? defaults, all, defaults);
    const keep = (prefs?: CartColumnPrefs) => useChanges.setState({ [key]: prefs });
    return {
      ...state,
      toggle: (id: CartColumnId) => keep(toggledColumn(state, id)),
      move: (from: number, to: number) => keep(movedColumn(state, from, to)),
      reset: () => keep(),
    };
  }, [key, all, defaults, changed]);
}

/** The columns of a cart. Each bill has a key of its own and starts with the shop's. */
export function useCartColumns(key: string, taxed: boolean) {
  const shop = useSettings().billing.cartColumns;
  const { columnIds } = useBillLineFields();
  const all = useMemo(() => allCartColumns(columnIds), [columnIds]);
  const defaults = useMemo(() => defaultCartColumns(shop, columnIds), [shop, columnIds]);
  const state = useCartColumnPrefs(key, all, defaults);

  return useMemo(() => {
    const order = state.order.filter((id) => taxed || !GST_CART_COLUMNS.includes(id));
    return {
      ...state,
      order,
      shown: shownColumns({ ...state, order }),
      /** Those that are not offered still have their places among all of them. */
      move(from: number, to: number) {
        const [moved, target] = [order[from], order[to]];
        if (moved && target) state.move(state.order.indexOf(moved), state.order.indexOf(target));
      },
    };
  }, [state, taxed]);
}
