import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { openPage, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { DELIVERY, ORDER, RETURNABLE, SETTINGS } from "./order.fixture.ts";

const permissions = [
  "purchasing.return.create",
  "inventory.view",
  "purchasing.view",
  "purchasing.create",
  "purchasing.receive",
  "purchasing.return.view",
];
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/settings": SETTINGS,
  "GET /api/v1/suppliers/mill": MILL,
  "GET /api/v1/inventory/items": { items: [SUGAR], nextCursor: null },
  "GET /api/v1/purchasing/orders/o1": ORDER,
  "GET /api/v1/purchase-returns/returnable/g1": RETURNABLE,
};

const DOCUMENTS = [
  {
    makes: "a delivery",
    at: "/purchase-orders/o1/receive",
    route: "POST /api/v1/purchasing/orders/o1/receive",
    record: DELIVERY,
    number: "GRN-3",
    word: "Supplier invoice no.",
    save: /Post Receipt/,
  },
  {
    makes: "a delivery, whose record doesn't name the batch",
    at: "/purchase-orders/o1/receive",
    route: "POST /api/v1/purchasing/orders/o1/receive",
    record: DELIVERY,
    number: "GRN-3",
    word: "Batch no. - sugar",
    save: /Post Receipt/,
  },
  {
    makes: "an order",
    at: "/purchase-orders/new?supplier=mill",
    route: "POST /api/v1/purchasing/orders",
    record: { ...ORDER, status: "draft" },
    number: "PO-7",
    word: "Internal notes",
    save: /Save only/,
    begin: async () => {
      await expect.element(page.getByRole("combobox", { name: "Search an item to add..." })).toHaveFocus();
      await userEvent.keyboard(`${SUGAR.barcode}{Enter}`);
      await expect.element(page.getByLabelText("Qty 1", { exact: true })).toBeVisible();
    },
  },
  {
    makes: "a debit note",
    at: "/purchase-returns/new?receipt=g1",
    route: "POST /api/v1/purchase-returns",
    record: { id: "r1", returnNumber: "DN-1", subtotal: "0.00", lines: [] },
    number: "DN-1",
    word: "Reason",
    save: /Issue debit note/,
    begin: () => page.getByRole("button", { name: "Select all" }).click(),
  },
];

test.each(DOCUMENTS)("after a lost reply and one changed word there is one record: $makes", async (made) => {
  const records = new Map<unknown, object>();
  let isLost = true;
  testServer({
    ...shop,
    [made.route]: (input) => {
      const sent = input as { idempotencyKey: string };
      const record = records.get(sent.idempotencyKey) ?? { ...made.record, ...sent, lines: [] };
      records.set(sent.idempotencyKey, record);
      if (isLost) throw new TypeError("Failed to fetch");
      return record;
    },
  });
  await openPage(made.at);
  await made.begin?.();
  const word = page.getByLabelText(made.word);
  const save = page.getByRole("button", { name: made.save });
  await word.fill("Wet");
  await save.click();
  await expect.element(page.getByText("Could not reach the server", { exact: false })).toBeVisible();

  isLost = false;
  await word.fill("Wet bags");
  await save.click();
  const told = page.getByRole("heading", { name: `Already saved as ${made.number}` });
  await expect.element(told).toBeVisible();
  // It takes no key at first. Closed without a choice, it is asked again.
  await expect.poll(() => userEvent.keyboard("{Escape}").then(() => told.query())).toBeNull();
  await save.click();
  await expect.element(told).toBeVisible();
  expect(records.size).toBe(1);
  await page.getByRole("button", { name: "Save another one" }).click();
  await expect.poll(() => records.size).toBe(2);
});

test.each(DOCUMENTS)(
  "keys that are pressed until the next screen is there save once: $makes",
  async (made) => {
    const keys: unknown[] = [];
    testServer({
      ...shop,
      "POST /api/v1/purchasing/orders/o1/send": ORDER,
      [made.route]: (input) => {
        keys.push((input as { idempotencyKey: string }).idempotencyKey);
        return made.record;
      },
    });
    await openPage(made.at);
    await made.begin?.();
    const word = page.getByLabelText(made.word);
    await word.fill("Wet");
    const save = page.getByRole("button", { name: made.save });
    await expect.element(save).toBeEnabled();
    const pressing = setInterval(() => {
      const press = { key: "s", ctrlKey: true, bubbles: true, cancelable: true };
      document.body.dispatchEvent(new KeyboardEvent("keydown", press));
    });
    // The button has another name while it saves; the field goes with its form.
    await expect.element(word).not.toBeInTheDocument();
    clearInterval(pressing);
    expect(keys).toHaveLength(1);
  },
);
