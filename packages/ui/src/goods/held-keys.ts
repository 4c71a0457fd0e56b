import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { fastKeys, SCAN_KEY_GAP_MS } from "#ui/kit/shortcuts/scanner-keys.ts";

/** A hand may press two keys at once. */
const HAND_KEYS = 2;
/** What a key is called that goes to an input method, also where it still names its letter. */
const INPUT_METHOD_KEY = 229;

let text = "";
let field: HTMLInputElement | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;

/** What was held back stands in its field as if it had been typed. */
export function release(): void {
  clearTimeout(timer);
  if (!field || text === "") return;
  const held = text;
  text = "";
  // As if typed: Ctrl+Z takes it back. Into a field that is being left, the browser types nothing.
  if (document.activeElement === field) document.execCommand("insertText", false, held);
  else {
    const { selectionStart, selectionEnd, value } = field;
    field.setRangeText(held, selectionStart ?? value.length, selectionEnd ?? value.length, "end");
    field.dispatchEvent(new InputEvent("input", { bubbles: true }));
  }
}

/** The text of the field that a scan landed in. What is still held back of the code goes nowhere: nobody waits for it there. */
export function takeText(place: HTMLInputElement): string {
  const { selectionStart, selectionEnd, value } = place;
  const held = place === field ? text : "";
  clearTimeout(timer);
  text = "";
  if (held === "") return value;
  return value.slice(0, selectionStart ?? value.length) + held + value.slice(selectionEnd ?? value.length);
}

/**
 * Holds back what is typed into a search for a moment that no hand notices. What a scanner types is a code, which is never
 * shown there: a slow computer could not keep up with drawing its keys. Answers whether this key is held. At an Enter the
 * caller knows whether it ends a scan: else it has to `release` them.
 */
export function holdKey(event: KeyboardEvent, search: Element | null | undefined): boolean {
  const isFast = fastKeys(event) > HAND_KEYS;
  const isTyped = isTextKey(event) && event.keyCode !== INPUT_METHOD_KEY;
  const isHeld = isTyped && !event.repeat && event.target === search;
  if (!isHeld || !(search instanceof HTMLInputElement)) {
    if (event.key !== "Enter") release();
    return false;
  }
  clearTimeout(timer);
  timer = setTimeout(release, SCAN_KEY_GAP_MS);
  field = search;
  // Who leaves the search closes its list: what comes into it later would open that again.
  field.addEventListener("blur", release, { once: true });
  // A press on what was found leaves the cursor in the search, and empties it.
  window.addEventListener("pointerdown", release, { capture: true, once: true });
  text += event.key;
  event.preventDefault();
  // A hand's key is also heard by all who wait for somebody to go on.
  if (isFast) event.stopImmediatePropagation();
  return true;
}
