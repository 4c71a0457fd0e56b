import { setTimeout as sleep } from "node:timers/promises";
import type { Page } from "puppeteer-core";
import type { Counter } from "../../tests/counter.ts";
import { median } from "../measurement.ts";
import { openFullBill, QUANTITIES } from "./full-bill.ts";
import { withCounter } from "./with-counter.ts";

const ROUNDS = 25;
/** A till is open all day: what counts is the page after its first customers. */
const FIRST_ROUNDS = 25;
const SEARCH = '[data-guide-id="billing.pos.search-input"]';

/** Milliseconds of the page's own script. */
export interface ScriptTimes {
  scan: number;
  quantity: number;
  searchKey: number;
}

interface Action {
  /** Not measured. */
  prepare?: (round: number) => Promise<unknown>;
  act: () => Promise<unknown>;
}

/** What the page computes for one action, until it is at rest again. */
async function scriptTime(page: Page, restMs: number, { prepare, act }: Action) {
  const meter = await page.createCDPSession();
  // Time of this thread alone: what else the computer does must not count.
  await meter.send("Performance.enable", { timeDomain: "threadTicks" });
  const scriptSoFar = async () => {
    const { metrics } = await meter.send("Performance.getMetrics");
    return (metrics.find(({ name }) => name === "ScriptDuration")?.value ?? 0) * 1000;
  };
  const samples: number[] = [];
  for (let round = 0; round < FIRST_ROUNDS + ROUNDS; round += 1) {
    await prepare?.(round);
    const before = await scriptSoFar();
    await act();
    await sleep(restMs);
    samples.push((await scriptSoFar()) - before);
  }
  await meter.detach();
  return median(samples.slice(FIRST_ROUNDS));
}

async function strike(page: Page, keys: readonly { key: string; text: string }[]) {
  const keyboard = await page.createCDPSession();
  await Promise.all(keys.map((key) => keyboard.send("Input.dispatchKeyEvent", { type: "keyDown", ...key })));
  await keyboard.detach();
}

async function measure(counter: Counter, lineCount: number): Promise<ScriptTimes> {
  const { page } = counter;
  const goods = await openFullBill(counter, lineCount);
  const codeOf = (round: number) => goods[(round * 13) % goods.length]?.barcode ?? "";
  // A code's keys cost what every key in the search costs; the Enter after them brings the line.
  const scan = await scriptTime(page, 250, {
    prepare: (round) =>
      strike(
        page,
        [...codeOf(round)].map((key) => ({ key, text: key })),
      ),
    act: () => strike(page, [{ key: "Enter", text: "\r" }]),
  });
  const fields = await page.$$(QUANTITIES.pos);
  // A row is drawn once it is in sight, and only then takes the focus.
  await fields[lineCount >> 1]?.scrollIntoView();
  await sleep(100);
  await fields[lineCount >> 1]?.focus();
  const quantity = await scriptTime(page, 60, { act: () => page.keyboard.press("2") });
  await page.focus(SEARCH);
  const searchKey = await scriptTime(page, 60, { act: () => page.keyboard.press("r") });
  return { scan, quantity, searchKey };
}

/** The billing screen of the real counter, with a long bill and with a short one. */
export async function measureCartWindow(
  lineCount: number,
): Promise<{ full: ScriptTimes; short: ScriptTimes }> {
  return withCounter(async (counter) => ({
    full: await measure(counter, lineCount),
    short: await measure(counter, 2),
  }));
}
