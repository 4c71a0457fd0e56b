import type { RefObject } from "react";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import { useDialogKeys } from "./dialog-focus.ts";

const FIELDS_WAIT = "[inert]";

/** The keys of a dialog; with `holdsTyped`, Escape asks before it drops what was typed there, unless that is being saved. */
export function useTypedEscape(
  panelRef: RefObject<HTMLElement | null>,
  onClose: () => void,
  holdsTyped: boolean,
): void {
  const askToLeave = useAskToLeave();
  useDialogKeys(panelRef, async () => {
    const panel = panelRef.current;
    const isTyped = () => holdsTyped && panel?.matches("[data-typed]") && !panel.querySelector(FIELDS_WAIT);
    // A save that was pressed just before is drawn in the next moment, or has closed the dialog.
    if (isTyped()) await new Promise((drawn) => setTimeout(drawn));
    if (panel?.isConnected && (!isTyped() || (await askToLeave()))) onClose();
  });
}
