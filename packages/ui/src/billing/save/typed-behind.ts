import { useEffect, useLayoutEffect } from "react";
import { flushSync } from "react-dom";
import { useStore } from "zustand";
import { isFilling, type Lookups, turnNow } from "#ui/goods/lookups.ts";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { type PutBack, rememberField } from "#ui/kit/shortcuts/scanner-keys.ts";
import { pressAgain } from "#ui/kit/shortcuts/typed-ahead.ts";
import { PANE_KEY } from "../controls/use-pane-key.ts";
import { awaitRoom, isAwaited, isBeingSaved, leaveUnread, useSaving } from "./in-flight.ts";

interface Held {
  event: KeyboardEvent;
  /** The customer whose goods come between the same two save keys. */
  turn: number;
  field: Element | null;
}

const BUYER_FIELDS = '[data-guide-id$=".customer-phone"], [data-guide-id$=".customer-name"]';

let held: Held[] = [];
/** Nothing else has been done since the last of them: the next key goes where that one went. */
let isTyping = false;
/** What is typed again is due now, though the customer after him has keys that wait. */
let isTypingAgain = false;

const goElsewhere = () => {
  isTyping = false;
};

/** For a scan: its keys were nobody's name. */
export function rememberHeld(): PutBack {
  const before = held;
  return () => {
    held = held.filter((key) => before.includes(key));
    goElsewhere();
  };
}

function focusOn(field: Element | null): void {
  // Another view of the screen has a field of its own for the same thing.
  const guide = field?.getAttribute("data-guide-id");
  const now = field?.isConnected ? field : document.querySelector(`[data-guide-id="${guide}"]`);
  if (now instanceof HTMLElement) now.focus();
}

/** Types them where the cursor was by then. Whoever has gone on to something else stays there. */
function typeAgain(keys: readonly Held[]): void {
  const { activeElement } = document;
  const putBack = rememberField();
  let last: Held | undefined;
  for (const key of keys) {
    if (key.field !== last?.field) focusOn(key.field);
    isTypingAgain = true;
    try {
      // The next key may be for the field that this one opens.
      flushSync(() => pressAgain(key.event));
    } finally {
      isTypingAgain = false;
    }
    last = key;
  }
  const later = held.at(-1);
  if (!isTyping) {
    focusOn(activeElement);
    // Some fields select what they hold, and the next key would write over it.
    if (keys.every(({ field }) => field !== activeElement)) putBack();
  } else if (later) focusOn(later.field);
}

/**
 * Behind a save key everything is the next customer's. Goods wait by themselves; what a hand types into the fields of the
 * buyer or of the payment waits here, until the bill before has left the screen.
 */
export function useTypedBehind(billId: string, lookups: Lookups): void {
  const isSaving = useSaving(billId);
  const past = useStore(lookups, (state) => state.past);

  useLayoutEffect(() => {
    function hold(event: KeyboardEvent) {
      if (isTypingAgain) return;
      const state = lookups.getState();
      const [turn, last] = [turnNow(state), held.at(-1)];
      const isBehind = isBeingSaved(billId) || turn > state.past || last !== undefined;
      const isCommand = event.ctrlKey || event.metaKey || event.altKey || event.key === "Escape";
      // A late answer for the buyer before may have moved the cursor.
      const field = isTyping && last ? last.field : document.activeElement;
      const isMeant = (isTyping && last) || event.key === PANE_KEY || field?.matches(BUYER_FIELDS);
      const isFree = !isCommand && !topDialog();
      const isNewBuyer = isFree && event.key.length === 1 && Boolean(field?.matches(BUYER_FIELDS));
      isTyping = (isBehind && isFree && Boolean(isMeant)) || (isNewBuyer && leaveUnread(billId));
      if (!isTyping) {
        // A screen that leaves when all is saved would take half a word along. Enter, or Shift alone, begins none.
        const isSought = !isCommand && event.key.length === 1 && field?.matches("[data-page-search]");
        if (isSought && isBeingSaved(billId) && !isAwaited(billId)) awaitRoom(billId);
        return;
      }
      event.preventDefault();
      event.stopPropagation();
      if (event.repeat) return;
      if (!last && isBeingSaved(billId)) awaitRoom(billId);
      held = [...held, { event, turn, field }];
    }
    // The scanner listens at the window, and hears every key before.
    document.addEventListener("keydown", hold, true);
    document.addEventListener("pointerdown", goElsewhere, true);
    return () => {
      document.removeEventListener("keydown", hold, true);
      document.removeEventListener("pointerdown", goElsewhere, true);
    };
  }, [billId, lookups]);

  // Behind the effects of the next bill's own panels, which hear F6 only then.
  useEffect(() => {
    // Goods of the next customer are still sought.
    if (isSaving && (held.length > 0 || isFilling(lookups.getState()))) return void awaitRoom(billId);
    if (isSaving || held.length === 0) return;
    const due = held.filter(({ turn }) => turn <= past);
    held = held.filter(({ turn }) => turn > past);
    if (due.length > 0) queueMicrotask(() => typeAgain(due));
  }, [billId, lookups, isSaving, past]);

  useLayoutEffect(
    () => () => {
      held = [];
    },
    [],
  );
}
