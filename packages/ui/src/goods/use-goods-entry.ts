import { useEffect, useRef, useState } from "react";
import { createStore } from "zustand/vanilla";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { rememberField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { boxForLine, emptyQuantityBox, lineOfBox, nextQuantity, typedQuantity } from "./quantity-box.ts";
import { useAddByCode } from "./use-add-by-code.ts";

export interface GoodsLine {
  uid: string;
  itemId: string | null;
  name: string;
  quantity: string;
  unit?: string;
}

/** The list that goods are entered into. */
export interface GoodsList {
  /** As it stands now: several items may arrive before the screen is drawn again. */
  linesNow: () => readonly GoodsLine[];
  setQuantity: (uid: string, quantity: string) => void;
  /** The quantity of this line was typed, and is left. */
  settleQuantity?: (uid: string) => void;
  /** Answers whether the item is in the list. */
  add: (
    item: ItemWithCostResponse,
    goods: { packId: string | null; quantity: string },
  ) => boolean | Promise<boolean>;
}

/**
 * How goods come into a list, with the quantity box that goes with them: it holds the quantity of the next item until
 * one is added, then that line's until something new is sought.
 */
export function useGoodsEntry(list: GoodsList) {
  // A store of its own: what changes with every key of the scanner must not draw the whole screen.
  /** `lastUid`: the line that was added last, also while the next item is typed. */
  const [box] = useState(() => createStore(() => ({ ...emptyQuantityBox, lastUid: "" })));
  const latest = useRef(list);
  useEffect(() => {
    latest.current = list;
  });

  const [entry] = useState(() => {
    const lineNow = () => lineOfBox(box.getState(), latest.current.linesNow());
    /** To the line of the item that has come or grown since. */
    function follow(itemId: string, before: readonly GoodsLine[]) {
      const isNew = (line: GoodsLine) => line.itemId === itemId && !before.includes(line);
      const line = latest.current.linesNow().findLast(isNew);
      if (line) box.setState({ ...boxForLine(line), lastUid: line.uid });
    }
    return {
      box,
      follow,
      /** Answers whether the item is in the list. A refusal leaves everything as it was. */
      async add(item: ItemWithCostResponse, packId: string | null = null): Promise<boolean> {
        const before = latest.current.linesNow();
        const adding = latest.current.add(item, { packId, quantity: nextQuantity(box.getState(), before) });
        // Mostly it is there at once, and then the screen is drawn once for both.
        const isThere = latest.current.linesNow() !== before;
        if (isThere) follow(item.id, before);
        const isAdded = await adding;
        if (isAdded && !isThere) follow(item.id, before);
        return isAdded;
      },
      typeQuantity(typed: string) {
        const line = lineNow();
        const next = typedQuantity(box.getState(), line, typed);
        box.setState(next);
        if (line && next.lineQuantity !== line.quantity)
          latest.current.setQuantity(line.uid, next.lineQuantity);
      },
      leaveQuantity(uid: string | null) {
        if (uid !== null) latest.current.settleQuantity?.(uid);
      },
      /** For a scan: the field in use gets back what it has, and with the quantity box its line. */
      remember(quantityField: HTMLInputElement | null) {
        if (!quantityField || document.activeElement !== quantityField) return rememberField();
        const [before, line] = [box.getState(), lineNow()];
        return () => {
          box.setState(before);
          if (line) latest.current.setQuantity(line.uid, line.quantity);
        };
      },
      /** A new search begins: the quantity is the next item's again. */
      startNext() {
        if (box.getState().lineUid !== null) box.setState(emptyQuantityBox);
      },
    };
  });
  return { ...entry, ...useAddByCode(entry.add) };
}

export type GoodsEntryState = ReturnType<typeof useGoodsEntry>;
