/**
 * The shape in which each benchmark reports a figure, with the two helpers that turn many timed
 * rounds into one median.
 */
export type Measurement = {
  name: string;
  value: number;
  baseline: number;
  unit: string;
  budget: string;
  passed: boolean;
};

export function median(values: readonly number[]): number {
  // Sorts a copy, so the caller's order stays. The times 1, 2, 3 and 10 give 2.5; an empty list
  // gives NaN, which meets no budget.
  const sorted = values.toSorted((a, b) => a - b);
  const middle = sorted.length >> 1;
  const upper = sorted[middle] ?? Number.NaN;
  return sorted.length % 2 ? upper : ((sorted[middle - 1] ?? Number.NaN) + upper) / 2;
}

/** How long the work usually takes, in milliseconds. */
export function usualTime(rounds: number, work: (round: number) => unknown): number {
  // Only synchronous work is timed in full, since a returned promise is not awaited.
  const times = Array.from({ length: rounds }, (_, round) => {
    const start = performance.now();
    work(round);
    return performance.now() - start;
  });
  return median(times);
}
