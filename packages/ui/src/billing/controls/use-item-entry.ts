import { useCallback, useState } from "react";
import { createStore } from "zustand/vanilla";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import {
  boxForLine,
  emptyQuantityBox,
  lineOfBox,
  nextQuantity,
  typedQuantity,
} from "#ui/goods/quantity-box.ts";
import { useAddByCode } from "#ui/goods/use-add-by-code.ts";
import type { CartLine } from "../cart/line.ts";
import { useAfterSave } from "../save/in-flight.ts";
import { type Cart, useAddItems } from "./use-add-items.ts";

/** How items come onto the open bill, with the quantity box that goes with them. */
export function useItemEntry(cart: Cart) {
  const { linesNow, tierNow, setLines } = cart;
  const { add: addToCart, allowsStock, settleQuantity, pendingBatch, resolvePending } = useAddItems(cart);

  // A store of its own: what changes with every key of the scanner must not draw the whole screen.
  const [box] = useState(() => createStore(() => emptyQuantityBox));
  /** The line that was added last stays marked while the next item is typed. */
  const [mark] = useState(() => createStore(() => ({ uid: "" })));
  /** To the line that has come or grown since. */
  const followFrom = useCallback(
    (before: readonly CartLine[], itemId: string) => {
      const known = new Set(before);
      const line = linesNow().findLast((now) => now.itemId === itemId && !known.has(now));
      if (!line) return;
      box.setState(boxForLine(line));
      mark.setState({ uid: line.uid }, true);
    },
    [linesNow, box, mark],
  );

  /** Answers whether the item is on the bill. A refusal leaves everything as it was. */
  const addNow = useCallback(
    async (item: ItemWithCostResponse, packId: string | null = null): Promise<boolean> => {
      const before = linesNow();
      const adding = addToCart(item, nextQuantity(box.getState(), before), packId);
      // Mostly it is there at once, and then the screen is drawn once for both.
      const isThere = linesNow() !== before;
      if (isThere) followFrom(before, item.id);
      const isAdded = await adding;
      if (isAdded && !isThere) followFrom(before, item.id);
      return isAdded;
    },
    [linesNow, box, addToCart, followFrom],
  );
  const add = useAfterSave(addNow);
  const { addByCode, lookups } = useAddByCode(add);

  const setQuantity = useCallback(
    (uid: string, quantity: string) =>
      setLines((lines) => lines.map((line) => (line.uid === uid ? { ...line, quantity } : line))),
    [setLines],
  );

  const typeQuantity = useCallback(
    (typed: string) => {
      const line = lineOfBox(box.getState(), linesNow());
      const next = typedQuantity(box.getState(), line, typed);
      box.setState(next);
      if (line && next.lineQuantity !== line.quantity) setQuantity(line.uid, next.lineQuantity);
    },
    [linesNow, box, setQuantity],
  );

  /** The quantity of this line was typed, and is left. */
  const leaveQuantity = useCallback(
    (uid: string | null) => {
      const line = linesNow().find((known) => known.uid === uid);
      if (line) void settleQuantity(line, tierNow());
    },
    [linesNow, tierNow, settleQuantity],
  );

  /** For a scan that lands in the quantity box: it and its line get back what they had. */
  const rememberQuantity = useCallback(() => {
    const before = box.getState();
    const line = lineOfBox(before, linesNow());
    return () => {
      box.setState(before);
      if (line) setQuantity(line.uid, line.quantity);
    };
  }, [linesNow, box, setQuantity]);

  /** A new search begins: the quantity is the next item's again. */
  const startNext = useCallback(() => {
    if (box.getState().lineUid !== null) box.setState(emptyQuantityBox);
  }, [box]);

  const pickBatch = (batchId: string | null) => {
    const before = linesNow();
    resolvePending(batchId);
    if (pendingBatch) followFrom(before, pendingBatch.item.id);
  };

  return {
    linesNow,
    add,
    addByCode,
    allowsStock,
    box,
    mark,
    lookups,
    typeQuantity,
    leaveQuantity,
    rememberQuantity,
    startNext,
    pendingBatch,
    pickBatch,
  };
}

export type ItemEntry = ReturnType<typeof useItemEntry>;
