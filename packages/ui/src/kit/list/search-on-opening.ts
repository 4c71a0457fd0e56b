import { type RefObject, useLayoutEffect } from "react";
import { isUnderDialog } from "#ui/kit/overlay/top-dialog.ts";

/** A screen with a search opens ready to type, to scan and to leaf. What lies above it keeps the focus. */
export function useSearchOnOpening(place: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const search = place.current?.querySelector<HTMLInputElement>("[data-page-search]");
    if (!search || isUnderDialog(search)) return;
    search.focus({ preventScroll: true });
    // What was looked for last gives way to the next word.
    search.select();
  }, [place]);
}
