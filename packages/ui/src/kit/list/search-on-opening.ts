import { type RefObject, useLayoutEffect } from "react";
import { isUnderDialog } from "#ui/kit/overlay/top-dialog.ts";

/**
 * A screen with a search opens ready to type, to scan and to leaf; one without begins at what chooses its contents. What lies
 * above it keeps the focus.
 */
export function useSearchOnOpening(place: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const find = (what: string) => place.current?.querySelector<HTMLElement>(what);
    const start = find("[data-page-search]") ?? find("[data-page-controls] button");
    if (!start || isUnderDialog(start)) return;
    start.focus({ preventScroll: true });
    // What was looked for last gives way to the next word.
    if (start instanceof HTMLInputElement) start.select();
  }, [place]);
}
