/** Growth in percent; null when there is nothing to measure against. A loss that shrinks is a rise. */
export function percentChange(current: number, previous: number | null, decimals = 0): number | null {
  if (!previous) return null;
  const scale = 10 ** decimals;
  return Math.round(((current - previous) / Math.abs(previous)) * 100 * scale) / scale;
}
