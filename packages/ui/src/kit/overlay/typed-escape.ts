import type { RefObject } from "react";
import { useAskToLeave } from "#ui/kit/record/departure.ts";
import { useDialogKeys } from "./dialog-focus.ts";

/** Whether what was typed is being saved. A field that is out of use waits alone. */
function doFieldsWait(panel: HTMLElement): boolean {
  const fields = [...panel.querySelectorAll("input, textarea, select")];
  return fields.length > 0 && fields.every((field) => field.closest("[inert]"));
}

/** The keys of a dialog; with `holdsTyped`, Escape asks before it drops what was typed there, unless that is being saved. */
export function useTypedEscape(
  panelRef: RefObject<HTMLElement | null>,
  onClose: () => void,
  holdsTyped: boolean,
): void {
  const askToLeave = useAskToLeave();
  useDialogKeys(panelRef, async () => {
    const panel = panelRef.current;
    const isTyped = () => holdsTyped && panel?.matches("[data-typed]") && !doFieldsWait(panel);
    // A save that was pressed just before is drawn in the next moment, or has closed the dialog.
    if (isTyped()) await new Promise((drawn) => setTimeout(drawn));
    if (panel?.isConnected && (!isTyped() || (await askToLeave()))) onClose();
  });
}
