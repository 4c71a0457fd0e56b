import type { ReactNode } from "react";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button, type ButtonProps } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";

export interface PagedList {
  hasNextPage: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  error: unknown;
  fetchNextPage: () => unknown;
}

interface LoadMoreButtonProps extends ButtonProps {
  list: PagedList;
  guide?: string | undefined;
}

/** Says why no more came; nothing once the list is whole. */
export const LoadMoreButton = ({ list, guide, children, ...button }: LoadMoreButtonProps) =>
  list.hasNextPage && (
    <>
      {list.isFetchNextPageError && (
        <span role="alert" className="text-danger-ink">
          {errorText(list.error)}
        </span>
      )}
      <Button
        variant="ghost"
        size="sm"
        // Switched off it would lose the focus, and the next press of Enter.
        aria-busy={list.isFetchingNextPage}
        {...button}
        onClick={() => void (list.isFetchingNextPage || list.fetchNextPage())}
        guide={guide}
      >
        {list.isFetchingNextPage ? translate("common.loading") : (children ?? translate("common.loadMore"))}
      </Button>
    </>
  );

interface LoadMoreFooterProps {
  list: PagedList;
  loadMoreGuide?: string;
  /** What the list holds. */
  children: ReactNode;
}

/** "Showing 50 of 120 customers", or how many there are while nobody knows of how many. */
export const shownText = (shown: number | string, total?: number | string, noun = "") =>
  `${total === undefined ? translate("common.showing", { shown }) : translate("common.showingOf", { shown, total })} ${noun}`;

export const LoadMoreFooter = ({ list, loadMoreGuide, children }: LoadMoreFooterProps) => (
  <ListFooter>
    {children}
    <span className="flex-1" />
    <LoadMoreButton list={list} guide={loadMoreGuide} />
  </ListFooter>
);
