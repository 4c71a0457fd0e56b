/** A scanner types faster than any hand: a longer pause begins a new code. */
export const SCAN_KEY_GAP_MS = 35;
export const SCAN_MIN_LENGTH = 6;

let lastKey: KeyboardEvent | undefined;
let keysInRow = 0;

/** A code is text alone; some scanners hold Shift for its capitals. */
const isOfCode = ({ key, ctrlKey, metaKey }: KeyboardEvent) =>
  key === "Shift" || (key.length === 1 && !ctrlKey && !metaKey);

/**
 * How many keys have come at a scanner's speed, this one included. For controls that keys would change: they ask
 * with every key that reaches them.
 */
export function fastKeys(event: KeyboardEvent): number {
  if (event === lastKey) return keysInRow;
  const before = lastKey && isOfCode(lastKey) ? lastKey : undefined;
  const isFast = before !== undefined && event.timeStamp - before.timeStamp <= SCAN_KEY_GAP_MS;
  keysInRow = isFast && !event.repeat ? keysInRow + 1 : 1;
  lastKey = event;
  return keysInRow;
}

/** The Enter behind a code: it answers nothing. */
export const endsScan = (event: KeyboardEvent) => fastKeys(event) > SCAN_MIN_LENGTH && event.key === "Enter";

export type PutBack = () => void;

export const nothing: PutBack = () => {};

/** Puts a text into a field as if it were typed. */
export function fillField(field: HTMLInputElement, text: string): void {
  if (field.value === text) return;
  // React listens to its own value: the plain setter and an event make the screen follow.
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")?.set?.call(field, text);
  field.dispatchEvent(new Event("input", { bubbles: true }));
}

/** The text of the field in use and what is selected, to be put back when what is being typed turns out to be a scan. */
export function rememberField(): PutBack {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement) || field.readOnly) return nothing;
  const { value, selectionStart, selectionEnd } = field;
  return () => {
    fillField(field, value);
    // Some kinds of field have no selection to set.
    if (selectionStart !== null) field.setSelectionRange(selectionStart, selectionEnd);
  };
}
