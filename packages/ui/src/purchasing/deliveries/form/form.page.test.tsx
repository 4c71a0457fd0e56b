/*
 * Drives the receiving page in a real browser against a test server that answers by method and
 * path. A test lays its own answers over the common ones, opens an address, types or scans, and
 * then checks the screen and the bodies that were posted. Timing is steered in two ways: heldBack
 * lets a request arrive and delays its answer, while holdRequests keeps the request itself from
 * the server until it is let go. The order of those calls is therefore part of what a test says.
 * Local storage and the branch store outlive a page and have to be put back.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { rest, scan, typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { DELIVERY, ORDER, orderLine, SETTINGS } from "#ui/purchasing/order.fixture.ts";
import { MILL } from "#ui/suppliers/supplier.fixture.ts";
import { holdRequests, openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { receiptLineFromOrderLine } from "./lines.ts";

/**
 * The right to see margins, billing.margin.view, is left out here. Tests that read an item's last
 * cost add it, and the last test relies on its absence.
 */
const permissions = ["purchasing.view", "purchasing.receive", "inventory.view", "accounting.payable.pay"];
/**
 * Spread first in a test's answers, so that the test's own entries for the same route win.
 */
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/settings": SETTINGS,
  "GET /api/v1/suppliers": { items: [MILL], nextCursor: null },
  "GET /api/v1/purchasing/orders": { items: [ORDER], nextCursor: null },
  "GET /api/v1/purchasing/orders/o1": ORDER,
};
/**
 * A locator looks for its button anew at each use, so it can be made before a page is open.
 */
const post = page.getByRole("button", { name: /Post Receipt/ });

beforeEach(() => {
  keepNotices();
  // What one test has left half typed is not the next one's.
  localStorage.clear();
});

// Goods and payment are two requests. When the second is refused, the next save must send the
// payment alone: one delivery and two payments are expected at the end.
test("a refused payment does not bring the goods in twice", async () => {
  const received: unknown[] = [];
  const paid: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/settings/fields/purchase_receipt/form-config": {
      requiredFields: ["supplierInvoiceNumber"],
      coreRequiredFields: [],
      hiddenFields: [],
      hiddenSections: [],
    },
    "POST /api/v1/purchasing/orders/o1/receive": (input) => {
      received.push(input);
      return DELIVERY;
    },
    "POST /api/v1/accounting/payables/mill/payments": (input) => {
      paid.push(input);
      // The input is pushed before the count is looked at, so the first payment is the refused one
      // and the second goes through.
      return paid.length === 1 ? new Refused(422, "Cash is short") : {};
    },
  });
  const { path } = await openPage("/purchase-orders/o1/receive");

  await expect.element(page.getByLabelText("Receive now - sugar")).toHaveValue("6");
  // Nothing of the flour is outstanding. Its line stands on the form with 0 and is missing from
  // what is posted below.
  await expect.element(page.getByLabelText("Receive now - flour")).toHaveValue("0");
  await page.getByRole("switch", { name: "Record a payment" }).click();
  // A payment that is switched on without an amount holds the whole delivery.
  await expect.element(post).toBeDisabled();
  await page.getByLabelText("Amount paid").fill("100");
  await post.click();
  await expect.element(page.getByText("Required", { exact: true })).toBeVisible();
  // The missing invoice number was noticed on the page, before a request went out.
  expect(received).toEqual([]);

  await page.getByLabelText("Supplier invoice no.").fill("S-9");
  await post.click();
  await expect.element(page.getByText("The delivery is posted as GRN-3.", { exact: false })).toBeVisible();
  // The goods are in the books by now, but the payment can still be corrected, here from 100 to
  // 90. The shortcut then goes the same way as the button.
  await page.getByLabelText("Amount paid").fill("90");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  await expect.poll(path).toBe("/purchases");
  // An array is matched with its length, so a second delivery or a flour line would fail here.
  expect(received).toMatchObject([
    {
      supplierInvoiceNumber: "S-9",
      lines: [{ purchaseOrderLineId: "sugar", quantityReceived: "6", unitCost: "40" }],
    },
  ]);
  expect(paid).toMatchObject([{ amount: "100" }, { amount: "90", memo: "Paid on delivery GRN-3" }]);
});

test.each([true, false])(
  "old prices are kept only where stock is priced by batch: %s",
  async (batchPricing) => {
    // The shop wishes to keep old prices in both runs, so batch pricing alone makes the
    // difference.
    const prices = { updatePricesOnReceive: true, keepOldPriceOnReceive: true };
    const inventory = { ...SETTINGS.inventory, ...prices, batchPricing };
    const received: unknown[] = [];
    testServer({
      ...shop,
      "GET /api/v1/settings": { ...SETTINGS, inventory },
      "POST /api/v1/purchasing/orders/o1/receive": (input) => {
        received.push(input);
        return DELIVERY;
      },
    });
    await openPage("/purchase-orders/o1/receive");
    await page.getByRole("textbox", { name: /^New price - sugar/ }).fill("50");
    const keep = page.getByRole("checkbox", { name: "Keep old price" }).first();
    if (batchPricing) await expect.element(keep).toBeEnabled();
    else await expect.element(keep).toBeDisabled();
    await post.click();
    // Nobody touches the checkbox. With batch pricing the shop's wish is sent as true; without it
    // the same wish is sent as false.
    await expect
      .poll(() => received)
      .toMatchObject([{ lines: [{ sellingPrice: "50", keepExistingPrice: batchPricing }] }]);
  },
);

// The form shows 6 × 40 = 240.00, while the list of receipts gives 252.00 for the id that was just
// posted. The user is told both sums.
test("a delivery that is booked at another sum than was shown says so", async () => {
  testServer({
    ...shop,
    "POST /api/v1/purchasing/orders/o1/receive": DELIVERY,
    "GET /api/v1/purchasing/receipts": { items: [{ id: DELIVERY.id, amountPayable: "252.00" }] },
  });
  await openPage("/purchase-orders/o1/receive");
  await post.click();
  await expect.element(page.getByText("GRN-3 comes to ₹252.00, not ₹240.00", { exact: false })).toBeVisible();
});

test("a delivery without an order can still take one over, and give it back", async () => {
  // Since the search, another counter has received five.
  const now = { ...ORDER, lines: [orderLine("sugar", "10", "9")] };
  // The list still counts 6 outstanding, which is what the button says. The order is read again
  // when it is picked, and 10 ordered less 9 received leaves 1.
  testServer({ ...shop, "GET /api/v1/purchasing/orders/o1": now });
  await openPage("/purchase-orders/receive");
  await page.getByRole("button", { name: "Choose a purchase order…" }).click();
  await userEvent.keyboard("PO-7");
  await page.getByRole("button", { name: /6 still outstanding/ }).click();
  await expect.element(page.getByLabelText("Receive now - sugar")).toHaveValue("1");
  await expect.element(post).toBeEnabled();
  await page.getByRole("button", { name: "Not against an order" }).click();
  // Lines that the order brought along, and that nobody has touched, go away with it.
  await expect.element(page.getByText("Nothing on this delivery yet.", { exact: false })).toBeVisible();
});

// A refusal must not tie the form to its first order. After the change, the post goes to the
// second order with that order's line alone.
test("goods that are refused on one order come in on the one that is picked instead", async () => {
  const other = { ...ORDER, id: "o2", poNumber: "PO-8", lines: [orderLine("tea", "3", "0")] };
  const received: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/purchasing/orders": { items: [ORDER, other], nextCursor: null },
    "GET /api/v1/purchasing/orders/o2": other,
    "POST /api/v1/purchasing/orders/o1/receive": new Refused(422, "The invoice is known"),
    "POST /api/v1/purchasing/orders/o2/receive": (input) => {
      received.push(input);
      return DELIVERY;
    },
  });
  await openPage("/purchase-orders/receive");
  // Used twice: the button is there again once the first order has been given back.
  const choose = page.getByRole("button", { name: "Choose a purchase order…" });
  await choose.click();
  await userEvent.keyboard("PO-");
  await page.getByRole("button", { name: /PO-7/ }).click();
  await post.click();
  await expect.element(page.getByText("The invoice is known")).toBeVisible();

  await page.getByRole("button", { name: "Not against an order" }).click();
  await choose.click();
  await userEvent.keyboard("PO-");
  await page.getByRole("button", { name: /PO-8/ }).click();
  await post.click();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  // A single line of tea, 3 ordered less 0 received. Sugar left over from the first order would
  // make the array too long.
  expect(received).toMatchObject([{ lines: [{ purchaseOrderLineId: "tea", quantityReceived: "3" }] }]);
});

test("goods that are scanned while their order is still being read are counted", async () => {
  const reading = heldBack();
  const order = "GET /api/v1/purchasing/orders/o1";
  const server = testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, barcode: "8900000000024" }], nextCursor: null },
    // The order is answered when the test lets go, which leaves the page in its waiting state for
    // the scans.
    [order]: () => reading.wait.then(() => ORDER),
  });
  await openPage("/purchase-orders/o1/receive");
  // Once the server has been asked, the page is surely waiting. Scanning earlier could miss the
  // state that this test is about.
  await expect.poll(() => server.asked).toContain(order);
  scan("8900000000024");
  scan("8900000000024");
  reading.letGo();
  // Two scans make 2. The 6 that the order proposes is neither kept nor added to, which would give
  // 8.
  await expect.element(page.getByLabelText("Receive now - sugar")).toHaveValue("2");
});

test("goods that are scanned before their order is picked out are not on top of it", async () => {
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, barcode: "8900000000024" }], nextCursor: null },
  });
  await openPage("/purchase-orders/receive");
  await page.getByRole("button", { name: "Choose a purchase order…" }).click();
  await userEvent.keyboard("PO-7");
  const order = page.getByRole("button", { name: /PO-7/ });
  await expect.element(order).toBeVisible();
  // Has to stand before the click, or the order could be read before the scan.
  const answer = holdRequests("/orders/o1");
  await order.click();
  scan("8900000000024");
  const sugar = page.getByLabelText("Receive now - sugar");
  // The order is not there yet, so the scan makes a line of its own.
  await expect.element(sugar).toHaveValue("1");
  answer();
  // Flour comes from the order alone, so its line shows that the order has arrived. Without this
  // wait, the checks below could pass on the scanned line as it stood before.
  await expect.element(page.getByLabelText("Receive now - flour")).toBeVisible();
  // The scanned line and the order's line have become one. Its quantity stays at the 1 that was
  // counted, not 6 and not 7.
  expect(sugar.elements()).toHaveLength(1);
  await expect.element(sugar).toHaveValue("1");
});

test("goods come in on the order that was picked last, whichever is read first", async () => {
  const other = { ...ORDER, id: "o2", poNumber: "PO-8", lines: [orderLine("tea", "3", "0")] };
  const server = testServer({
    ...shop,
    "GET /api/v1/purchasing/orders": { items: [ORDER, other], nextCursor: null },
    "GET /api/v1/purchasing/orders/o2": other,
    "POST /api/v1/purchasing/orders/o2/receive": DELIVERY,
  });
  await openPage("/purchase-orders/receive");
  // The first order's request is held and the second's is not, so the answers come in the opposite
  // order to the picks.
  const answer = holdRequests("/orders/o1");
  for (const name of [/PO-7/, /PO-8/]) {
    await page.getByRole("button", { name: "Choose a purchase order…" }).click();
    await userEvent.keyboard("PO-");
    await page.getByRole("button", { name }).click();
  }
  await expect.element(page.getByLabelText("Receive now - tea")).toHaveValue("3");
  answer();
  // The late reading has to reach the server before the post, or its effect on the form would go
  // untested.
  await expect.poll(() => server.asked).toContain("GET /api/v1/purchasing/orders/o1");
  // The second order's receive route is the one that has an answer here, so the notice of a saved
  // delivery shows where the goods went.
  await post.click();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
});

// Nothing was typed, so leaving asks no question and keeps no draft. Coming back shows what the
// order says now, not the 6 from before.
test("what another counter took in meanwhile is not offered again", async () => {
  const server = testServer(shop);
  const { router } = await openPage("/purchase-orders/o1/receive");
  const sugar = page.getByLabelText("Receive now - sugar");
  await expect.element(sugar).toHaveValue("6");
  await router.navigate("/purchase-orders");
  await expect.element(page.getByRole("heading", { name: "Purchase Orders" })).toBeVisible();

  const isReceived = { ...ORDER, lines: [orderLine("sugar", "10", "9")] };
  // This replaces the whole table of answers, so the common ones are spread in again. The change
  // method used elsewhere names just the routes that differ.
  server.answers = { ...shop, "GET /api/v1/purchasing/orders/o1": isReceived };
  await router.navigate("/purchase-orders/o1/receive");
  await expect.element(sugar).toHaveValue("1");
});

// The first post is refused and the delivery stays open. Before the second, the order is found to
// have moved on, from 4 received to 9 of 10, and the user is asked. Going back sends nothing, and
// the question comes again with the next post.
test("a delivery that another counter is taking in too comes in twice only when someone says so", async () => {
  const received: unknown[] = [];
  const server = testServer({
    ...shop,
    "POST /api/v1/purchasing/orders/o1/receive": new Refused(422, "The invoice is known"),
  });
  await openPage("/purchase-orders/o1/receive");
  await post.click();
  await expect.element(page.getByText("The invoice is known")).toBeVisible();
  server.change({
    "GET /api/v1/purchasing/orders/o1": { ...ORDER, lines: [orderLine("sugar", "10", "9")] },
    "POST /api/v1/purchasing/orders/o1/receive": (input) => {
      received.push(input);
      return DELIVERY;
    },
  });
  await post.click();
  await expect.element(page.getByText("sugar 9 / 10", { exact: false })).toBeVisible();
  await page.getByRole("button", { name: "Back to the delivery" }).click();
  await expect.element(post).toBeEnabled();
  // The refused attempt is not in this list, as the handler that fills it was put in place
  // afterwards.
  expect(received).toEqual([]);
  await post.click();
  await page.getByRole("button", { name: "Post mine as well" }).click();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  // The answer to the second question lets exactly one delivery through.
  expect(received).toHaveLength(1);
});

// A row holds the end of the test's name, the server's answer for the order, and the text that
// stands in place of the form.
test.each([
  ["cannot be read", new Refused(500, "The server stumbled"), "Retry"],
  ["is cancelled", { ...ORDER, status: "cancelled" }, "PO-7 · Cancelled"],
] as const)("an order that %s opens no form: the goods would come in beside it", async (_, order, told) => {
  testServer({ ...shop, "GET /api/v1/purchasing/orders/o1": order });
  await openPage("/purchase-orders/o1/receive");
  await expect.element(page.getByText(told)).toBeVisible();
  // A query looks once and does not wait. It has to follow the visible text, as a page that is
  // still loading has no post button either.
  expect(post.query()).toBeNull();
});

// The order is good when the form opens and cancelled when it is posted. What was counted must
// survive that and come in on the route for deliveries without an order.
test("goods whose order is cancelled while they are counted come in without it", async () => {
  const received: unknown[] = [];
  const server = testServer({
    ...shop,
    "GET /api/v1/suppliers/mill": MILL,
    "POST /api/v1/purchasing/orders/o1/receive": new Refused(409, "The order is cancelled"),
    "POST /api/v1/purchasing/receipts": (input) => {
      received.push(input);
      return DELIVERY;
    },
  });
  await openPage("/purchase-orders/o1/receive");
  await expect.element(page.getByLabelText("Receive now - sugar")).toHaveValue("6");
  const withoutIt = page.getByRole("button", { name: "Not against an order" });
  // An order that the address names cannot be given up at will. The way out appears after the
  // server has refused the post.
  expect(withoutIt.query()).toBeNull();
  const cancelled = { ...ORDER, status: "cancelled" };
  // The answer for the order is changed before the post, so that a new reading agrees with the
  // refusal.
  server.change({ "GET /api/v1/purchasing/orders/o1": cancelled });
  await post.click();
  await expect.element(page.getByText("The order is cancelled")).toBeVisible();
  await withoutIt.click();
  await post.click();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  // Ordered at 40 and 5 % GST, of which this shop gets nothing back.
  expect(received).toMatchObject([
    { supplierId: MILL.id, lines: [{ itemId: "sugar", quantityReceived: "6", unitCost: "42" }] },
  ]);
});

test("goods of another branch are not taken into this counter's own", async () => {
  testServer(shop);
  await openPage("/purchase-orders/o1/receive");
  await expect.element(post).toBeVisible();
  // The form is open already when the branch changes. The view is on one branch and the device
  // belongs to another, which replaces the form by a notice.
  branchViewStore.setState({ selection: "b2", deviceBranchId: "b1" });
  // The store is shared by the tests of this file. Registered this way, it is put back also when
  // the check below fails.
  onTestFinished(() => branchViewStore.setState({ selection: null, deviceBranchId: null }));
  await expect.element(page.getByText("first choose your branch", { exact: false })).toBeVisible();
});

test("a half-entered delivery is asked for before it is lost, a posted one takes nobody away from a customer", async () => {
  const posted = heldBack();
  testServer({
    ...shop,
    "POST /api/v1/purchasing/orders/o1/receive": () => posted.wait.then(() => DELIVERY),
  });
  const { path, router } = await openPage("/purchase-orders/o1/receive");
  await page.getByLabelText("Receive now - sugar").fill("5");
  // Not awaited, because the question holds the navigation up and the test has to go on to answer
  // it.
  void router.navigate("/purchases");
  await page.getByRole("button", { name: "Keep editing" }).click();
  expect(path()).toBe("/purchase-orders/o1/receive");

  await post.click();
  // The post is under way and its answer is held. Leaving now asks nothing, so this navigation can
  // be awaited.
  await router.navigate("/purchase-orders");
  await expect.element(page.getByRole("heading", { name: "Purchase Orders" })).toBeVisible();
  posted.letGo();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  // In the first test a saved delivery leads to the purchases. Here the user has moved on before
  // the answer came, and the page stays where it is.
  expect(path()).toBe("/purchase-orders");
});

test("a half-entered delivery is there again for whoever comes back, unless it was discarded", async () => {
  testServer(shop);
  const { router } = await openPage("/purchase-orders/o1/receive");
  const sugar = page.getByLabelText("Receive now - sugar");
  // Serves for leaving an untouched form, where no question comes up. The discarding below clicks
  // through the question instead.
  const leave = async () => {
    await router.navigate("/purchase-orders");
    await expect.element(page.getByRole("heading", { name: "Purchase Orders" })).toBeVisible();
  };
  await sugar.fill("5");
  void router.navigate("/purchase-orders");
  await page.getByRole("button", { name: translate("settings.unsaved.leave") }).click();
  await expect.element(page.getByRole("heading", { name: "Purchase Orders" })).toBeVisible();
  await router.navigate("/purchase-orders/o1/receive");
  // The typed 5 was given up, so the order's own 6 is proposed again.
  await expect.element(sugar).toHaveValue("6");

  // As it stands after a power cut, or a sign-out.
  const left = {
    order: ORDER,
    lines: [{ ...receiptLineFromOrderLine(orderLine("sugar", "10", "4")), quantity: "2" }],
  };
  await leave();
  // The stored draft holds just an order and its lines, and the form has to open without the other
  // fields. Its quantity of 2 differs from the 6 that the order would propose, so the check shows
  // which of the two was used.
  localStorage.setItem(
    "tobrenk.work.t1.u1.delivery.left",
    JSON.stringify({ draft: left, at: "2026-06-12T05:00:00Z" }),
  );
  // The address names no order; the draft brings its own.
  await router.navigate("/purchase-orders/receive");
  await expect.element(sugar).toHaveValue("2");
  await expect.element(page.getByText("As you left it on 12 Jun 2026", { exact: false })).toBeVisible();
});

test("whoever has gone on is told of a delivery whose order could not be read again", async () => {
  const server = testServer(shop);
  const { router } = await openPage("/purchase-orders/o1/receive");
  await expect.element(post).toBeEnabled();
  // Set after the form has opened, so that it catches the new reading that the post begins with
  // and not the first one.
  const answer = holdRequests("/orders/o1");
  await post.click();
  await router.navigate("/purchase-orders");
  await expect.element(page.getByRole("heading", { name: "Purchase Orders" })).toBeVisible();
  // Has to come before the request is let go: the held request then meets this refusal and not the
  // order. The message still reaches the user, whose form is gone.
  server.change({ "GET /api/v1/purchasing/orders/o1": new Refused(422, "The books are closed") });
  answer();
  await expect.element(page.getByText("The books are closed")).toBeVisible();
});

test("a payment is not changed any more while its delivery is being posted", async () => {
  const posted = heldBack();
  testServer({
    ...shop,
    "POST /api/v1/purchasing/orders/o1/receive": () => posted.wait.then(() => DELIVERY),
    "POST /api/v1/accounting/payables/mill/payments": new Refused(422, "Cash is short"),
  });
  await openPage("/purchase-orders/o1/receive");
  await page.getByRole("switch", { name: "Record a payment" }).click();
  const amount = page.getByLabelText("Amount paid");
  await amount.fill("100");
  // The shortcut leaves the focus in the amount, where a further key would land.
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByRole("button", { name: /Saving…/ })).toBeVisible();
  // A field that still took input would now read 1000, while 100 is on its way.
  await userEvent.keyboard("0");
  await expect.element(amount).toHaveValue("100");
  posted.letGo();
  await expect.element(page.getByText("Cash is short")).toBeVisible();
  // There it can be typed on.
  await expect.element(amount).toHaveFocus();
});

// One long run on a single page, so that the effects of earlier scans are there for the later
// ones. The two quantities are followed throughout, sugar first and salt second.
test("scans come in their turn, wherever they land: cartons count in full, an unknown code spoils nothing", async () => {
  const salt = { ...SUGAR, id: "salt", name: "Salt", barcode: "8900000000017", itemUnits: [] };
  // A carton has a code of its own and counts as 12 pieces of sugar.
  const carton = { ...SUGAR.itemUnits?.[0], barcode: "18900000000014", factorToPrimary: "12" };
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": {
      items: [{ ...SUGAR, barcode: "8900000000024", itemUnits: [carton] }, salt],
      nextCursor: null,
    },
  });
  await openPage("/purchase-orders/receive");
  await expect.element(page.getByRole("combobox", { name: /^Add an item/ })).toBeVisible();
  // Reads the quantities straight from the page, in the order in which the lines stand there.
  const quantities = () =>
    [...document.querySelectorAll<HTMLInputElement>("[data-line-quantity]")].map(({ value }) => value);

  scan("8999999999999");
  scan(carton.barcode);
  scan(salt.barcode);
  // Three scans, two lines: the unknown code makes none, and it does not keep the codes behind it
  // from being counted.
  await expect.poll(quantities).toEqual(["12", "1"]);
  await page.getByRole("textbox", { name: "Qty", exact: true }).click();
  // The quantity box belongs to what was scanned last. The 5 replaces the salt's 1 and is not
  // added to it.
  await userEvent.keyboard("5");
  await expect.poll(quantities).toEqual(["12", "5"]);
  // A scanner never follows a hand as fast as its own keys.
  await rest();
  // A single piece on top of the carton: 12 + 1 = 13.
  scan("8900000000024");
  await expect.poll(quantities).toEqual(["13", "5"]);
  // With the focus in a quantity, a code is still a scan. It makes 5 + 1 = 6 and leaves no digits
  // in the field.
  await page.getByLabelText("Receive now - Salt").click();
  scan(salt.barcode);
  await expect.poll(quantities).toEqual(["13", "6"]);

  await page.getByLabelText("Supplier invoice no.").click();
  // Arrives as fast as an item's code, but belongs to no item, so it stays in the field as the
  // invoice number.
  scan("INV-2026-118");
  const invoice = page.getByLabelText("Supplier invoice no.");
  await expect.element(invoice).toHaveValue("INV-2026-118");
  await expect.element(invoice).toHaveFocus();
  await rest();
  scan(salt.barcode);
  await expect.poll(quantities).toEqual(["13", "7"]);
  // The salt's code was typed into the same field. It was counted there, and the invoice number
  // stands as it was.
  await expect.element(invoice).toHaveValue("INV-2026-118");
  // How many there are of an unknown thing changes no line.
  await rest();
  scan("8999999999999");
  await page.getByRole("textbox", { name: "Qty", exact: true }).fill("30");
  await rest();
  // The 30 has gone nowhere: it changed neither line and does not wait for the next scan either,
  // which adds just 1.
  scan("8900000000024");
  await expect.poll(quantities).toEqual(["14", "7"]);
});

// Two goods come too late for the delivery. Salt is found while the post is still running, pepper
// after it has been answered; the user is told of both by name and quantity.
test("goods that are scanned while their delivery is being posted are named: it is without them", async () => {
  const salt = { ...SUGAR, id: "salt", name: "Salt", barcode: "8900000000017", itemUnits: [] };
  const pepper = { ...salt, id: "pepper", name: "Pepper", barcode: "8900000000024" };
  const { wait: isPosting, letGo: answer } = heldBack();
  const received: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [salt, pepper], nextCursor: null },
    "POST /api/v1/purchasing/orders/o1/receive": async (input) => {
      // Noted before the wait, so that the test can tell when the request has arrived and scan
      // after that.
      received.push(input);
      await isPosting;
      return DELIVERY;
    },
  });
  await openPage("/purchase-orders/o1/receive");
  await post.click();
  await expect.poll(() => received.length).toBe(1);
  scan(salt.barcode);
  await expect.element(page.getByLabelText("Receive now - Salt")).toHaveValue("1");
  // Set after the salt's line has appeared; earlier it would have held the salt's lookup too.
  const find = holdRequests("/inventory/items");
  scan(pepper.barcode);
  answer();
  await expect.element(page.getByText(/^GRN-3 was being saved already.*: Salt 1$/)).toBeVisible();
  // Found when its screen is long gone.
  find();
  await expect.element(page.getByText(/^GRN-3 was being saved already.*: Pepper 1$/)).toBeVisible();
});

test("a supplier who is entered before a scan is kept, also where the scanner pauses in its code", async () => {
  const salt = { ...SUGAR, id: "salt", name: "Salt", barcode: "8900000000017", itemUnits: [] };
  testServer({ ...shop, "GET /api/v1/inventory/items": { items: [salt], nextCursor: null } });
  // The supplier's search stays without an answer until after the scan, so the choice made with
  // Enter is still open when the code comes in.
  const find = holdRequests("/suppliers");
  await openPage("/purchase-orders/receive");
  await expect.element(page.getByRole("combobox", { name: "Supplier" })).toHaveFocus();
  // A save without a supplier is stopped with a message, and the typing that follows still goes
  // into the supplier's field.
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByText("Choose the supplier first.")).toBeVisible();

  await userEvent.keyboard(`${MILL.name.slice(0, 4)}{Enter}`);
  const began = performance.now();
  // The two parts together are one code, 89000 and 00000017. The time is passed along, so that the
  // second part counts as typed 250 ms after the first.
  typeAtOnce([..."89000"], began);
  // Longer than a hand rests before the search is asked.
  await new Promise((resolve) => setTimeout(resolve, 250));
  typeAtOnce([..."00000017", "Enter"], began + 250);
  find();
  await expect.element(page.getByLabelText("Receive now - Salt")).toHaveValue("1");
  // The button to change the supplier shows that one is chosen: the scan has neither replaced the
  // typed name nor dropped the choice.
  await expect.element(page.getByRole("button", { name: "Change" })).toBeVisible();
});

test("what was ordered is counted by scanning it, and a cost that nobody has said is asked for", async () => {
  const received: { lines: object[] }[] = [];
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: [...permissions, "billing.margin.view"] },
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, barcode: "8900000000024" }], nextCursor: null },
    "POST /api/v1/purchasing/orders/o1/receive": (input) => {
      received.push(input as (typeof received)[number]);
      return DELIVERY;
    },
  });
  await openPage("/purchase-orders/o1/receive");
  const arrived = page.getByLabelText("Receive now - sugar");
  await expect.element(arrived).toHaveValue("6");
  // What the order proposes is no count, also where the code lands in it.
  await arrived.click();
  // The first scan starts the count at 1 in place of the proposed 6, and the second makes it 2.
  // Digits of the code do not stay in the field that has the focus.
  scan("8900000000024");
  scan("8900000000024");
  await expect.element(arrived).toHaveValue("2");

  const cost = page.getByLabelText("Unit cost - sugar");
  await cost.fill("");
  // An empty cost stops the post and takes the focus. A 0 is an answer, as below, and is sent as
  // it stands.
  await post.click();
  await expect.element(cost).toHaveFocus();
  expect(received).toEqual([]);
  await cost.fill("0");
  await post.click();
  // Two scans out of 6 raise no question, unlike the single scan in the next test.
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  expect(received[0]?.lines).toMatchObject([{ quantityReceived: "2", unitCost: "0" }]);
});

// One scan of a line with 6 outstanding can mean one piece or the whole line, so the post asks. A
// number from the keyboard settles it.
test("what was scanned once may have been ticked off; a number typed by hand was counted, be it the same", async () => {
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, barcode: "8900000000024" }], nextCursor: null },
    "POST /api/v1/purchasing/orders/o1/receive": DELIVERY,
  });
  await openPage("/purchase-orders/o1/receive");
  const arrived = page.getByLabelText("Receive now - sugar");
  await expect.element(arrived).toHaveValue("6");
  scan("8900000000024");
  await expect.element(arrived).toHaveValue("1");
  await post.click();
  await expect.element(page.getByText("Scanned only once: sugar 1 of 6")).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await arrived.click();
  // The value stays 1. What differs is that a hand has entered it, so the same post now goes
  // through without the question.
  await userEvent.keyboard("1");
  await post.click();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
});

test("what is counted in its line before its scan has found it is counted once, be it the number that stood there", async () => {
  const { wait, letGo } = heldBack();
  const items = { items: [{ ...SUGAR, barcode: "8900000000024" }], nextCursor: null };
  // The lookup of the scanned code is held, so that the line can be corrected before the scan has
  // found it.
  testServer({ ...shop, "GET /api/v1/inventory/items": () => wait.then(() => items) });
  await openPage("/purchase-orders/o1/receive");
  const arrived = page.getByLabelText("Receive now - sugar");
  await expect.element(arrived).toHaveValue("6");
  scan("8900000000024");
  await rest();
  // A slip beside the search, seen and mended in the line.
  await page.getByRole("textbox", { name: "Qty", exact: true }).fill("9");
  // By way of 5 the field ends at the 6 that was proposed. It has been typed now and counts as a
  // count, though the number is the same.
  await arrived.fill("5");
  await arrived.fill("6");
  letGo();
  // Gives the late scan time to do its work. The field reads 6 already, so without the pause the
  // check would pass before anything could go wrong.
  await rest();
  // The scan adds nothing and the 9 from the quantity box is not applied.
  await expect.element(arrived).toHaveValue("6");
  scan("8900000000024");
  // The typed 6 is a count that a new scan adds to; a mere proposal would have been replaced by 1.
  await expect.element(arrived).toHaveValue("7");
});

test("a cost that is read late is typed over, not typed on", async () => {
  const salt = { ...SUGAR, id: "salt", name: "Salt", barcode: "8900000000017", itemUnits: [] };
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: [...permissions, "billing.margin.view"] },
    "GET /api/v1/inventory/items": (_body, _headers, query) => ({
      items: [query.has("ids") ? { ...salt, lastPurchasePrice: "40.00" } : salt],
      nextCursor: null,
    }),
  });
  await openPage("/purchase-orders/receive");
  await expect.element(page.getByRole("combobox", { name: /^Add an item/ })).toBeVisible();
  // Holds the second lookup alone, so the line is there while its cost is still on the way.
  const answer = holdRequests("ids=");
  scan(salt.barcode);
  const cost = page.getByLabelText("Unit cost - Salt");
  await cost.click();
  answer();
  // 40.00 with 5 % GST. It arrives in a field that has the focus already, and the next keys must
  // replace it: 38, not 4238.
  await expect.element(cost).toHaveValue("42");
  await userEvent.keyboard("38");
  await expect.element(cost).toHaveValue("38");
});

test("the supplier is chosen last: proposed costs are quoted as he does it, and a low MRP is asked about", async () => {
  // With this registration the cost is proposed before tax, at 40. In the test above, the common
  // settings give 42 for the same price.
  const company = { gstin: "29AAAAA0000A1Z5", gstRegistrationType: "regular" };
  const salt = { ...SUGAR, id: "salt", name: "Salt", barcode: "8900000000017", itemUnits: [] };
  const prices = { lastPurchasePrice: "40.00", mrp: "60.00", sellingPrice: "55.00" };
  const received: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: [...permissions, "billing.margin.view"] },
    "GET /api/v1/settings": { ...SETTINGS, company },
    "GET /api/v1/suppliers": { items: [{ ...MILL, purchasePriceIncludesGst: true }], nextCursor: null },
    "GET /api/v1/inventory/items": { items: [{ ...salt, ...prices }], nextCursor: null },
    "POST /api/v1/purchasing/receipts": (input) => {
      received.push(input);
      return DELIVERY;
    },
  });
  await openPage("/purchase-orders/receive");
  await expect.element(page.getByRole("combobox", { name: /^Add an item/ })).toBeVisible();
  scan(salt.barcode);
  const cost = page.getByLabelText("Unit cost - Salt");
  await expect.element(cost).toHaveValue("40");
  await page.getByLabelText("Supplier", { exact: true }).fill("mill");
  await page.getByRole("option", { name: MILL.name }).click();
  // This supplier quotes with GST, so the proposed 40 turns into 40 × 1.05 = 42 when he is chosen.
  await expect.element(cost).toHaveValue("42");
  await page.getByRole("button", { name: "Columns" }).click();
  // The MRP is among the columns that are hidden at first and has to be switched on before it can
  // be typed.
  await page.getByRole("dialog").getByText("MRP").click();
  await userEvent.keyboard("{Escape}");
  await page.getByLabelText("MRP - Salt").fill("50");
  await post.click();
  await expect.element(page.getByText(/sells at ₹55\.00, above this MRP of ₹50\.00/)).toBeVisible();
  // The question comes before the request: an MRP of 50 lies below the selling price of 55, and
  // nothing is sent until somebody has agreed.
  expect(received).toEqual([]);
  await page.getByRole("button", { name: "Save all the same" }).click();
  await expect.poll(() => received).toMatchObject([{ lines: [{ unitCost: "42", mrp: "50" }] }]);
});

// Sugar is scanned once out of 6 and salt not at all. One answer sends the scanned 1 and leaves
// the salt out; the other sends the 6 and the 3 of the order.
test.each([
  ["No, only what was scanned", [{ purchaseOrderLineId: "sugar", quantityReceived: "1" }]],
  [
    "Yes, as ordered",
    [
      { purchaseOrderLineId: "sugar", quantityReceived: "6" },
      { purchaseOrderLineId: "salt", quantityReceived: "3" },
    ],
  ],
])("goods of an order that nobody scanned, or only once, are asked about: %s", async (answer, lines) => {
  const received: { lines: object[] }[] = [];
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, barcode: "8900000000024" }], nextCursor: null },
    "GET /api/v1/purchasing/orders/o1": {
      ...ORDER,
      lines: [...ORDER.lines, orderLine("salt", "3", "0")],
    },
    "POST /api/v1/purchasing/orders/o1/receive": (input) => {
      received.push(input as (typeof received)[number]);
      return DELIVERY;
    },
  });
  await openPage("/purchase-orders/o1/receive");
  // Waits for the order's lines, so that the scan meets a proposal.
  await expect.element(page.getByLabelText("Receive now - salt")).toHaveValue("3");
  scan("8900000000024");
  await expect.element(page.getByLabelText("Receive now - sugar")).toHaveValue("1");
  await post.click();
  // Flour is not named: nothing of it was outstanding, so there was nothing to scan.
  const question = page.getByText("Nobody has scanned: salt. Scanned only once: sugar 1 of 6");
  await expect.element(question).toBeVisible();
  expect(received).toEqual([]);
  await page.getByRole("button", { name: answer }).click();
  await expect.element(page.getByText("GRN-3 saved")).toBeVisible();
  expect(received[0]?.lines).toMatchObject(lines);
});

test("costs are typed from top to bottom, and one that is no amount says why", async () => {
  testServer({
    ...shop,
    "GET /api/v1/purchasing/orders/o1": { ...ORDER, lines: [...ORDER.lines, orderLine("salt", "3", "0")] },
  });
  await openPage("/purchase-orders/o1/receive");
  await page.getByLabelText("Unit cost - sugar").click();
  // Enter and the arrows move between the lines within the cost column: 41 for sugar, 42.125 for
  // flour, 43 for salt, and back up to flour. A cost that stood there is typed over.
  await userEvent.keyboard("41{Enter}42.125{ArrowDown}43{ArrowUp}");
  await expect.element(page.getByLabelText("Unit cost - flour")).toHaveFocus();
  await expect.element(page.getByText("Unit cost: two decimals at most", { exact: false })).toBeVisible();
  // One cost with three decimals holds the delivery, even on the flour line with its quantity of
  // 0.
  await expect.element(post).toBeDisabled();
  // The first Enter goes to salt, and the second leaves the last line for the search.
  await userEvent.keyboard("42.12{Enter}{Enter}");
  await expect.element(page.getByRole("combobox", { name: "Add an item that arrived..." })).toHaveFocus();
  const costs = ["sugar", "flour", "salt"].map((name) => page.getByLabelText(`Unit cost - ${name}`));
  // The fallback is there for the type of an indexed read; three costs meet three fields.
  for (const [place, cost] of ["41", "42.12", "43"].entries())
    await expect.element(costs[place] ?? post).toHaveValue(cost);
});

test("an MRP that cannot be read holds the delivery, also in a column that was hidden", async () => {
  testServer({ ...shop, "GET /api/v1/purchasing/orders/o1": ORDER });
  await openPage("/purchase-orders/o1/receive");
  const mrp = page.getByLabelText("MRP - sugar");
  // Turns the column on or off, whichever it is not at the moment.
  const column = async () => {
    await page.getByRole("button", { name: "Columns" }).click();
    await page.getByRole("dialog").getByText("MRP").click();
    await userEvent.keyboard("{Escape}");
  };
  await expect.element(page.getByLabelText("Unit cost - sugar")).toBeVisible();
  // Counting elements does not wait, so the table has to be visible first, as it is by the line
  // above.
  if (mrp.elements().length === 0) await column();
  await mrp.fill("24,50");
  await column();
  await expect.element(mrp).not.toBeInTheDocument();
  // The save brings the hidden column back and puts the focus on the faulty field. The comma is
  // still there as typed, for the user to correct.
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(mrp).toHaveFocus();
  await expect.element(mrp).toHaveValue("24,50");
});

test("whoever may not see costs is asked only for goods that the shop has never bought", async () => {
  const hidden = { ...SUGAR, purchasePrice: undefined, lastPurchasePrice: undefined, itemUnits: [] };
  const tea = { ...hidden, id: "tea", name: "Tea", barcode: "8900000000017" };
  const salt = { ...hidden, id: "salt", name: "Salt", barcode: "8900000000031" };
  // One page of an item's stock movements. A cursor says that an older page follows.
  const movements = (reason: string, nextCursor: string | null = null) => ({
    items: [{ reason }],
    nextCursor,
  });
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [tea, salt], nextCursor: null },
    "GET /api/v1/inventory/items/tea/stock-movements": (_body, _headers, query) =>
      query.has("cursor") ? movements("purchase_receipt") : movements("sale", "older"),
    "GET /api/v1/inventory/items/salt/stock-movements": movements("opening_balance"),
  });
  await openPage("/purchase-orders/receive");
  await expect.element(page.getByRole("combobox", { name: /^Add an item/ })).toBeVisible();
  scan(tea.barcode);
  scan(salt.barcode);
  // Tea has been bought before, so its hidden last price will do. Salt has nothing but an opening
  // balance, so its cost has to be typed and the field is marked as invalid.
  await expect.element(page.getByText("At the last price")).toBeVisible();
  await expect.element(page.getByLabelText("Unit cost - Tea")).not.toHaveAttribute("aria-invalid", "true");
  await expect.element(page.getByLabelText("Unit cost - Salt")).toHaveAttribute("aria-invalid", "true");
});
