import { type RefObject, useLayoutEffect } from "react";

/** When a popup goes away with the focus in it, the focus returns to its anchor instead of being lost. */
export function useReturnFocus(
  popupRef: RefObject<Element | null>,
  anchorRef: RefObject<Element | null>,
): void {
  useLayoutEffect(
    () => () => {
      if (popupRef.current?.contains(document.activeElement)) focusOn(anchorRef);
    },
    [popupRef, anchorRef],
  );
}

export function focusOn(ref: RefObject<Element | null>): void {
  if (ref.current instanceof HTMLElement) ref.current.focus();
}
