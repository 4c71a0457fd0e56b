import { type FocusEvent, type RefObject, useEffect } from "react";
import type { ItemEntry } from "../entry/use-item-entry.ts";

/** How far beyond what is in sight rows are drawn, in heights of the list: keys and wheel find them there. */
const REACH = 0.15;

const scrollerOf = (list: HTMLElement) => list.closest(".table-scroll") ?? list;

/** Of a long bill only the rows in sight and near it are drawn: on a slow computer the next scan would wait for them. */
function drawNearRows(list: HTMLElement): void {
  const { top, bottom, height } = scrollerOf(list).getBoundingClientRect();
  const rows = [...list.children] as HTMLElement[];
  /** The place of the first row that ends below this height: halving, few of them have to be measured. */
  const placeAt = (y: number) => {
    let [from, to] = [0, rows.length];
    while (from < to) {
      const middle = (from + to) >> 1;
      if ((rows[middle]?.getBoundingClientRect().bottom ?? y) < y) from = middle + 1;
      else to = middle;
    }
    return from;
  };
  const near = new Set(rows.slice(placeAt(top - height * REACH), placeAt(bottom + height * REACH) + 1));
  // Hundreds are far and stay it: those need no look.
  const drawn = list.querySelectorAll<HTMLElement>(':scope > :not([data-far="true"])');
  for (const row of drawn) if (!near.has(row)) row.dataset.far = "true";
  for (const row of near) if (row.dataset.far !== "false") row.dataset.far = "false";
}

/** For the rows of the lines: the one that was added or raised last is in sight, and a quantity that was typed is settled. */
export function useLineRows(
  listRef: RefObject<HTMLElement | null>,
  { box, linesNow, leaveQuantity }: Pick<ItemEntry, "box" | "linesNow" | "leaveQuantity">,
) {
  useEffect(() => {
    const list = listRef.current;
    if (!list) return;
    const draw = () => drawNearRows(list);
    const scroller = scrollerOf(list);
    scroller.addEventListener("scroll", draw, { passive: true });
    // Rows also come into sight when others go or shrink, or when the window grows.
    const sizes = new ResizeObserver(draw);
    sizes.observe(scroller);
    sizes.observe(list);
    // A list that scrolls itself stays as large as it is.
    const removals = new MutationObserver((changes) => {
      if (changes.some(({ removedNodes }) => removedNodes.length > 0)) draw();
    });
    removals.observe(list, { childList: true });
    const stop = box.subscribe(({ line: held }) => {
      if (!held) return;
      const show = () => {
        const position = linesNow().findIndex((line) => line.uid === held.uid);
        list.children[position]?.scrollIntoView({ block: "nearest" });
        draw();
      };
      // A row that is there comes into sight before it is drawn anew: a long bill is laid out once for both. A new one is
      // there before the next picture.
      show();
      requestAnimationFrame(show);
    });
    return () => {
      scroller.removeEventListener("scroll", draw);
      sizes.disconnect();
      removals.disconnect();
      stop();
    };
  }, [listRef, box, linesNow]);
  return (event: FocusEvent<HTMLElement>) => {
    if (!event.target.matches('[data-sale-field="quantity"]')) return;
    const position = [...event.currentTarget.children].findIndex((row) => row.contains(event.target));
    leaveQuantity(linesNow()[position]?.uid ?? null);
  };
}
