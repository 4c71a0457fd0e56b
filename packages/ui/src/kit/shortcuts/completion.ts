import { useLayoutEffect } from "react";
import { useShortcut } from "./use-shortcut.ts";

let activeForms = 0;

/** While a document form has the completion keys, the record page around it leaves them alone. */
export function isCompletionFormActive(): boolean {
  return activeForms > 0;
}

/** A key still held when a document is done would complete the one that opens in its place. */
const onFirstPress = (action?: () => unknown) => (event: KeyboardEvent) =>
  event.repeat ? undefined : action?.();

/** Binds the keys that complete a document, and complete and print it. */
export function useCompleteShortcuts(
  complete: () => unknown,
  completePrint?: () => unknown,
  enabled = true,
): void {
  useShortcut("complete", onFirstPress(complete), { enabled });
  // Taken without a handler too: the browser's own print must not open.
  useShortcut("completePrint", onFirstPress(completePrint), { enabled });
  useLayoutEffect(() => {
    if (!enabled) return;
    activeForms += 1;
    return () => {
      activeForms -= 1;
    };
  }, [enabled]);
}
