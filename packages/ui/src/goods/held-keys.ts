import { isTextKey } from "#ui/kit/shortcuts/match.ts";
import { fastKeys, SCAN_KEY_GAP_MS } from "#ui/kit/shortcuts/scanner-keys.ts";

/** A hand may press two keys at once. */
const HAND_KEYS = 2;

let text = "";
let field: HTMLInputElement | null = null;
let timer: ReturnType<typeof setTimeout> | undefined;

/** What was held back stands in its field as if it had been typed. */
function release(): void {
  clearTimeout(timer);
  if (!field || text === "") return;
  const { selectionStart, selectionEnd, value } = field;
  field.setRangeText(text, selectionStart ?? value.length, selectionEnd ?? value.length, "end");
  text = "";
  field.dispatchEvent(new InputEvent("input", { bubbles: true }));
}

/**
 * Holds back the keys of a scanner, which come into a search one after the other, until they can go in together: the
 * page works as long for one text as for one key, and a slow computer could not keep up with them. Answers whether this
 * key is held.
 */
export function holdKey(event: KeyboardEvent, search: Element | null | undefined): boolean {
  const isFast = fastKeys(event) > HAND_KEYS;
  if (!isTextKey(event) || !isFast || event.target !== search || !(search instanceof HTMLInputElement)) {
    release();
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
