import { type FocusEvent, type RefObject, useEffect } from "react";
import type { ItemEntry } from "./use-item-entry.ts";

/** For the rows of the lines: the one that was added or raised last is in sight, and a quantity that was typed is settled. */
export function useLineRows(
  listRef: RefObject<HTMLElement | null>,
  { box, linesNow, leaveQuantity }: Pick<ItemEntry, "box" | "linesNow" | "leaveQuantity">,
) {
  useEffect(
    () =>
      box.subscribe(({ lineUid }) => {
        if (lineUid === null) return;
        // The line is there by then, and not painted yet: a long bill is painted once for both.
        requestAnimationFrame(() => {
          const position = linesNow().findIndex((line) => line.uid === lineUid);
          listRef.current?.children[position]?.scrollIntoView({ block: "nearest" });
        });
      }),
    [listRef, box, linesNow],
  );
  return (event: FocusEvent<HTMLElement>) => {
    if (!event.target.matches('[data-guide-id$=".qty-input"]')) return;
    const position = [...event.currentTarget.children].findIndex((row) => row.contains(event.target));
    leaveQuantity(linesNow()[position]?.uid ?? null);
  };
}
