import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { discardQuestion } from "./discard-question.ts";
import type { BillContent } from "./open-bill.ts";

/** Asks before it throws away what is on a bill. `saved`: the document that it was opened from. */
export function askDiscard(saved: BillContent["saved"] | undefined, discard: () => void, guide: string) {
  const { title, text, confirm } = discardQuestion(saved);
  const run = async () => discard();
  return askDeed({ title, text, confirmLabel: confirm, run, moves: "nothing", guide });
}

/** The key belongs to what is open: a list, a menu, the choices of a select. */
function isPopupOpen(): boolean {
  if (document.activeElement?.matches('[role="combobox"][aria-expanded="true"]')) return true;
  return [...document.querySelectorAll('[role="listbox"], [role="menu"]')].some((popup) =>
    popup.checkVisibility(),
  );
}

/** Escape asks. */
export function useDiscardKey(
  hasWork: boolean,
  saved: BillContent["saved"] | undefined,
  discard: () => void,
): void {
  useShortcut("close", () => {
    if (!hasWork || isPopupOpen()) return false;
    void askDiscard(saved, discard, "billing.discard-confirm.confirm-btn");
  });
}
