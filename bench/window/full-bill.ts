/*
 * Brings up a billing screen with a bill of a chosen length, by storing the bill in the page's
 * localStorage before the screen opens. The items come from the shop's own server and are returned
 * in the order of the lines, so that callers can scan their barcodes.
 */
import { setTimeout as sleep } from "node:timers/promises";
import { testClient } from "#dev/shop-server/test-client.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { cartLineFromItem } from "#ui/billing/lines/line.ts";
import { type BillingScreen, newBill } from "#ui/billing/sale/open-bill.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import type { Counter } from "../../tests/counter.ts";

const PATHS: Record<BillingScreen, string> = {
  pos: BILLING_ROUTES.pos,
  invoice: BILLING_ROUTES.invoice,
  quick: BILLING_ROUTES.quickPos,
};
/** Where each line says how many. */
export const QUANTITIES: Record<BillingScreen, string> = {
  pos: '[data-guide-id="billing.pos.qty-input"]',
  invoice: '[data-guide-id="billing.invoice.qty-input"]',
  quick: ".quick-cart .step-count",
};

/** Opens a billing screen with a bill of that many lines, as it comes back after a restart. */
export async function openFullBill(
  counter: Counter,
  lineCount: number,
  screen: BillingScreen = "pos",
): Promise<ItemWithCostResponse[]> {
  const client = testClient(counter.shop.origin);
  await client.signIn("owner");
  const items: ItemWithCostResponse[] = [];
  // Collects pages of up to 100 items, so 200 lines take at least two requests. The shop must have
  // that many active items with a barcode, because only a sufficient number ends the loop.
  for (let cursor = ""; items.length < lineCount; ) {
    const page = await client.get<{ items: ItemWithCostResponse[]; nextCursor: string }>(
      `GET /api/v1/inventory/items?status=active&barcode=with&limit=100${cursor && `&cursor=${cursor}`}`,
    );
    items.push(...page.items);
    cursor = page.nextCursor;
  }
  const goods = items.slice(0, lineCount);
  const bill = { ...newBill(screen), lines: goods.map((item) => cartLineFromItem(item)) };
  const key = `tobrenk.billing.tabs.${counter.shop.state.shop.id}`;
  // Another page is open while the bill is written, so that the billing screen finds it on
  // opening.
  await counter.goTo("/profile");
  await counter.page.evaluate(
    (name, value) => localStorage.setItem(name, value),
    key,
    JSON.stringify([bill]),
  );
  await counter.goTo(PATHS[screen]);
  await counter.page.waitForFunction(
    (quantities, count) => document.querySelectorAll(quantities).length === count,
    {},
    QUANTITIES[screen],
    lineCount,
  );
  // All lines are present by now, but the page may still be working; the pause keeps that out of a
  // caller's measurement.
  await sleep(500);
  return goods;
}
