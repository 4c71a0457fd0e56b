/** Requests that one bulk operation keeps running at once. */
export const PARALLEL_LIMIT = 6;

async function work<Item>(items: readonly Item[], task: (item: Item, index: number) => Promise<void>) {
  // The workers share one iterator, so that each item is taken once.
  const rest = items.entries();
  const worker = async () => {
    for (const [index, item] of rest) await task(item, index);
  };
  await Promise.all(Array.from({ length: Math.min(PARALLEL_LIMIT, items.length) }, worker));
}

/** Runs the task on each item and counts what became of it; a failure does not stop the others. */
export async function runInParallel<Item>(
  items: readonly Item[],
  onProgress: (done: number) => void,
  task: (item: Item) => Promise<unknown>,
): Promise<{ ok: number; failed: Item[] }> {
  const failed: Item[] = [];
  let done = 0;
  await work(items, async (item) => {
    try {
      await task(item);
    } catch {
      // The caller shows which items are left over, and runs them again.
      failed.push(item);
    }
    done += 1;
    onProgress(done);
  });
  return { ok: done - failed.length, failed };
}

/** The answers in the order of the items; the first failure fails the whole. */
export async function mapInParallel<Item, Answer>(
  items: readonly Item[],
  read: (item: Item) => Promise<Answer>,
): Promise<Answer[]> {
  const answers = new Array<Answer>(items.length);
  await work(items, async (item, index) => {
    answers[index] = await read(item);
  });
  return answers;
}
