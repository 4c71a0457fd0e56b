import { useCallback } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { isHandedOver } from "../hand-over/hand-over.ts";
import { discardQuestion } from "./discard-question.ts";
import { openBills } from "./store.ts";

/**
 * Ends a sale that nobody wants. What comes next is a new one, and the saved document behind it stays as it was. What is on
 * its way into the shop's books has left the counter: clearing the screen would not take it back.
 */
export function useDiscard() {
  const toast = useToast();
  return useCallback(
    (id: string, end: () => void = () => openBills.clear(id)) => {
      if (isHandedOver(id)) {
        toast({ tone: "warning", message: translate("billing.discardConfirm.onItsWay") });
      } else if (isPerhapsIssued(id)) ask(id, end);
      else end();
    },
    [toast],
  );
}

/** A save of it had no answer: only the next one tells whether its goods are sold. */
const isPerhapsIssued = (id: string) => openBills.find(id)?.sent?.isIssuing ?? false;

const GUIDE = "billing.discard-confirm.confirm-btn";

function ask(id: string, discard: () => void, guide = GUIDE) {
  const { title, text, confirm } = discardQuestion(openBills.find(id));
  const run = async () => discard();
  void askDeed({ title, text, confirmLabel: confirm, run, moves: "nothing", guide });
}

/** Asks before it throws away what is on a bill. `discard`: that of `useDiscard`. */
export function askDiscard(id: string, discard: () => void, guide?: string) {
  // These speak for themselves.
  if (isHandedOver(id) || isPerhapsIssued(id)) discard();
  else ask(id, discard, guide);
}

/** The key belongs to what is open: a list, a menu, the choices of a select. */
function isPopupOpen(): boolean {
  if (document.activeElement?.matches('[role="combobox"][aria-expanded="true"]')) return true;
  return [...document.querySelectorAll('[role="listbox"], [role="menu"]')].some((popup) =>
    popup.checkVisibility(),
  );
}

/** Escape asks. */
export function useDiscardKey(id: string, hasWork: boolean, discard: () => void): void {
  useShortcut("close", () => {
    if (!hasWork || isPopupOpen()) return false;
    askDiscard(id, discard);
  });
}
