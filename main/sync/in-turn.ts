/** Runs the work once at a time. Whoever asks during a run waits for the next one and shares it. */
export function inTurn(work: () => Promise<void>): () => Promise<void> {
  let last: Promise<unknown> = Promise.resolve();
  let next: Promise<void> | null = null;
  const run = () => {
    next = null;
    return work();
  };
  return () => {
    next ??= last.then(run, run);
    last = next;
    return next;
  };
}
