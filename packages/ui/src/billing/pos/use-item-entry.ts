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
import { lastLineOfItem } from "../cart/line.ts";
import type { SetLines } from "../cart/use-line-discount-unit.ts";
import { useAddItems } from "../controls/use-add-items.ts";
import { useAfterSave } from "../save/in-flight.ts";
import { billTabsStore } from "../tabs/store.ts";

/** How items come onto the open bill, with the quantity box that goes with them. */
export function useItemEntry({ id, setLines }: { id: string; setLines: SetLines }) {
  const linesNow = useCallback(
    () => billTabsStore.getState().tabs.find((tab) => tab.id === id)?.lines ?? [],
    [id],
  );
  const { add: addToCart, pendingBatch, resolvePending } = useAddItems({ linesNow, setLines });

  // A store of its own: what changes with every key of the scanner must not draw the whole screen.
  const [box] = useState(() => createStore(() => emptyQuantityBox));
  /** The line that was added last stays marked while the next item is typed. */
  const [mark] = useState(() => createStore(() => ({ uid: "" })));
  const follow = useCallback(
    (itemId: string) => {
      const line = lastLineOfItem(linesNow(), itemId);
      if (!line) return;
      box.setState(boxForLine(line));
      mark.setState({ uid: line.uid });
    },
    [linesNow, box, mark],
  );

  /** Answers whether the item is on the bill. A refusal leaves everything as it was. */
  const addNow = useCallback(
    async (item: ItemWithCostResponse): Promise<boolean> => {
      const before = linesNow();
      const adding = addToCart(item, nextQuantity(box.getState(), before));
      // Mostly it is there at once, and then the screen is drawn once for both.
      if (linesNow() !== before) follow(item.id);
      const isAdded = await adding;
      if (isAdded) follow(item.id);
      return isAdded;
    },
    [linesNow, box, addToCart, follow],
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
    resolvePending(batchId);
    if (pendingBatch) follow(pendingBatch.item.id);
  };

  return {
    add,
    addByCode,
    box,
    mark,
    lookups,
    typeQuantity,
    rememberQuantity,
    startNext,
    pendingBatch,
    pickBatch,
  };
}

export type ItemEntry = ReturnType<typeof useItemEntry>;
