/** A scanner types faster than any hand: a longer pause begins a new code. */
export const SCAN_KEY_GAP_MS = 35;
export const SCAN_MIN_LENGTH = 6;

let lastKey: KeyboardEvent | undefined;
let keysInRow = 0;

/**
 * How many keys have come at a scanner's speed, this one included. For controls that keys would change: they ask
 * with every key that reaches them.
 */
export function fastKeys(event: KeyboardEvent): number {
  if (event === lastKey) return keysInRow;
  // A code is text alone; some scanners hold Shift for its capitals.
  const before = lastKey?.key.length === 1 || lastKey?.key === "Shift" ? lastKey : undefined;
  const isFast = before !== undefined && event.timeStamp - before.timeStamp <= SCAN_KEY_GAP_MS;
  keysInRow = isFast && !event.repeat ? keysInRow + 1 : 1;
  lastKey = event;
  return keysInRow;
}

/** The Enter behind a code: it answers nothing. */
export const endsScan = (event: KeyboardEvent) => fastKeys(event) > SCAN_MIN_LENGTH && event.key === "Enter";
