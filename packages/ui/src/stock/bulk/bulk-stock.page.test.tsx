/*
 * Drives the bulk stock screen in a browser with real key presses and scans against a server of
 * prepared answers. The tests open it through openBulkStock, which gathers the adjustments in the
 * order they arrive, and judge mostly by the amounts and idempotency keys found there. Answers can
 * be swapped or held back while a test runs, which is how lost answers, slow lookups and sales in
 * between are played. The sums rest on a stock of 12.5 for Sugar: set to 10, it is booked as -2.5.
 */
import "#ui/kit/theme/index.css";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import type { DeviceState } from "#shared/sync/device-state.ts";
import { heardFrom } from "#ui/data/device-state.ts";
import { clerk, holdAnswers, openFrame } from "#ui/frame/test-frame.tsx";
import { SUGAR } from "#ui/items/form/item.fixture.ts";
import { rest, scan, typeAtOnce } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { holdRequests, Refused, seeNotice } from "#ui/testing/test-page.tsx";
import { BulkStockScreen } from "./bulk-stock-screen.tsx";

/**
 * Differs from Sugar only in id, name and codes; all else, the stock included, is the same unless
 * a test replaces it.
 */
const SALT = { ...SUGAR, id: "salt", name: "Salt", itemCode: "ITM-0008", barcode: "89030001" };
const press = (keys: string) => userEvent.keyboard(keys);

// What the test before has left half done would be brought back.
beforeEach(() => localStorage.clear());

interface Adjustment {
  qtyDelta: string;
  note: string | null;
  idempotencyKey: string;
}

/**
 * Opens the item list first and goes on to the bulk screen from there, because the ids are handed
 * over in the state of the navigation. Adjustments of both items end in the one array, so their
 * order across items can be checked.
 */
async function openBulkStock(answer: (body: Adjustment) => object, itemIds: string[] = []) {
  await page.viewport(1366, 768);
  const sent: Adjustment[] = [];
  const adjust = (body: unknown) => {
    // Recorded before the answer is made, so refused requests count too, and an answer that looks
    // at the length of sent finds its own request in it.
    sent.push(body as Adjustment);
    return answer(body as Adjustment);
  };
  const { server, router, path, screen } = await openFrame("/items", {
    screens: { "/items/bulk-stock": BulkStockScreen },
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["inventory.view", "inventory.stock.adjust"] },
      "GET /api/v1/inventory/items": { items: [SUGAR, SALT], nextCursor: null },
      "GET /api/v1/inventory/items/sugar/stock-movements": { items: [], nextCursor: null },
      "POST /api/v1/inventory/items/sugar/stock-adjustment": adjust,
      "POST /api/v1/inventory/items/salt/stock-adjustment": adjust,
    },
  });
  await expect.element(page.getByText("another screen")).toBeVisible();
  await router.navigate("/items/bulk-stock", { state: { itemIds } });
  // The focus shows that the screen is ready for keys; typed any earlier, they would go nowhere.
  await expect.element(page.getByRole("combobox", { name: /^Search or scan/ })).toHaveFocus();
  return { sent, server, router, path, screen };
}

test("a scan picks the item with that barcode, however fast it comes", async () => {
  const { sent } = await openBulkStock(() => ({ itemId: "salt", currentStock: "8.000" }));
  scan(SALT.barcode);
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  // The first Enter takes the 3 and goes back to the search. The second falls into the empty
  // search and must change nothing, so 3 is what gets booked.
  await press("3{Enter}{Enter}");
  await expect.element(page.getByRole("cell", { name: "Salt ITM-0008" })).toBeVisible();
  await expect.element(page.getByRole("combobox", { name: /^Search or scan/ })).toHaveFocus();
  const update = page.getByRole("button", { name: /^Update 1 item/ });
  await seeNotice(page.getByText("1 updated", { exact: true }), update.click());
  expect(sent).toMatchObject([{ qtyDelta: "3", note: null }]);
});

test("behind a count in the last row a name is typed into the search", async () => {
  await openBulkStock(() => ({}));
  scan(SALT.barcode);
  const quantity = page.getByRole("textbox", { name: "Salt - Qty" });
  await quantity.click();
  // Enter in the last row leaves the table for the search, so the letters behind it must not be
  // added to the 9.
  await press("9{Enter}Tea 500 g");
  await expect.element(page.getByRole("combobox", { name: /^Search or scan/ })).toHaveValue("Tea 500 g");
  await expect.element(quantity).toHaveValue("9");
});

test("a type that is chosen behind a count is that of the next goods, and a count that cannot be read holds the update", async () => {
  const { sent } = await openBulkStock(() => ({ itemId: "salt", currentStock: "8.000" }));
  const type = page.getByRole("combobox", { name: "What this quantity does", exact: true });
  const quantity = page.getByRole("textbox", { name: "Salt - Qty" });
  scan(SALT.barcode);
  // The comma makes this a quantity that cannot be read, yet it stays in the row as it was typed.
  await press("1,2{Enter}");
  await expect.element(quantity).toHaveValue("1,2");
  // Salt is already counted by now, so its row has to keep "in" while the entry row goes over to
  // the new type.
  await type.selectOptions("Stock out");
  await expect
    .element(page.getByRole("combobox", { name: "Salt - What this quantity does" }))
    .toHaveValue("in");
  const update = page.getByRole("button", { name: /^Update/ });
  // The click posts nothing and puts the focus into the faulty row instead.
  await update.click();
  await expect.element(quantity).toHaveFocus();
  expect(sent).toEqual([]);
  // Replaces the old text as a whole: 12 is booked, and not something that still begins with 1,2.
  await press("12");
  await seeNotice(page.getByText("1 updated", { exact: true }), update.click());
  expect(sent).toMatchObject([{ qtyDelta: "12" }]);
});

// The keys go in pairs, a code and then its quantity, where an empty quantity leaves what the scan
// itself counted. A box holds 10 pieces: 6 pieces and 2 boxes make 26, and 1 + 1 + 10 + 1 make 13.
// Boxes alone stay boxes, with their pack id. Found again, 12 and 5 make 17, while the 4 belongs
// to Salt.
test.each([
  ["boxes are booked as boxes", ["8902", "2"], { qtyDelta: "2", packId: "p1" }],
  ["pieces and boxes add up in pieces", ["8901", "6", "8902", "2"], { qtyDelta: "26" }],
  [
    "what is found again adds to what was typed",
    ["8901", "12", "89030001", "4", "8901", "5"],
    { qtyDelta: "17" },
  ],
  [
    "the scanner alone counts each piece",
    ["8901", "", "8901", "", "8902", "", "8901", ""],
    { qtyDelta: "13" },
  ],
])("%s", async (_, keys, booked) => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "32.5" }));
  const box = { packId: "p1", unitId: "box", code: "box", factorToPrimary: "10" };
  const items = { items: [{ ...SUGAR, sellableUnits: [box] }, SALT], nextCursor: null };
  server.change({ "GET /api/v1/inventory/items": items });
  const quantity = page.getByRole("textbox", { name: "Qty", exact: true });
  for (const text of keys) {
    // Typed on a machine that stands still for a moment, so long a code would be read as two.
    if (text === SALT.barcode) scan(text);
    else await press(`${text}{Enter}`);
    // Even places hold codes, after which the quantity has the focus; after a quantity it is the
    // search. For a repeated text indexOf gives the first place, which is of the same kind in
    // these lists.
    const field =
      keys.indexOf(text) % 2 === 0 && text
        ? quantity
        : page.getByRole("combobox", { name: /^Search or scan/ });
    await expect.element(field).toHaveFocus();
  }
  await page.getByRole("button", { name: /^Update/ }).click();
  // Looks at the first request only, since the case with Salt posts a second one.
  await expect.poll(() => sent[0]).toMatchObject(booked);
});

test("a change whose answer was lost stays the same change, until the server has answered for it", async () => {
  let answer: object = new Refused(504, "NOT_FROM_SERVER");
  const { sent } = await openBulkStock(() => answer);
  await press("8901{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("3{Enter}");
  const update = page.getByRole("button", { name: /^Update 1 item/ });
  // The answer is swapped after each click, so the three clicks meet the 504, the 409 and the
  // success in this order.
  for (const next of [new Refused(409, "CONFLICT"), { itemId: "sugar", currentStock: "8.000" }]) {
    const count = sent.length;
    await update.click();
    await expect.poll(() => sent.length).toBe(count + 1);
    // Waits for the save to be over, since a click on a button that is switched off would send
    // nothing.
    await expect.element(update).toBeEnabled();
    answer = next;
  }
  await update.click();
  await expect.poll(() => sent.length).toBe(3);
  const [first, second, third] = sent.map(({ idempotencyKey }) => idempotencyKey);
  // Neither the silence nor the conflict may lead to a new key. With the same key a server can
  // tell a repeated request from a second delivery of 3.
  expect([second === first, third === first]).toEqual([true, true]);
});

test("typed quantities outlast a server that goes away, and nobody leaves them unasked", async () => {
  const { sent, server, router, path } = await openBulkStock(
    () => new Refused(503, "API_UNREACHABLE"),
    ["sugar"],
  );
  const quantity = page.getByRole("textbox", { name: "Sugar - Qty" });
  await quantity.fill("3");
  // From here on the item list cannot be read again, though the screen already has its items.
  server.change({ "GET /api/v1/inventory/items": new Refused(500, "INTERNAL_ERROR") });
  const reads = () => server.asked.filter((route) => route === "GET /api/v1/inventory/items").length;
  const readBefore = reads();
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  // Waits for one adjustment and for a new reading of the list, which fails. Only then does the
  // value checked below prove that a failed reading leaves the editor standing.
  await expect.poll(() => [sent.length, reads() > readBefore]).toEqual([1, true]);
  await expect.element(page.getByText("1 failed", { exact: false }).first()).toBeVisible();

  // Not awaited, because the question about leaving has to be answered first.
  void router.navigate("/reports");
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(quantity).toHaveValue("3");
  void router.navigate("/reports");
  await page.getByRole("button", { name: "Discard & leave" }).click();
  await expect.poll(path).toBe("/reports");
  // Discarding must clear the stored count as well, or the next opening would bring it back.
  expect(Object.keys(localStorage).filter((key) => /stock-count/.test(key))).toEqual([]);
});

test("what was counted while the server was away is compared with the stock it then has", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "4.000" }));
  // The list does not know the stock, but the item's own route does. The difference must come from
  // that second reading: 4 counted against 12.5 gives -8.5.
  server.change({
    "GET /api/v1/inventory/items": { items: [{ ...SUGAR, currentStock: null }], nextCursor: null },
    "GET /api/v1/inventory/items/sugar": SUGAR,
  });
  await press("8901{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("4");
  await page.getByRole("combobox", { name: "What this quantity does", exact: true }).selectOptions("Set to");
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-8.5" }]);
});

test("what a quantity does may be chosen while its item is still sought", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "4.000" }));
  server.change({ "GET /api/v1/inventory/items/sugar": SUGAR });
  // Keeps the item lookup waiting until find is called, so that both the quantity and its type are
  // entered for an item not yet known.
  const find = holdRequests("/inventory/items");
  scan("ITM-0007");
  // A pause parts the scan from the typing; without it the 4 could pass for a piece of the code.
  await rest();
  await press("4");
  // Chosen before the item is there, the type has to reach it through the object made when the
  // search began. Added as stock coming in, it would book 4 and not -8.5.
  await page.getByRole("combobox", { name: "What this quantity does", exact: true }).selectOptions("Set to");
  find();
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-8.5" }]);
});

test("what is scanned into the quantity is the next item, and loses none", async () => {
  await openBulkStock(() => ({ itemId: "sugar", currentStock: "1" }));
  const quantity = page.getByRole("textbox", { name: "Qty", exact: true });
  scan("89030001");
  await expect.element(quantity).toHaveFocus();
  // The focus is in the quantity of Salt at this moment, so the code has to be recognised as a
  // scan and not kept as a number.
  scan("ITM-0007");
  // Three rows are the heading and the two items.
  await expect.poll(() => page.getByRole("row").elements().length).toBe(3);
  // Belongs to Sugar, scanned last. Salt keeps the 1 that its own scan counted.
  await press("3{Enter}");
  const typed = ["Salt", "Sugar"].map((name) => page.getByRole("textbox", { name: `${name} - Qty` }));
  await expect.element(typed[1] as Locator).toHaveValue("3");
  await expect.element(typed[0] as Locator).toHaveValue("1");
});

test("a quantity that is corrected after silence is not booked on top of the first one", async () => {
  let answer: object = new Refused(504, "NOT_FROM_SERVER");
  const { sent } = await openBulkStock(() => answer);
  await press("8901{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("10{Enter}");
  const update = page.getByRole("button", { name: /^Update/ });
  await update.click();
  await expect.element(page.getByText("1 failed", { exact: false }).first()).toBeVisible();
  // This is the stock with the first 10 booked: 12.5 + 10 = 22.5.
  answer = { itemId: "sugar", currentStock: "22.5" };
  await page.getByRole("textbox", { name: "Sugar - Qty" }).fill("12");
  await update.click();
  await expect.element(page.getByText(/^The first try was booked after all/)).toBeVisible();
  // The second request repeats the first amount under the first key, although 12 is in the box by
  // then. Sending 12 under a new key could bring the stock to 34.5 if the first 10 had been
  // booked.
  expect(sent.map(({ qtyDelta }) => qtyDelta)).toEqual(["10", "10"]);
  expect(sent[1]?.idempotencyKey).toBe(sent[0]?.idempotencyKey);
  await expect.element(update).toBeDisabled();
});

test("a quantity that is lowered while it is being booked is told to have been booked", async () => {
  const { sent } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "17.5" }));
  await press("8901{Enter}");
  const quantity = page.getByRole("textbox", { name: "Qty", exact: true });
  await expect.element(quantity).toHaveFocus();
  await press("5{Enter}");
  // The request reaches the server, but its answer waits until release is called, which leaves
  // time to change the quantity in between.
  const release = holdAnswers();
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "5" }]);
  // The 5 is on its way and cannot be called back, so the lower number must lead to a notice and
  // not quietly replace what was booked.
  await quantity.fill("3");
  release();
  await expect
    .element(page.getByText("5 Kg was booked before you changed it. Enter what is too much as “Stock out”."))
    .toBeVisible();
});

test("who is asked about leaving reads how much is posted, and no more is until the answer", async () => {
  const { sent, router } = await openBulkStock(
    () => ({ itemId: "sugar", currentStock: "15.5" }),
    ["sugar", "salt"],
  );
  const release = holdAnswers();
  for (const name of ["Sugar", "Salt"]) await page.getByRole("textbox", { name: `${name} - Qty` }).fill("3");
  await page.getByRole("button", { name: /^Update 2 items/ }).click();
  // Lines are posted one after the other: while the first answer is held, the second request is
  // not sent.
  await expect.poll(() => sent.length).toBe(1);
  void router.navigate("/reports");
  await expect.element(page.getByRole("dialog")).toBeVisible();
  // The first answer arrives while the question is open. It must show in the text as posted, but
  // must not set off the request for Salt.
  release();
  await expect.element(page.getByText(/^1 updated already/)).toBeVisible();
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(page.getByRole("button", { name: /^Update 1 item/ })).toBeEnabled();
  // Salt is still waiting for an update of its own, and nothing was sent for it behind the dialog.
  expect(sent.length).toBe(1);
});

test("a quantity that is typed while its item is still sought is that item's, and the update waits for both", async () => {
  const { sent } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "1" }));
  const find = holdRequests();
  // Salt comes twice and Sugar once, all before any lookup is answered. The quantities must find
  // their items later: 12 + 5 = 17 for Salt, and 7 for Sugar.
  for (const [code, quantity] of [
    ["89030001", "12"],
    ["ITM-0007", "7"],
    ["89030001", "5"],
  ] as const) {
    scan(code);
    // The pauses keep typed digits and scanned codes apart, which are told from each other by
    // their speed.
    await rest();
    await press(`${quantity}{Enter}`);
    await rest();
  }
  // Saves while no item has been found yet; the update has to wait for the lookups and then post
  // both lines.
  await press("{Control>}s{/Control}");
  find();
  await expect.poll(() => sent.map(({ qtyDelta }) => qtyDelta)).toEqual(["17", "7"]);
});

test("goods that arrive in the middle of the next code keep their quantity", async () => {
  await openBulkStock(() => ({ itemId: "salt", currentStock: "8.000" }));
  const find = holdRequests();
  scan(SALT.barcode);
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await rest();
  // Both halves of the code are typed with this one start, though the item arrives between them.
  const start = performance.now();
  const code = [...SALT.barcode];
  typeAtOnce(code.slice(0, 4), start);
  // The row of the first scan appears in the middle of the second code. Its focus and quantity
  // must not swallow the digits that follow.
  find();
  const quantity = page.getByRole("textbox", { name: "Salt - Qty" });
  await expect.element(quantity).toBeVisible();
  typeAtOnce([...code.slice(4), "Enter"], start);
  // One from each scan. A code broken in two would leave 1 here, or digits of the code.
  await expect.element(quantity).toHaveValue("2");
});

test("goods that are being booked as coming in do not say in the end that they went out", async () => {
  const { sent } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "17.5" }));
  await press("8901{Enter}");
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press("5{Enter}");
  const release = holdAnswers();
  await page.getByRole("button", { name: /^Update 1 item/ }).click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "5" }]);
  // Changed while the 5 is being booked as stock in. The row must go on showing what was really
  // posted, so it still reads "in" after the answer.
  await page
    .getByRole("combobox", { name: "What this quantity does", exact: true })
    .selectOptions("Stock out");
  release();
  const type = page.getByRole("combobox", { name: "Sugar - What this quantity does" });
  await expect.element(type).toBeEnabled();
  await expect.element(type).toHaveValue("in");
});

/** Scans it, and types how many there are. */
async function count(code: string, quantity: string) {
  scan(code);
  // Without this wait the digits could still land in the search.
  await expect.element(page.getByRole("textbox", { name: "Qty", exact: true })).toHaveFocus();
  await press(quantity);
  await press("{Enter}");
}
/**
 * A locator looks for its element each time it is used, so these can be made once, before any
 * screen is open.
 */
const type = page.getByRole("combobox", { name: "What this quantity does", exact: true });
const setTo = () => type.selectOptions("Set to");
const update = page.getByRole("button", { name: /^Update/ });

test("a group that is added for a stock take is counted, and not brought in", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "10" }));
  server.change({
    "GET /api/v1/inventory/brands": [{ id: "b1", name: "Zimtora" }],
    "GET /api/v1/inventory/items/sugar": SUGAR,
  });
  const ofRow = page.getByRole("combobox", { name: "Sugar - What this quantity does" });
  // Chosen before the group is added, so its items must take over this type as they come in.
  await setTo();
  await page.getByRole("button", { name: "Add a group" }).click();
  await page.getByRole("radio", { name: "Brand" }).click();
  await page.getByRole("combobox", { name: "Brand" }).selectOptions("Zimtora");
  await page.getByRole("button", { name: "Add its items" }).click();
  await expect.element(ofRow).toHaveValue("recount");
  // The same when it is chosen afterwards.
  await type.selectOptions("Stock in");
  // A row whose type was not set by hand follows the entry row in both directions, also after it
  // was added.
  await expect.element(ofRow).toHaveValue("in");
  await setTo();
  await page.getByRole("textbox", { name: "Sugar - Qty" }).fill("10");
  await update.click();
  // Counted 10 against a stock of 12.5. Brought in as a delivery it would have been 10.
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-2.5" }]);
});

test("what is sold between the count and the update stays sold", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "5" }));
  server.change({ "GET /api/v1/inventory/items/sugar": SUGAR });
  await setTo();
  await count("ITM-0007", "10");
  // The stock at the time of the count must have been read before the sale changes it; swapped too
  // early, the test would compare with 7.5.
  await expect.poll(() => server.asked).toContain("GET /api/v1/inventory/items/sugar");
  // 5 are sold after the count. The correction stays 10 - 12.5 = -2.5 and leaves 5 in stock;
  // reckoned from the new stock it would be +2.5 and undo the sale.
  server.change({ "GET /api/v1/inventory/items/sugar": { ...SUGAR, currentStock: "7.5" } });
  await update.click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-2.5" }]);
});

test("what was scanned and never counted is asked about before anything is written off", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "1" }));
  const salt = { ...SALT, currentStock: "98" };
  server.change({
    "GET /api/v1/inventory/items": { items: [SUGAR, salt], nextCursor: null },
    "GET /api/v1/inventory/items/sugar": SUGAR,
    "GET /api/v1/inventory/items/salt": salt,
  });
  await setTo();
  // The 1 in this row comes from the scan alone, and nobody has typed a count for it. Posted as it
  // is, it would write off 97.
  scan(SALT.barcode);
  await expect.element(page.getByRole("textbox", { name: "Salt - Qty" })).toHaveValue("1");
  // A count that was begun and erased is none.
  await press("25{Backspace}{Backspace}{Enter}");
  // Somebody has looked, and there is one.
  await count("ITM-0007", "1");
  await update.click();
  await expect.element(page.getByText(/Salt: 98 → 1$/)).toBeVisible();
  // The question comes before the first request, so Sugar has to wait as well although its count
  // is in order.
  expect(sent).toEqual([]);
  await page.getByRole("button", { name: "Leave them out" }).click();
  // Sugar's typed 1 is a real count: 1 - 12.5 = -11.5. It is posted alone.
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-11.5" }]);
  // Salt was left out of this update but stays in the list as pending.
  await expect.element(page.getByRole("button", { name: /^Update 1 item/ })).toBeEnabled();

  // Also while nobody knows how many there were.
  server.change({ "GET /api/v1/inventory/items/sugar": new Refused(503, "API_UNREACHABLE") });
  scan("ITM-0007");
  await expect.element(page.getByRole("textbox", { name: "Sugar - Qty" })).toHaveValue("1");
  await update.click();
  await expect.element(page.getByText(/Sugar.* → 1$/)).toBeVisible();
});

// The count of 10 against 12.5 asks for -2.5. If somebody has booked just that, nothing is left to
// send, even when 2.5 came in afterwards and the balance reads 12.5 again. After -3.5 the balance
// is 9, so the user is asked, and a second update books 10 - 9 = 1.
test.each([
  ["found the same: nothing is written off twice", "-2.5", null, []],
  ["found the same, and as much has come since: nothing is written off twice", "-2.5", "2.5", []],
  ["found something else: who counted last looks once more", "-3.5", null, ["1"]],
])("somebody else has counted it meanwhile, and %s", async (_, qtyDelta, came, booked) => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "10" }));
  server.change({ "GET /api/v1/inventory/items/sugar": SUGAR });
  await setTo();
  await count("ITM-0007", "10");
  await expect.poll(() => server.asked).toContain("GET /api/v1/inventory/items/sugar");
  // Dates this far apart lie before and after the count whatever the clock of the machine says.
  const [before, since] = [{ createdAt: "2020-01-01T10:00:00Z" }, { createdAt: "2099-01-01T10:00:00Z" }];
  // The newest movement comes first, and each balance follows from the entry below it.
  const items = [
    ...(came ? [{ ...since, reason: "purchase_receipt", qtyDelta: came, balanceAfter: "12.5" }] : []),
    { ...since, reason: "adjustment", qtyDelta, balanceAfter: `${12.5 + Number(qtyDelta)}` },
    { ...before, reason: "sale", qtyDelta: "-1", balanceAfter: "12.5" },
  ];
  // Put in place only after the stock was read for the count, so that the adjustment comes as news
  // to the update.
  server.change({ "GET /api/v1/inventory/items/sugar/stock-movements": { items, nextCursor: null } });
  await update.click();
  if (booked.length > 0) {
    await expect.element(page.getByText(/corrected this by -3.5 Kg since you counted/)).toBeVisible();
    // The first click only brought up the notice; this one confirms the count.
    await update.click();
  }
  // Nothing is pending any more, so the requests compared next are final, also where none is
  // expected.
  await expect.element(update).toBeDisabled();
  expect(sent.map((one) => one.qtyDelta)).toEqual(booked);
});

test("a shelf that is counted again is corrected again, also while the server's clock is days ahead", async () => {
  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "10" }));
  const serverAheadMs = 3 * 24 * 60 * 60_000;
  heardFrom({
    clocks: { computer: "2027-01-02", server: "2027-01-05", serverAheadMs, believed: "computer" },
  } as DeviceState);
  // The device state outlives the test, so it is reset for those that follow.
  onTestFinished(() => void heardFrom({} as DeviceState));
  // A minute before now on the server's clock, but almost three days ahead on the computer's.
  // Compared without the offset, the old adjustment would seem later than the count, and the new
  // correction would be dropped as already made.
  const createdAt = new Date(Date.now() + serverAheadMs - 60_000).toISOString();
  // The adjustment took the stock from 12.5 to 10, and the void brought it back to 12.5. The same
  // -2.5 is therefore due a second time.
  const items = [
    { createdAt, reason: "sale_void", qtyDelta: "2.5", balanceAfter: "12.5" },
    { createdAt, reason: "adjustment", qtyDelta: "-2.5", balanceAfter: "10" },
    { createdAt, reason: "sale", qtyDelta: "-1", balanceAfter: "12.5" },
  ];
  server.change({
    "GET /api/v1/inventory/items/sugar": SUGAR,
    "GET /api/v1/inventory/items/sugar/stock-movements": { items, nextCursor: null },
  });
  await setTo();
  await count("ITM-0007", "10");
  await update.click();
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-2.5" }]);
});

test("after a power cut the count is there again, and what was on its way is booked once", async () => {
  const first = await openBulkStock(() => new Refused(504, "NOT_FROM_SERVER"));
  first.server.change({ "GET /api/v1/inventory/items/sugar": SUGAR });
  await setTo();
  await count("ITM-0007", "10");
  await update.click();
  await expect.element(page.getByText("1 failed", { exact: false }).first()).toBeVisible();
  // Takes the screen away without leaving it in the usual manner, so only localStorage carries the
  // count over.
  await first.screen.unmount();

  const { sent, server } = await openBulkStock(() => ({ itemId: "sugar", currentStock: "9" }));
  server.change({ "GET /api/v1/inventory/items/sugar": { ...SUGAR, currentStock: "9" } });
  await expect.element(page.getByRole("textbox", { name: "Sugar - Qty" })).toHaveValue("10");
  // The entry row, too, takes up the type of the restored line.
  await expect.element(type).toHaveValue("recount");
  await update.click();
  // The stored request is repeated as it was, with its amount and key. Worked out anew from the
  // stock of 9 it would be +1, which could be booked on top of the first.
  await expect.poll(() => sent).toMatchObject([{ qtyDelta: "-2.5" }]);
  expect(sent[0]?.idempotencyKey).toBe(first.sent[0]?.idempotencyKey);
  // Once the server has answered for it, the count is no longer kept.
  await expect.poll(() => Object.keys(localStorage).filter((key) => /stock-count/.test(key))).toEqual([]);
});

test.each([
  ["was booked all the same", true],
  ["reaches the shop only when it is sent again", false],
])(
  "a count that is corrected after silence is right in the end, though its first try %s",
  async (_, isBooked) => {
    let stock = 12.5;
    // Plays the server's memory of keys: an amount changes the stock once for each key, however
    // often it is sent.
    const done = new Set<string>();
    const { sent, server } = await openBulkStock(({ qtyDelta, idempotencyKey }) => {
      // The first request is already in sent here, so a length of 1 means the first try. It gets
      // no proper answer, whether it is booked or not.
      const isSilent = done.size === 0 && sent.length === 1;
      if (!done.has(idempotencyKey) && (isBooked || !isSilent)) {
        done.add(idempotencyKey);
        stock += Number(qtyDelta);
      }
      return isSilent || sent.length === 1
        ? new Refused(504, "NOT_FROM_SERVER")
        : { itemId: "sugar", currentStock: String(stock) };
    });
    // A function, so that each reading gives the stock of that moment and not the one at the
    // start.
    server.change({ "GET /api/v1/inventory/items/sugar": () => ({ ...SUGAR, currentStock: String(stock) }) });
    await setTo();
    await count("ITM-0007", "10");
    await update.click();
    await expect.element(page.getByText("1 failed", { exact: false }).first()).toBeVisible();
    await page.getByRole("textbox", { name: "Sugar - Qty" }).fill("9");
    await update.click();
    await expect.element(update).toBeDisabled();
    // Both ways have to end at the corrected count. If the first try was booked, the stock went
    // from 12.5 to 10 and only -1 may follow; if not, the whole -3.5 is still to come.
    await expect.poll(() => stock).toBe(9);
  },
);
