import { type FocusEvent, type RefObject, useEffect } from "react";
import type { ItemEntry } from "./use-item-entry.ts";

/** Asks the browser when it has laid out the page anyway: a scan must not wait for that. */
function bringIntoSight(row: Element): void {
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect();
    // The heads of the columns stay in their place and cover what lies under them.
    const head = row.closest("table")?.tHead?.rows[0]?.cells[0]?.getBoundingClientRect().bottom ?? 0;
    if (!entry) return;
    if (entry.intersectionRatio < 1 || entry.boundingClientRect.top < head - 1) {
      row.scrollIntoView({ block: "nearest" });
    }
  });
  observer.observe(row);
}

/** For the rows of the lines: the one that was added or raised last is in sight, and a quantity that was typed is settled. */
export function useLineRows(
  listRef: RefObject<HTMLElement | null>,
  { box, linesNow, leaveQuantity }: Pick<ItemEntry, "box" | "linesNow" | "leaveQuantity">,
) {
  useEffect(
    () =>
      box.subscribe(({ lineUid }) => {
        if (lineUid === null) return;
        // The line is drawn by then.
        requestAnimationFrame(() => {
          const position = linesNow().findIndex((line) => line.uid === lineUid);
          const row = listRef.current?.children[position];
          if (row) bringIntoSight(row);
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
