import type { ReactNode } from "react";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";

export interface PagedList {
  hasNextPage: boolean;
  isFetchingNextPage: boolean;
  fetchNextPage: () => unknown;
  isFetchNextPageError?: boolean;
  error?: unknown;
}

interface LoadMoreButtonProps {
  list: PagedList;
  guide?: string | undefined;
  label?: string;
}

/** Nothing once the list is whole. */
export const LoadMoreButton = ({ list, guide, label = translate("common.loadMore") }: LoadMoreButtonProps) =>
  list.hasNextPage && (
    <>
      <Button
        type="button"
        variant="ghost"
        size="sm"
        // Switched off it would lose the focus, and the next press of Enter.
        aria-busy={list.isFetchingNextPage}
        onClick={() => void (list.isFetchingNextPage || list.fetchNextPage())}
        {...guideId(guide)}
      >
        {list.isFetchingNextPage ? translate("common.loading") : label}
      </Button>
      {list.isFetchNextPageError && (
        <span role="alert" className="px-2 text-danger-ink">
          {errorText(list.error)}
        </span>
      )}
    </>
  );

interface LoadMoreFooterProps {
  list: PagedList;
  loadMoreGuide?: string;
  /** What the list holds. */
  children: ReactNode;
}

export const LoadMoreFooter = ({ list, loadMoreGuide, children }: LoadMoreFooterProps) => (
  <ListFooter>
    {children}
    <span className="flex-1" />
    <LoadMoreButton list={list} guide={loadMoreGuide} />
  </ListFooter>
);
