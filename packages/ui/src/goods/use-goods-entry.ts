import { useEffect, useRef, useState } from "react";
import { createStore } from "zustand/vanilla";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { boxForLine, emptyQuantityBox, lineOfBox, nextQuantity, typedQuantity } from "./quantity-box.ts";
import { useAddByCode } from "./use-add-by-code.ts";

export interface GoodsLine {
  uid: string;
  itemId: string | null;
  name: string;
  quantity: string;
  unit: string;
}

/** The list that goods are entered into. */
export interface GoodsList {
  /** As it stands now: several items may arrive before the screen is drawn again. */
  linesNow: () => readonly GoodsLine[];
  setQuantity: (uid: string, quantity: string) => void;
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
  const [box] = useState(() => createStore(() => emptyQuantityBox));
  const latest = useRef(list);
  useEffect(() => {
    latest.current = list;
  });

  const [entry] = useState(() => {
    const lineNow = () => lineOfBox(box.getState(), latest.current.linesNow());
    return {
      box,
      /** Answers whether the item is in the list. A refusal leaves everything as it was. */
      async add(item: ItemWithCostResponse, packId: string | null): Promise<boolean> {
        const before = latest.current.linesNow();
        const follow = () => {
          const isNew = (line: GoodsLine) => line.itemId === item.id && !before.includes(line);
          const line = latest.current.linesNow().findLast(isNew);
          if (line) box.setState(boxForLine(line));
        };
        const adding = latest.current.add(item, { packId, quantity: nextQuantity(box.getState(), before) });
        // Mostly it is there at once, and then the screen is drawn once for both.
        const isThere = latest.current.linesNow() !== before;
        if (isThere) follow();
        const isAdded = await adding;
        if (isAdded && !isThere) follow();
        return isAdded;
      },
      typeQuantity(typed: string) {
        const line = lineNow();
        const next = typedQuantity(box.getState(), line, typed);
        box.setState(next);
        if (line && next.lineQuantity !== line.quantity)
          latest.current.setQuantity(line.uid, next.lineQuantity);
      },
      /** For a scan that lands in the quantity box: it and its line get back what they had. */
      rememberQuantity() {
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
