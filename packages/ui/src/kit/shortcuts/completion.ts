import { useLayoutEffect } from "react";
import { useShortcut } from "./use-shortcut.ts";

let activeForms = 0;

/** While a document form has the completion keys, the record page around it leaves them alone. */
export function isCompletionFormActive(): boolean {
  return activeForms > 0;
}

/** Binds the keys that complete a document, and complete and print it. */
export function useCompleteShortcuts(
  complete: () => unknown,
  completePrint?: () => unknown,
  enabled = true,
): void {
  useShortcut("complete", complete, { enabled });
  // Taken without a handler too: the browser's own print must not open.
  useShortcut("completePrint", () => completePrint?.(), { enabled });
  useLayoutEffect(() => {
    if (!enabled) return;
    activeForms += 1;
    return () => {
      activeForms -= 1;
    };
  }, [enabled]);
}
