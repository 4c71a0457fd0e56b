/** Whole percent; null when there is nothing to compare with. */
export function percentChange(current: number, previous: number | null): number | null {
  return previous ? Math.round(((current - previous) / previous) * 100) : null;
}
