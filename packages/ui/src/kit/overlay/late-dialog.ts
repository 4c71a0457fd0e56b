import { useLayoutEffect, useState } from "react";
import { isPersonActing } from "#ui/kit/shortcuts/acting.ts";
import { holdUnseenKeys } from "./unseen-keys.ts";

/** Whether a hand is in another field than the page's search, or has begun the next word there. */
function isTypingOn(): boolean {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement) || isPersonActing()) return false;
  const isNextWord = field.value !== "" && field.selectionStart === field.selectionEnd;
  return isNextWord || !field.matches("[data-page-search]");
}

/** For a dialog that opens when an answer comes: whoever is typing by then does not mean it, and has not seen it. */
export function useLateDialog(): void {
  // Read while drawing: the dialog takes the focus.
  const [isUnderHand] = useState(isTypingOn);
  useLayoutEffect(() => {
    if (isUnderHand) return holdUnseenKeys();
  }, [isUnderHand]);
}
