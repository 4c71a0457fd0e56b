/** Rows in the order of the screen that are drawn before and after the first one in view. */
const BEFORE = 10;
const AFTER = 50;

/**
 * Of a long grid, the places of the rows that are drawn: those around the view and the one with the keys, which
 * would lose them otherwise.
 */
export function drawnRows(count: number, firstInView: number, kept: number): number[] {
  const start = Math.max(0, Math.min(firstInView, count) - BEFORE);
  const end = Math.min(count, firstInView + AFTER);
  const near = Array.from({ length: end - start }, (_, index) => start + index);
  if (kept < 0 || (kept >= start && kept < end)) return near;
  return kept < start ? [kept, ...near] : [...near, kept];
}

/** The view moves on by so many rows before anything is drawn anew. */
export const SCROLL_STEP = 10;
