/** Work of the person signed in that fails once they are gone: a sale, and its receipt. Each says whether it was done. */
const underWay = new Set<Promise<boolean>>();

export const isUnderWay = () => underWay.size > 0;

/** A sign-out waits for this work. */
export async function stayFor(work: Promise<boolean>): Promise<void> {
  underWay.add(work);
  await work.finally(() => underWay.delete(work));
}

/** Ends when nothing is under way any longer; false when something could not be done, and was told. */
export async function workDone(): Promise<boolean> {
  let isDone = true;
  while (underWay.size) {
    const ends = await Promise.allSettled(underWay);
    isDone &&= ends.every((end) => end.status === "fulfilled" && end.value);
  }
  return isDone;
}
