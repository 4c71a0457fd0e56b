import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { fastKeys, SCAN_KEY_GAP_MS } from "#ui/kit/shortcuts/scanner-keys.ts";

/** A hand may press two keys at once. */
const HAND_KEYS = 2;

let text = "";
let field: HTMLInputElement | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;

/** What was held back stands in its field as if it had been typed. */
export function release(): void {
  clearTimeout(timer);
  if (!field || text === "") return;
  const { selectionStart, selectionEnd, value } = field;
  field.setRangeText(text, selectionStart ?? value.length, selectionEnd ?? value.length, "end");
  text = "";
  field.dispatchEvent(new InputEvent("input", { bubbles: true }));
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
 * Holds back the keys of a scanner, which come into a search one after the other, until they can go in together: the
 * page works as long for one text as for one key, and a slow computer could not keep up with them. Answers whether this
 * key is held. At an Enter the caller knows whether it ends a scan: else it has to `release` them.
 */
export function holdKey(event: KeyboardEvent, search: Element | null | undefined): boolean {
  const isFast = fastKeys(event) > HAND_KEYS;
  if (!isTextKey(event) || !isFast || event.target !== search || !(search instanceof HTMLInputElement)) {
    if (event.key !== "Enter") release();
    return false;
  }
  clearTimeout(timer);
  timer = setTimeout(release, SCAN_KEY_GAP_MS);
  field = search;
  // Who leaves the search closes its list: what comes into it later would open that again.
  field.addEventListener("blur", release, { once: true });
  text += event.key;
  event.preventDefault();
  event.stopImmediatePropagation();
  return true;
}
