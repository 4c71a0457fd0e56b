import { setTimeout as sleep } from "node:timers/promises";
import type { Page } from "puppeteer-core";
import { testClient } from "#dev/shop-server/test-client.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { cartLineFromItem } from "#ui/billing/cart/line.ts";
import { newBill } from "#ui/billing/open-bill/open-bill.ts";
import type { Counter } from "../../tests/counter.ts";
import { median } from "../measurement.ts";
import { withCounter } from "./with-counter.ts";

const ROUNDS = 25;
/** A till is open all day: what counts is the page after its first customers. */
const FIRST_ROUNDS = 25;
const SEARCH = '[data-guide-id="billing.pos.search-input"]';
const QUANTITY = '[data-guide-id="billing.pos.qty-input"]';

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

/** Opens the billing screen with a bill of that many lines, as it comes back after a restart. */
async function openBill(counter: Counter, lineCount: number): Promise<ItemWithCostResponse[]> {
  const client = testClient(counter.shop.origin);
  await client.signIn("owner");
  const items: ItemWithCostResponse[] = [];
  for (let cursor = ""; items.length < lineCount; ) {
    const page = await client.get<{ items: ItemWithCostResponse[]; nextCursor: string }>(
      `GET /api/v1/inventory/items?status=active&barcode=with&limit=100${cursor && `&cursor=${cursor}`}`,
    );
    items.push(...page.items);
    cursor = page.nextCursor;
  }
  const goods = items.slice(0, lineCount);
  const bill = { ...newBill(), lines: goods.map((item) => cartLineFromItem(item)) };
  const key = `tobrenk.billing.tabs.${counter.shop.state.shop.id}`;
  await counter.goTo("/profile");
  await counter.page.evaluate(
    (name, value) => localStorage.setItem(name, value),
    key,
    JSON.stringify([bill]),
  );
  await counter.goTo("/billing");
  await counter.see(`${lineCount} items`);
  await sleep(500);
  return goods;
}

async function measure(counter: Counter, lineCount: number): Promise<ScriptTimes> {
  const { page } = counter;
  const goods = await openBill(counter, lineCount);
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
  const fields = await page.$$(QUANTITY);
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
