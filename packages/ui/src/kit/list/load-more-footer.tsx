import { type ReactNode, useLayoutEffect, useRef } from "react";
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button, type ButtonProps } from "#ui/kit/button/button.tsx";
import { ListFooter } from "#ui/kit/list/bars.tsx";
import { findKeyboardRows, focusKeyboardRow, KEYBOARD_ROW_SELECTOR } from "./keyboard-rows.ts";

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

/** Says why no more came; nothing once the list is whole. Then the focus goes on to the first of the rows that it brought. */
export function LoadMoreButton({ list, guide, children, ...button }: LoadMoreButtonProps) {
  const { hasNextPage, isFetchingNextPage } = list;
  const pressed = useRef<ReturnType<typeof findKeyboardRows>>(null);
  useLayoutEffect(() => {
    if (hasNextPage || !pressed.current) return;
    const { host, rows } = pressed.current;
    pressed.current = null;
    const next = host?.querySelectorAll<HTMLElement>(KEYBOARD_ROW_SELECTOR)[rows.length];
    if (next && document.activeElement === document.body) focusKeyboardRow(next);
  }, [hasNextPage]);
  if (!hasNextPage) return null;
  return (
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
        aria-busy={isFetchingNextPage}
        {...button}
        onClick={({ currentTarget }) => {
          if (isFetchingNextPage) return;
          pressed.current = findKeyboardRows(currentTarget);
          list.fetchNextPage();
        }}
        guide={guide}
      >
        {isFetchingNextPage ? translate("common.loading") : (children ?? translate("common.loadMore"))}
      </Button>
    </>
  );
}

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
