import { execFileSync } from "node:child_process";
import { setTimeout as sleep } from "node:timers/promises";
import type { Counter } from "../tests/counter.ts";
import { goodsOnShelf, scan } from "../tests/till.ts";
import { type Measurement, median } from "./measurement.ts";
import { withCounter } from "./window/with-counter.ts";

const BILLS = 300;
/** What is measured is the mean of so many bills. */
const SOME = 30;
/** A till is open all day: what counts is how it goes on after its first customers. */
const WARM = 60;
const MOST_SLOWER = 1.25;
/** A program tidies up only when it must. */
const MOST_GROWTH = 1.25;
/** For so long the page keeps what it has read. In a day's work the answers of earlier bills are gone by then. */
const KEPT_MS = 5.5 * 60_000;
const MEGABYTE = 1024 * 1024;

interface Moment {
  pageMb: number;
  mainMb: number;
}

async function weigh({ page, processId }: Counter): Promise<Moment> {
  const session = await page.createCDPSession();
  await session.send("HeapProfiler.collectGarbage");
  const { usedSize } = await session.send("Runtime.getHeapUsage");
  await session.detach();
  const resident = execFileSync("ps", ["-o", "rss=", "-p", String(processId)]).toString();
  return { pageMb: usedSize / MEGABYTE, mainMb: Number(resident) / 1024 };
}

/** Rings up one thing, takes cash, and waits for the paper. Gives the milliseconds. */
async function sell(counter: Counter, { barcode, name }: { barcode: string; name: string }): Promise<number> {
  const papers = counter.receipts.length;
  const begunAt = performance.now();
  await scan(counter, barcode);
  await counter.see(name);
  await counter.press("Control+p");
  await counter.waitUntil(
    (shown) => counter.receipts.length > papers && shown.includes("No items yet"),
    "The bill was not saved",
  );
  return performance.now() - begunAt;
}

/** A day's bills in a row: the last is as quick as the first, and nothing keeps growing. */
export async function run(): Promise<Measurement[]> {
  return withCounter(async (counter) => {
    await counter.goTo("/billing");
    await counter.see("No items yet");
    const goods = goodsOnShelf(counter, 20);
    const times: number[] = [];
    let early: Moment | undefined;
    for (let count = 0; count < BILLS; count += 1) {
      const item = goods[count % goods.length];
      if (item) times.push(await sell(counter, item));
      if (count === WARM) early = await weigh(counter);
    }
    await sleep(KEPT_MS);
    const late = await weigh(counter);
    const before = early ?? late;
    const growth = (name: string, of: keyof Moment): Measurement => ({
      name: `memory of the ${name} after ${BILLS} bills`,
      value: late[of],
      baseline: before[of],
      unit: "MB",
      budget: `at most ${MOST_GROWTH}× that after ${WARM} bills`,
      passed: late[of] <= before[of] * MOST_GROWTH,
    });
    const first = median(times.slice(WARM, WARM + SOME));
    const last = median(times.slice(-SOME));
    return [
      {
        name: `one of the last of ${BILLS} bills, scan to paper`,
        value: last,
        baseline: first,
        unit: "ms",
        budget: `at most ${MOST_SLOWER}× one of the first`,
        passed: last <= first * MOST_SLOWER,
      },
      growth("page", "pageMb"),
      growth("main process", "mainMb"),
    ];
  });
}
