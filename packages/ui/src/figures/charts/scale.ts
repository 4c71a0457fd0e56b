/** The first value of the steps that is not below the given one, times its power of ten. */
function roundedBy(value: number, step: (leading: number) => number): number {
  if (!Number.isFinite(value) || value <= 0) return 1;
  const power = 10 ** Math.floor(Math.log10(value));
  return step(value / power) * power;
}

/** The value at the full length of a bar: 340 gives 500. */
export const niceCeil = (value: number) =>
  roundedBy(value, (leading) => [1, 2, 2.5, 5].find((step) => leading <= step) ?? 10);

/** A distance between two ticks that is easy to count in. */
export const niceStep = (value: number) =>
  roundedBy(value, (leading) => (leading < 1.5 ? 1 : leading < 3 ? 2 : leading < 7 ? 5 : 10));

/** From 0 to the first tick that is not below the maximum. */
export function niceTicks(max: number, count = 4): number[] {
  const step = niceStep(Math.max(max, 0) / count);
  const steps = Math.max(1, Math.ceil(max / step));
  return Array.from({ length: steps + 1 }, (_, tick) => tick * step);
}

export const niceMax = (max: number, count = 4) => niceTicks(max, count).at(-1) ?? 1;

/** The first point stands at the left edge, the last at the right one. */
export const pointX = (index: number, count: number, width: number) =>
  count <= 1 ? 0 : (index * width) / (count - 1);

export function nearestIndex(x: number, count: number, width: number): number {
  if (count <= 1 || width <= 0) return 0;
  return Math.min(count - 1, Math.max(0, Math.round((x / width) * (count - 1))));
}

/** At the usual width of a character, with a gap after it. */
export const labelWidth = (text: string) => text.length * CHARACTER + LABEL_GAP;
const CHARACTER = 6.1;
export const LABEL_GAP = 8;

/** How much of a text fits. Of "Market Road · Counter A" the branch is cut, and the counter stays. */
export function fitLabel(text: string, width: number): string {
  const room = Math.max(4, Math.floor((width - LABEL_GAP) / CHARACTER));
  if (text.length <= room) return text;
  const tail = text.slice(Math.max(text.lastIndexOf(" · "), 0));
  const head = room - 1 - tail.length;
  return tail !== text && head > 0 ? `${text.slice(0, head)}…${tail}` : `${text.slice(0, room - 1)}…`;
}
