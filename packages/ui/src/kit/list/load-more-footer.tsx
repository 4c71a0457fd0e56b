import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";

interface LoadMoreFooterProps {
  list: { hasNextPage: boolean; isFetchingNextPage: boolean; fetchNextPage: () => unknown };
  loadMoreGuide?: string;
  /** What the list holds. */
  children: ReactNode;
}

export const LoadMoreFooter = ({ list, loadMoreGuide, children }: LoadMoreFooterProps) => (
  <ListFooter>
    {children}
    {list.hasNextPage && (
      <Button
        type="button"
        variant="ghost"
        size="sm"
        className="ml-auto"
        // Switched off it would lose the focus, and the next press of Enter.
        aria-busy={list.isFetchingNextPage}
        onClick={() => void (list.isFetchingNextPage || list.fetchNextPage())}
        {...(loadMoreGuide && guideId(loadMoreGuide))}
      >
        {translate(list.isFetchingNextPage ? "common.loading" : "common.loadMore")}
      </Button>
    )}
  </ListFooter>
);
