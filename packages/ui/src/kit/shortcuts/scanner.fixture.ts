/** As a scanner types it into whatever has the focus: every key at once, and Enter. */
export const scan = (code: string) => typeAtOnce([...code, "Enter"]);

export function typeAtOnce(keys: readonly string[], timeStamp = performance.now()): void {
  for (const key of keys) {
    const stroke = new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true });
    // However busy the machine is that runs the test.
    Object.defineProperty(stroke, "timeStamp", { value: timeStamp });
    const { activeElement } = document;
    const isText = key.length === 1 && activeElement?.matches("input, textarea");
    if (activeElement?.dispatchEvent(stroke) && isText) document.execCommand("insertText", false, key);
  }
}
