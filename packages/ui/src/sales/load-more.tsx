/*
 * Offers a button that fetches the next page of a list, and disables it while a page is on its
 * way.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";

interface LoadMoreProps {
  /**
   * Only these three fields are used, so the result of an infinite query fits as it is.
   */
  list: { hasNextPage: boolean; isFetchingNextPage: boolean; fetchNextPage: () => unknown };
  guide?: string;
}

/** Below the rows of a list that goes on. */
export function LoadMore({ list, guide }: LoadMoreProps) {
  // On the last page nothing is drawn, not even the padding.
  if (!list.hasNextPage) return null;
  return (
    <div className="p-3 text-center">
      <Button
        type="button"
        variant="ghost"
        disabled={list.isFetchingNextPage}
        onClick={() => void list.fetchNextPage()}
        {...(guide && guideId(guide))}
      >
        {translate(list.isFetchingNextPage ? "common.loading" : "common.loadMore")}
      </Button>
    </div>
  );
}
