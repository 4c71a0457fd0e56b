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

/** Leafs through a report whose server knows only where the next page begins. Another question begins at its first. */
export function useCursorPager(reportId: string, question: object) {
  const asked = JSON.stringify([useEffectiveBranchId(), question]);
  const [place, setPlace] = useLeftState(`${reportId}.pages`, { asked, visited: FIRST_PAGE });
  const visited = place.asked === asked ? place.visited : FIRST_PAGE;
  const setVisited = (pages: readonly (string | null)[]) => setPlace({ asked, visited: pages });
  return {
    page: visited.length - 1,
    cursor: visited.at(-1) ?? null,
    next: (cursor: string) => setVisited([...visited, cursor]),
    prev: () => setVisited(visited.length > 1 ? visited.slice(0, -1) : visited),
    reset: () => setVisited(FIRST_PAGE),
  };
}
