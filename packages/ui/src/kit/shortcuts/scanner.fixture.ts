import { SCAN_FIRST_PAUSE_MS, SCAN_KEY_GAP_MS } from "./scanner-keys.ts";

/** As a scanner types it into whatever has the focus: every key at once, and Enter. */
export const scan = (code: string) => typeAtOnce([...code, "Enter"]);

/** Answers whether something has taken the last key. */
export function typeAtOnce(keys: readonly string[], timeStamp = performance.now()): boolean {
  let isTaken = false;
  for (const key of keys) {
    const stroke = new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true });
    // However busy the machine is that runs the test.
    Object.defineProperty(stroke, "timeStamp", { value: timeStamp });
    const { activeElement } = document;
    const isText = key.length === 1 && activeElement?.matches("input, textarea");
    isTaken = activeElement?.dispatchEvent(stroke) === false;
    if (!isTaken && isText) document.execCommand("insertText", false, key);
  }
  return isTaken;
}

/** So long a hand rests between two keys at the least, and before somebody scans. */
export const rest = () =>
  new Promise((resolve) => setTimeout(resolve, SCAN_FIRST_PAUSE_MS + SCAN_KEY_GAP_MS));
