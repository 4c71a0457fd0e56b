import { useState } from "react";

export const REPORT_PAGE_SIZE = 50;

/** Which rows of the whole report the page holds. */
export const pageRange = (page: number, rowsOnPage: number, total: number) => ({
  first: total === 0 ? 0 : page * REPORT_PAGE_SIZE + 1,
  last: Math.min(total, page * REPORT_PAGE_SIZE + rowsOnPage),
  pageCount: Math.max(1, Math.ceil(total / REPORT_PAGE_SIZE)),
});

/** Leafs through a report whose server knows only where the next page begins. */
export function useCursorPager() {
  const [visited, setVisited] = useState<readonly (string | null)[]>([null]);
  const reset = () => setVisited([null]);
  return {
    page: visited.length - 1,
    cursor: visited.at(-1) ?? null,
    next: (cursor: string) => setVisited([...visited, cursor]),
    prev: () => setVisited(visited.length > 1 ? visited.slice(0, -1) : visited),
    reset,
    /** For whatever changes the question: its answer begins with the first page. */
    anew:
      <Value>(change: (value: Value) => void) =>
      (value: Value) => {
        change(value);
        reset();
      },
  };
}
