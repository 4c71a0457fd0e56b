import { hear, keepFromOthers } from "#ui/kit/shortcuts/key-order.ts";
import { matchesShortcut } from "#ui/kit/shortcuts/match.ts";
import { topDialog } from "./top-dialog.ts";

/** So long the key that has closed a dialog is that dialog's: a hurried hand presses it once too often. */
const SETTLE_MS = 300;

const MODIFIERS: readonly string[] = ["Control", "Shift", "Alt", "Meta"];

/** The last key or press of the person. */
let lastPress: Event | undefined;
/** In which order the dialogs came that are open. */
const places = new WeakMap<Element, number>();
let opened = 0;
let closed: { key: string; place: number; until: number } | null = null;

/** What a dialog is closed with, unless it is left. */
function closingKey(press: Event | undefined): string | null {
  if (!(press instanceof KeyboardEvent)) return null;
  if (matchesShortcut(press, "completePrint")) return "completePrint";
  if (matchesShortcut(press, "save")) return "save";
  return press.key === "Enter" ? "Enter" : null;
}

/** For a dialog that opens. Call what it returns when it goes: nothing behind it takes the key that has closed it. */
export function followDialog(panel: Element): () => void {
  const openedBy = lastPress;
  opened += 1;
  const place = opened;
  places.set(panel, place);
  return () => {
    const key = closingKey(lastPress);
    if (!key || lastPress === openedBy) return;
    const now = performance.now();
    // A question and the dialog below it may go together.
    const lowest = closed && now < closed.until ? Math.min(closed.place, place) : place;
    closed = { key, place: lowest, until: now + SETTLE_MS };
  };
}

/** What was opened since hears every key at once. */
const isBehind = (top: Element | null, place: number) => !top || (places.get(top) ?? 0) < place;

hear("closedDialog", ["keydown", "pointerdown"], (event) => {
  if (event instanceof KeyboardEvent && MODIFIERS.includes(event.key)) return;
  lastPress = event;
  if (!closed) return;
  const isHeld = event instanceof KeyboardEvent && event.repeat;
  const isOnceMore = closingKey(event) === closed.key && (isHeld || event.timeStamp < closed.until);
  if (isOnceMore && isBehind(topDialog(), closed.place)) {
    // A hand that hammers on a slow dialog stops a moment after it has gone.
    closed.until = event.timeStamp + SETTLE_MS;
    keepFromOthers(event);
  }
  // Whoever has gone on means what he presses.
  else closed = null;
});
