/*
 * Counts runs and overlaps in two shared counters, with a first run that is made to fail.
 */
import { expect, test } from "vitest";
import { inTurn } from "./in-turn.ts";

test("work runs once at a time, and all who ask meanwhile share the next run, also after a failure", async () => {
  let running = 0;
  let runs = 0;
  const ask = inTurn(async () => {
    running += 1;
    runs += 1;
    const alone = running === 1;
    await new Promise(setImmediate);
    running -= 1;
    if (!alone || runs === 1) throw new Error(`run ${runs}`);
  });
  const first = ask();
  // Lets the first run start; without this the other two would join it and be rejected with it.
  await new Promise(process.nextTick);
  const others = await Promise.allSettled([first, ask(), ask()]);
  expect([runs, ...others.map(({ status }) => status)]).toEqual([2, "rejected", "fulfilled", "fulfilled"]);
});
