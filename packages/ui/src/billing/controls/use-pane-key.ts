import { type RefObject, useEffect } from "react";
import { isBlockedByModal } from "#ui/kit/shortcuts/use-shortcut.ts";
import { focusItemSearch } from "./cart-keys.ts";

/** The key with which desktops lead from one part of a window to the next. */
export const PANE_KEY = "F6";

/** Leads from the goods to the payment and back. Tab would take dozens of steps. */
export function usePaneKey(paymentRef: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const handleKey = (event: KeyboardEvent) => {
      if (event.key !== PANE_KEY || event.defaultPrevented || isBlockedByModal(null)) return;
      event.preventDefault();
      const pane = paymentRef.current;
      // The button that saves may stand outside.
      const save = document.querySelector<HTMLElement>("[data-enter-submit]:not(:disabled)");
      const isInPane = pane?.contains(document.activeElement) || document.activeElement === save;
      if (isInPane) return focusItemSearch();
      const target =
        pane?.querySelector<HTMLElement>("input:not(:disabled)") ??
        // Without an amount to type, the first button would take away the only way to pay.
        save ??
        pane?.querySelector<HTMLElement>("button:not(:disabled)");
      target?.focus();
      if (target instanceof HTMLInputElement) target.select();
    };
    window.addEventListener("keydown", handleKey);
    return () => window.removeEventListener("keydown", handleKey);
  }, [paymentRef]);
}
