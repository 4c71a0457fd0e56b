import { useEffectiveBranchId } from "#ui/data/branch-view.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";

export const REPORT_PAGE_SIZE = 50;

/** Which rows of the whole report the page holds. */
export const pageRange = (page: number, rowsOnPage: number, total: number) => ({
  first: total === 0 ? 0 : page * REPORT_PAGE_SIZE + 1,
  last: Math.min(total, page * REPORT_PAGE_SIZE + rowsOnPage),
  pageCount: Math.max(1, Math.ceil(total / REPORT_PAGE_SIZE)),
});

const FIRST_PAGE: readonly (string | null)[] = [null];

/** Leafs through a report whose server knows only where the next page begins. Another branch begins at its first. */
export function useCursorPager(reportId: string) {
  const branch = useEffectiveBranchId();
  const [place, setPlace] = useLeftState(`${reportId}.pages`, { branch, visited: FIRST_PAGE });
  const visited = place.branch === branch ? place.visited : FIRST_PAGE;
  const setVisited = (pages: readonly (string | null)[]) => setPlace({ branch, visited: pages });
  const reset = () => setVisited(FIRST_PAGE);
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
