/** As a scanner types it into whatever has the focus: every key at once, and Enter. */
export const scan = (code: string) => typeAtOnce([...code, "Enter"]);

export function typeAtOnce(keys: readonly string[], timeStamp = performance.now()): void {
  for (const key of keys) {
    const stroke = new KeyboardEvent("keydown", { key, bubbles: true, cancelable: true });
    // However busy the machine is that runs the test.
    Object.defineProperty(stroke, "timeStamp", { value: timeStamp });
    const { activeElement } = document;
    if (activeElement?.dispatchEvent(stroke) && key.length === 1)
      document.execCommand("insertText", false, key);
  }
}
