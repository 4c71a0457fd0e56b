/** Rows in the order of the screen that are drawn before and after the first one in view. */
const BEFORE = 10;
const AFTER = 50;

/**
 * Of a long grid, the places of the rows that are drawn: those around the view and the one with the keys, which
 * would lose them otherwise, with so many around it as the keys lead to.
 */
export function drawnRows(count: number, firstInView: number, kept: number, around = 0): number[] {
  const start = Math.max(0, Math.min(firstInView, count) - BEFORE);
  const end = Math.min(count, firstInView + AFTER);
  const near = places(start, end);
  if (kept < 0) return near;
  const [first, last] = [Math.max(0, kept - around), Math.min(count, kept + around + 1)];
  return [...places(first, Math.min(last, start)), ...near, ...places(Math.max(first, end), last)];
}

const places = (start: number, end: number) =>
  Array.from({ length: Math.max(0, end - start) }, (_, index) => start + index);

/** The view moves on by so many rows before anything is drawn anew. */
export const SCROLL_STEP = 10;
