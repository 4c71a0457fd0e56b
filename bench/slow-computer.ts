import { setTimeout as sleep } from "node:timers/promises";
import type { BillingScreen } from "#ui/billing/sale/open-bill.ts";
import type { Counter } from "../tests/counter.ts";
import { scan } from "../tests/till.ts";
import type { Measurement } from "./measurement.ts";
import { openFullBill, QUANTITIES } from "./window/full-bill.ts";
import { withCounter } from "./window/with-counter.ts";

const TIMES_SLOWER = 4;
const LINES = 200;
const SCANS = 180;
/** Three a second. */
const SCAN_EVERY_MS = 333;
const LOST_AFTER_MS = 60_000;
const SCREENS = { pos: "the point of sale", invoice: "the invoice", quick: "the quick bill" } as const;

declare global {
  interface Window {
    /** The moment in which each further piece stood on the bill. */
    shownAt?: number[];
  }
}

/** Runs in the page. The bill has one piece a line, until something is scanned. */
function watchPieces(quantities: string): void {
  const shownAt: number[] = [];
  window.shownAt = shownAt;
  // Found once: looking must not slow down what it looks at. Everything scanned has its line already.
  const fields = [...document.querySelectorAll(quantities)];
  setInterval(() => {
    const pieces = fields.reduce(
      (sum, field) => sum + Number(field instanceof HTMLInputElement ? field.value : field.textContent),
      0,
    );
    while (shownAt.length < pieces - fields.length) shownAt.push(Date.now());
  }, 20);
}

/** Scans one thing after the other, whatever the screen is doing. Gives how late the latest one stood on the bill. */
async function latestScan(counter: Counter, screen: BillingScreen, lineCount: number, scans: number) {
  const { page } = counter;
  const goods = await openFullBill(counter, lineCount, screen);
  await page.evaluate(watchPieces, QUANTITIES[screen]);
  const processor = await page.createCDPSession();
  await processor.send("Emulation.setCPUThrottlingRate", { rate: TIMES_SLOWER });
  const sent: Promise<void>[] = [];
  const scannedAt: number[] = [];
  for (let count = 0; count < scans; count += 1) {
    scannedAt.push(Date.now());
    sent.push(scan(counter, goods[(count * 13) % goods.length]?.barcode ?? ""));
    await sleep(SCAN_EVERY_MS);
  }
  await Promise.all(sent);
  // What is only late is not lost.
  const areAllShown = (count: number) => window.shownAt?.length === count;
  await page.waitForFunction(areAllShown, { polling: 100, timeout: LOST_AFTER_MS }, scans).catch(() => {});
  await processor.send("Emulation.setCPUThrottlingRate", { rate: 1 });
  await processor.detach();
  const shownAt = (await page.evaluate(() => window.shownAt)) ?? [];
  if (shownAt.length !== scans) {
    throw new Error(
      `${scans} things were scanned on ${SCREENS[screen]}, and ${shownAt.length} are on the bill.`,
    );
  }
  return Math.max(...shownAt.map((at, index) => at - (scannedAt[index] ?? 0)));
}

/**
 * A minute of hurried scanning on a computer that is much slower than this one. Each screen has a counter of its own: what the
 * page before it left behind would be cleaned up in the middle of it, and a shop opens its page once a day.
 */
export async function run(): Promise<Measurement[]> {
  const measurements: Measurement[] = [];
  for (const screen of ["pos", "invoice", "quick"] as const) {
    const [baseline, value] = await withCounter(async (counter) => [
      await latestScan(counter, screen, 2, SCANS / 10),
      await latestScan(counter, screen, LINES, SCANS),
    ]);
    measurements.push({
      name: `latest of ${SCANS} scans on ${SCREENS[screen]}, ${TIMES_SLOWER} times slower`,
      value,
      baseline,
      unit: "ms",
      budget: `before the next scan, ${SCAN_EVERY_MS} ms; baseline: a bill of 2 lines`,
      passed: value < SCAN_EVERY_MS,
    });
  }
  return measurements;
}
