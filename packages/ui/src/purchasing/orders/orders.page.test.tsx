/*
 * Drives the purchase order pages in a browser against a test server that answers by method and
 * path. Each test spreads the common answers, adds or replaces its own, and only then opens a
 * page. Answers given as functions read or change the test's local variables, which is how a
 * colleague's edit, a lost answer or a refusal is played. What reached the server is collected in
 * arrays and compared at the end.
 */
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { rest, scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { ORDER, orderLine, SETTINGS } from "../order.fixture.ts";

const permissions = ["purchasing.view", "purchasing.create", "inventory.view"];
/**
 * The common answers. A test that repeats a key after the spread replaces that answer. The last
 * purchase price of 40.00 is where the unit cost in the first test comes from.
 */
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/settings": {
    ...SETTINGS,
    company: { gstin: "29AAAAA0000A1Z5", gstRegistrationType: "regular" },
  },
  "GET /api/v1/suppliers": { items: [MILL], nextCursor: null },
  "GET /api/v1/inventory/items": { items: [{ ...SUGAR, lastPurchasePrice: "40.00" }], nextCursor: null },
};
/**
 * An order that differs from the fixture only in its id, number and status.
 */
const named = (id: string, poNumber: string, status: string) => ({ ...ORDER, id, poNumber, status });

beforeEach(keepNotices);

test("an order is raised by the keyboard, and stays a draft when it cannot be sent", async () => {
  const sent: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/purchasing/orders/next-number": { number: "PO-8" },
    "GET /api/v1/purchasing/orders": { items: [], nextCursor: null },
    "POST /api/v1/purchasing/orders": (input) => {
      sent.push(input);
      // The input is recorded first, so the first attempt sees a length of 1 and is refused; the
      // second creates the draft. Sending it then fails, which leaves the order a draft.
      return sent.length === 1 ? new Refused(409, "BUSY") : named("o8", "PO-8", "draft");
    },
    "POST /api/v1/purchasing/orders/o8/send": new Refused(500, "FAILED"),
  });
  await openPage("/purchase-orders/new");

  await expect.element(page.getByLabelText("Supplier", { exact: true })).toHaveFocus();
  // Nothing is clicked in this test, so each step relies on the focus that the step before has
  // left.
  await userEvent.keyboard("mill");
  await expect.element(page.getByRole("option")).toBeVisible();
  await userEvent.keyboard("{Enter}");
  const search = page.getByRole("combobox", { name: "Search an item to add..." });
  await expect.element(search).toHaveFocus();
  // The same item twice is one line; then its quantity is typed.
  for (const total of ["1", "2"]) {
    // The second entry has to raise the same line from 1 to 2. The number in the label "Qty 1"
    // stays the same throughout, as it is not the quantity.
    await userEvent.keyboard(`${SUGAR.barcode}{Enter}`);
    await expect.element(page.getByLabelText("Qty 1", { exact: true })).toHaveValue(total);
  }
  // The typed figure has to replace the 2, not follow it. 12.5 at 40.00 makes 500.00; with 5 % tax
  // it would be 525.00.
  await userEvent.keyboard("{Tab}12.5");
  // Sugar is taxed at 5 %, which a supplier without GSTIN can't charge.
  await expect.element(page.getByText("₹500.00", { exact: true })).toBeVisible();

  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("BUSY");
  // The same form is saved again after the refusal, so it must have kept what was entered.
  await userEvent.keyboard("{Control>}s{/Control}");
  // First what is gone again after a while.
  await expect
    .element(page.getByText("PO-8 is saved as a draft. It could not be marked as sent."))
    .toBeVisible();
  await expect.element(page.getByRole("heading", { name: "Purchase Orders", exact: true })).toBeVisible();
  // The price "40.00" is sent as "40". Of the idempotency key only its presence as a string is
  // checked.
  expect(sent[0]).toMatchObject({
    supplierId: MILL.id,
    lines: [{ itemId: SUGAR.id, quantity: "12.5", unitCost: "40" }],
    idempotencyKey: expect.any(String),
  });
  expect(sent[1]).toMatchObject({ lines: [{ itemId: SUGAR.id, quantity: "12.5" }] });
});

test("a count behind goods that are found again is all of them, in the unit that was scanned", async () => {
  // One carton holds 12 of the item's primary unit and has a barcode of its own.
  const carton = { ...SUGAR.itemUnits?.[0], id: "carton", barcode: "18900000000014", factorToPrimary: "12" };
  testServer({
    ...shop,
    "GET /api/v1/purchasing/orders/next-number": { number: "PO-8" },
    "GET /api/v1/inventory/items": {
      items: [{ ...SUGAR, barcode: "8900000000024", itemUnits: [carton] }],
      nextCursor: null,
    },
  });
  await openPage("/purchase-orders/new");
  const ordered = page.getByLabelText("Qty 1", { exact: true });
  // The exact name keeps this box for counts apart from the line's own field, "Qty 1".
  const box = page.getByRole("textbox", { name: "Qty", exact: true });
  await expect.element(box).toBeVisible();
  // Two cartons of 12 make 24. The next count replaces that instead of adding to it: 30 after 24
  // gives 30, not 54.
  for (const [code, count, total] of [
    [carton.barcode, "2", "24"],
    ["8900000000024", "30", "30"],
    [carton.barcode, "5", "5"],
  ] as const) {
    scan(code);
    await rest();
    await box.fill(count);
    await expect.element(ordered).toHaveValue(total);
    await rest();
  }
});

test("items that a colleague changed meanwhile are told before they are replaced, one's own are not", async () => {
  // Versions of the order differ in nothing but the quantity of sugar, so only the items can set
  // off the question.
  const withSugar = (quantity: string) => ({
    ...ORDER,
    status: "sent",
    lines: [orderLine("sugar", quantity, "0")],
  });
  // The read is answered by a function, so assigning here changes what the next read returns.
  let stored = withSugar("10");
  const sent: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/suppliers/mill": MILL,
    "GET /api/v1/purchasing/orders": { items: [], nextCursor: null },
    "GET /api/v1/purchasing/orders/o1": () => stored,
    "PATCH /api/v1/purchasing/orders/o1": (input) => {
      sent.push(input);
      stored = withSugar("12");
      // The change is stored before the answer is lost. The next save therefore finds 12 on the
      // server, which is the user's own doing and must not be asked about.
      if (sent.length === 1) throw new TypeError("Failed to fetch");
      return stored;
    },
  });
  await openPage("/purchase-orders/o1");
  await page.getByLabelText("Qty 1", { exact: true }).fill("12");
  // The colleague's change: the page was opened with 10 and now holds 12, while the server has 15.
  stored = withSugar("15");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("It now has: 15 kg sugar", { exact: false })).toBeVisible();
  // Nothing may be sent before the question is answered.
  expect(sent).toEqual([]);
  await page.getByRole("button", { name: "Save mine" }).click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  // This save must go through without the question, although the stored order is no longer the one
  // the page was opened with.
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("PO-7 saved")).toBeVisible();
  expect(sent).toMatchObject([{ lines: [{ quantity: "12" }] }, { lines: [{ quantity: "12" }] }]);
});

test("an order stays as it is typed when its supplier, who could not be read, is asked for again", async () => {
  const sent: unknown[] = [];
  // The common answers hold the list of suppliers but not this one by its id, so that read fails
  // at first.
  const server = testServer({
    ...shop,
    "GET /api/v1/purchasing/orders/o1": { ...ORDER, status: "sent", lines: [orderLine("sugar", "10", "0")] },
    "PATCH /api/v1/purchasing/orders/o1": (input) => {
      sent.push(input);
      return new Refused(409, "BUSY");
    },
  });
  const supplier = "GET /api/v1/suppliers/mill";
  await openPage("/purchase-orders/o1");
  await page.getByLabelText("Qty 1", { exact: true }).fill("12");
  server.change({ [supplier]: MILL });
  // Emptied so that the poll below can only be satisfied by a request made after the supplier
  // became readable.
  server.asked = [];
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByRole("alert")).toHaveTextContent("BUSY");
  // The second save has to wait for this read, because its arrival is what could reset the typed
  // quantity.
  await expect.poll(() => server.asked).toContain(supplier);
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(() => sent).toHaveLength(2);
  expect(sent[1]).toMatchObject({ lines: [{ quantity: "12" }] });
});

test("several orders are cancelled one by one, and those that failed are named", async () => {
  // The received order is the one that can't be cancelled, which leaves three of the four.
  const orders = [
    named("a", "PO-1", "sent"),
    named("b", "PO-2", "received"),
    named("c", "PO-3", "draft"),
    named("d", "PO-4", "partial"),
  ];
  // The first call picks the order, the second is the server's answer. It changes the array that
  // the list answers with, so a later read shows the order as cancelled.
  const cancel = (id: string) => () => {
    const order = orders.find((known) => known.id === id);
    if (order) order.status = "cancelled";
    return {};
  };
  testServer({
    ...shop,
    "GET /api/v1/purchasing/orders": {
      items: orders,
      nextCursor: null,
      summary: { count: 4, totalAmount: "0" },
    },
    "POST /api/v1/purchasing/orders/a/cancel": cancel("a"),
    "POST /api/v1/purchasing/orders/c/cancel": new Refused(409, "CONFLICT"),
    "POST /api/v1/purchasing/orders/d/cancel": () => {
      // Cancelled on the server, but the page never hears of it and can't tell whether it
      // happened.
      cancel("d")();
      throw new TypeError("Failed to fetch");
    },
  });
  await openPage("/purchase-orders");

  await page.getByRole("checkbox", { name: "Select all purchase orders on this page" }).click();
  await page.getByRole("button", { name: "Cancel (3)" }).click();
  const dialog = page.getByRole("dialog", { name: "Cancel these purchase orders?" });
  await expect.element(dialog).toHaveTextContent(/3 orders will be cancelled/);
  await dialog.getByRole("button", { name: "Cancel 3 orders" }).click();
  // PO-1 went through, PO-3 was refused with a 409 and PO-4 got no answer.
  await expect.element(page.getByText("1 cancelled · 1 refused · 1 without an answer")).toBeVisible();
  await expect.element(dialog).toHaveTextContent(/unchanged: PO-3.*may be cancelled.*: PO-4/);
  // PO-1 and PO-4 are cancelled in the list by now, so only the refused PO-3 is left to try again.
  await expect.element(dialog.getByRole("button", { name: "Cancel 1 order" })).toBeVisible();
});

test("those who may not order read an order beside the list, and get no form", async () => {
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: ["purchasing.view"] },
    "GET /api/v1/purchasing/orders": { items: [], nextCursor: null },
    "GET /api/v1/purchasing/orders/o1": ORDER,
    "GET /api/v1/purchasing/receipts": { items: [], nextCursor: null },
  });
  // The same address opens the form for those who may order. The list is empty here, so the panel
  // must get the order from its own read.
  const { router } = await openPage("/purchase-orders/o1");
  await expect.element(page.getByRole("complementary", { name: "PO-7" })).toBeVisible();
  await router.navigate("/purchase-orders/new");
  await expect
    .element(page.getByText("You don't have permission to open this.", { exact: false }))
    .toBeVisible();
});
