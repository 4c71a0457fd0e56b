import { type RefObject, useLayoutEffect, useRef } from "react";

/**
 * Leads the focus to a dialog's main button as soon as it can be pressed, so that Enter goes on; unless the person
 * has gone elsewhere meanwhile.
 */
export function useFocusWhenReady(ready: boolean): RefObject<HTMLButtonElement | null> {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const placedByDialog = useRef<Element | null>(null);
  useLayoutEffect(() => {
    placedByDialog.current = document.activeElement;
  }, []);
  useLayoutEffect(() => {
    const { activeElement, body } = document;
    const untouched = activeElement === placedByDialog.current || activeElement === body;
    if (ready && untouched) buttonRef.current?.focus();
  }, [ready]);
  return buttonRef;
}
