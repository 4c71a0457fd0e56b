import { setTimeout as sleep } from "node:timers/promises";
import type { Counter } from "../tests/counter.ts";
import type { Measurement } from "./measurement.ts";
import { longestTask } from "./window/longest-task.ts";
import { withCounter } from "./window/with-counter.ts";

/** What moves smoothly to the eye has no longer pause. */
const BUDGET_MS = 50;
/** Other programs only ever add to the time: the least is the page's own. */
const ROUNDS = 3;
const LARGE_SHOP_READY_MS = 300_000;

interface List {
  name: string;
  path: string;
  hasTicks?: boolean;
}

const LISTS: readonly List[] = [
  { name: "customers who owe", path: "/accounting/receivables" },
  { name: "the cash book", path: "/reports/cash-book" },
  { name: "all items", path: "/items", hasTicks: true },
  { name: "all customers", path: "/customers", hasTicks: true },
];

const ROW = "tbody > tr.list-row";

/** As a link within the application does. */
const follow = ({ page }: Counter, path: string) =>
  page.evaluate((to) => {
    history.pushState({}, "", to);
    dispatchEvent(new PopStateEvent("popstate"));
  }, path);

async function scrollFar({ page }: Counter): Promise<void> {
  await page.mouse.move(700, 500);
  for (let turn = 0; turn < 25; turn += 1) {
    await page.mouse.wheel({ deltaY: 600 });
    await sleep(40);
  }
}

/** The longest time for which the window stands still, by what is done: "customers who owe, opened". */
async function measure(counter: Counter): Promise<Map<string, number>> {
  const { page } = counter;
  const least = new Map<string, number>();
  const watch = async (name: string, act: () => Promise<unknown>) => {
    const time = await longestTask(page, act);
    least.set(name, Math.min(time, least.get(name) ?? time));
  };
  // The scripts of the screens are loaded once a day.
  for (let round = 0; round <= ROUNDS; round += 1) {
    if (round === 1) least.clear();
    for (const { name, path, hasTicks } of LISTS) {
      await counter.goTo("/profile");
      await watch(`${name}, opened`, async () => {
        await follow(counter, path);
        await page.waitForSelector(ROW, { timeout: 60_000 });
        await sleep(1000);
      });
      await watch(`${name}, scrolled`, () => scrollFar(counter));
      if (!hasTicks) continue;
      await page.focus(`${ROW} input[type=checkbox]`);
      await watch(`${name}, one row ticked`, async () => {
        await page.keyboard.press("Space");
        await sleep(300);
      });
    }
  }
  return least;
}

/** Lists of a shop with 50,000 items and 17,000 customers who owe, beside those of a small one. */
export async function run(): Promise<Measurement[]> {
  const long = await withCounter(measure, { size: "large" }, LARGE_SHOP_READY_MS);
  const short = await withCounter(measure);
  return [...long].map(([name, value]) => ({
    name,
    value,
    baseline: short.get(name) ?? Number.NaN,
    unit: "ms",
    budget: `no pause over ${BUDGET_MS} ms; baseline: a small shop`,
    passed: value <= BUDGET_MS,
  }));
}
