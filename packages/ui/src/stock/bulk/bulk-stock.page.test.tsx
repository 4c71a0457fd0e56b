import "#ui/kit/theme/index.css";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { Refused } from "#ui/session/test-page.tsx";
import { BulkStockScreen } from "./bulk-stock-screen.tsx";

const SALT = { ...SUGAR, id: "salt", name: "Salt", itemCode: "ITM-0008", barcode: "8902" };
const press = (keys: string) => userEvent.keyboard(keys);

interface Adjustment {
  qtyDelta: string;
  note: string | null;
  idempotencyKey: string;
}

async function openBulkStock(answer: (body: Adjustment) => object, itemIds: string[] = []) {
  await page.viewport(1366, 768);
  const sent: Adjustment[] = [];
  const adjust = (body: unknown) => {
    sent.push(body as Adjustment);
    return answer(body as Adjustment);
  };
  const { server, router, path } = await openFrame("/items", {
    screens: { "/items/bulk-stock": BulkStockScreen },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.stock.adjust"] },
      "GET /api/v1/inventory/items": { items: [SUGAR, SALT], nextCursor: null },
      "POST /api/v1/inventory/items/sugar/stock-adjustment": adjust,
      "POST /api/v1/inventory/items/salt/stock-adjustment": adjust,
    },
  });
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/items/bulk-stock", { state: { itemIds } });
  await expect.element(page.getByRole("combobox", { name: /^Search or scan/ })).toHaveFocus();
  return { sent, server, router, path };
}

test("a scan picks the item with that barcode, however fast it comes", async () => {
  const { sent } = await openBulkStock(() => ({ itemId: "salt", currentStock: "8.000" }));
  await press("8902{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("3{Enter}{Enter}");
  await expect.element(page.getByRole("cell", { name: "Salt ITM-0008" })).toBeVisible();
  await expect.element(page.getByRole("combobox", { name: /^Search or scan/ })).toHaveFocus();
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.element(page.getByText("1 updated", { exact: true })).toBeVisible();
  expect(sent).toMatchObject([{ qtyDelta: "3", note: null }]);
});

test("a change whose answer was lost is sent as the same change again, a refused one anew", async () => {
  let answer: object = new Refused(503, "API_UNREACHABLE");
  const { sent } = await openBulkStock(() => answer);
  await press("8901{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("3{Enter}");
  const update = page.getByRole("button", { name: /^Update 1 item/ });
  for (const next of [new Refused(409, "CONFLICT"), { itemId: "sugar", currentStock: "8.000" }]) {
    const count = sent.length;
    await update.click();
    await expect.poll(() => sent.length).toBe(count + 1);
    await expect.element(update).toBeEnabled();
    answer = next;
  }
  await update.click();
  await expect.poll(() => sent.length).toBe(3);
  const [first, second, third] = sent.map(({ idempotencyKey }) => idempotencyKey);
  expect([second === first, third === first]).toEqual([true, false]);
});

test("typed quantities outlast a server that goes away, and nobody leaves them unasked", async () => {
  const { sent, server, router, path } = await openBulkStock(
    () => new Refused(503, "API_UNREACHABLE"),
    ["sugar"],
  );
  const quantity = page.getByRole("textbox", { name: "Sugar - Qty" });
  await quantity.fill("3");
  Object.assign(server.answers ?? {}, { "GET /api/v1/inventory/items": new Refused(500, "INTERNAL_ERROR") });
  const reads = () => server.asked.filter((route) => route === "GET /api/v1/inventory/items").length;
  const readBefore = reads();
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.poll(() => [sent.length, reads() > readBefore]).toEqual([1, true]);
  await expect.element(page.getByText("1 failed", { exact: false }).first()).toBeVisible();

  void router.navigate("/reports");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(quantity).toHaveValue("3");
  void router.navigate("/reports");
  await page.getByRole("button", { name: "Discard & leave" }).click();
  await expect.poll(path).toBe("/reports");
});

test("what was counted while the server was away is compared with the stock it then has", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "4.000" }));
  Object.assign(server.answers ?? {}, {
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, currentStock: null }], nextCursor: null },
    "GET /api/v1/inventory/items/sugar": SUGAR,
  });
  await press("sugar");
  await expect.element(page.getByRole("option", { name: /Sugar/ })).toBeVisible();
  await press("{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("4");
  await page.getByRole("combobox", { name: "What this quantity does", exact: true }).selectOptions("Set to");
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-8.5" }]);
});
