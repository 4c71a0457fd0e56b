/*
 * Drives the return pages in a real browser against a test server whose answers are given per
 * method and path. Each test spreads the `shop` answers, replaces those it is about, opens a page
 * and acts through keyboard, pointer or simulated scans. Request bodies are gathered in `sent`, so
 * a test can check what would be booked as well as what is seen. Slow answers are held by a
 * promise that the test releases itself, which fixes the order of events without relying on
 * timing.
 */
import { beforeEach, expect, test } from "vitest";
import { type Locator, page, userEvent } from "vitest/browser";
import type { ReturnableBill, ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { rest, scan } from "#ui/kit/shortcuts/scanner.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { openPage, Refused, seeNotice, signedIn, testServer } from "#ui/testing/test-page.tsx";

/**
 * Every line sells 3 at 100.00 with the tax included, so expected sums can be read off the
 * quantities. Only what may still come back differs from line to line.
 */
const line = (billItemId: string, itemName: string, quantityReturnable: string) => ({
  billItemId,
  itemId: null,
  itemName,
  uom: "PCS",
  description: null,
  unitPrice: "100.00",
  discountAmount: "0.00",
  billDiscountShare: "0.00",
  gstRate: "5.00",
  gstType: "inclusive",
  quantitySold: "3",
  quantityReturned: "0",
  quantityReturnable,
});

/**
 * All that can come back is 3 of rice and 2 of tea, worth 500.00; dal has nothing left. Of that,
 * 150.00 goes to this invoice, and the 900.00 owed elsewhere makes the refund a three-way
 * question.
 */
const invoice: ReturnableBill = {
  billId: "b1",
  billNumber: "INV-7",
  invoiceDate: "2026-06-01",
  customerId: "c1",
  customerName: "Ravi Kumar",
  paidVia: ["cash"],
  total: "600.00",
  balanceDue: "150.00",
  otherDues: "900.00",
  lines: [line("rice", "Basmati rice", "3"), line("dal", "Toor dal", "0"), line("tea", "Leaf tea", "2")],
  discountAfterTax: false,
  hasReturnableLines: true,
};

/**
 * A fixed answer, whatever a test posts: one unit at 100.00, which is 95.24 plus 4.76 tax, kept
 * wholly as credit. Tests of a new return must therefore look at `sent` and not at these figures.
 */
const issued: ReturnResponse = {
  id: "r1",
  returnNumber: "RET-3",
  billId: "b1",
  billNumber: "INV-7",
  customerId: "c1",
  customerName: "Ravi Kumar",
  returnDate: "2026-06-12",
  reason: "defective",
  note: null,
  refundMethod: "credit",
  status: "credit",
  unitCount: "1",
  subtotal: "95.24",
  taxAmount: "4.76",
  afterTaxDiscount: "0.00",
  total: "100.00",
  appliedToInvoice: "0.00",
  refunded: "100.00",
  voidReason: null,
  editCount: 0,
  createdByName: "Asha Rao",
  voidedAt: null,
  voidedByName: null,
  rebillBillId: null,
  rebillBillNumber: null,
  creditAllocations: [],
  lines: [],
  createdAt: "2026-06-12T10:00:00Z",
};

const permissions = [
  "reports.view",
  "billing.view",
  "returns.create",
  "returns.edit_issued",
  "billing.invoice.void",
];
/**
 * Tests spread this first and their own answers after it, so that a repeated key replaces the one
 * here. An answer is either a plain value or a function of the request.
 */
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/settings": { ...SETTINGS_DEFAULTS, moneyAccounts: [] },
  "GET /api/v1/returns": { items: [issued], nextCursor: null, total: 1 },
  "GET /api/v1/returns/r1": issued,
  "GET /api/v1/returns/returnable/b1": invoice,
};

// What one test leaves half done is kept for the next.
beforeEach(() => localStorage.clear());

// Covers the worst case of a retry: the server has booked the return but answers with an error.
// The second request must equal the first, although the invoice by then says that nothing more can
// come back.
test("goods come back by the keyboard, and a second try issues no second credit note", async () => {
  const today = itIsNoon();
  const sent: unknown[] = [];
  testServer({
    ...shop,
    "POST /api/v1/returns": (input) => {
      // The body is recorded before the answer is chosen, so length 1 means the first try. The
      // invoice answer below switches on the same array.
      sent.push(input);
      return sent.length === 1 ? new Refused(500, "The server stumbled") : issued;
    },
    // The first try was booked all the same.
    "GET /api/v1/returns/returnable/b1": () =>
      sent.length === 0
        ? invoice
        : { ...invoice, lines: [line("rice", "Basmati rice", "0")], hasReturnableLines: false },
  });
  const { path } = await openPage("/returns/new/b1");

  // Keys go to whatever has the focus, so typing has to wait until the search box has it.
  await expect.element(page.getByPlaceholder("Search items...")).toHaveFocus();
  await userEvent.keyboard("rice{Enter}{Enter}");
  await page.getByRole("button", { name: "Decrease" }).click();
  // One press of Decrease leaves 2, so the keys before it had chosen all 3.
  await expect.element(page.getByRole("cell", { name: "2 of 3" })).toBeVisible();
  const process = page.getByRole("button", { name: "Process Return" });
  await expect.element(process).toBeDisabled();
  // The shortcut works although the button is disabled: instead of saving, it leads to the field
  // that is still missing.
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.element(page.getByLabelText("Return reason")).toHaveFocus();
  await page.getByLabelText("Return reason").selectOptions("Quality not as expected");
  await page.getByRole("radio", { name: "Keep as credit" }).click();
  // Two units make 200.00, which covers the 150.00 owed and leaves 50.00. Only because of that
  // remainder is there a refund to choose in the step before.
  await expect.element(page.getByText("Fully settled")).toBeVisible();

  await process.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("The server stumbled");
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(path).toBe("/returns");
  // No `moneyAccountId` is expected, as credit names no account. The key may be any string here;
  // the comparison below is what ties it to the second request.
  expect(sent[0]).toEqual({
    billId: "b1",
    returnDate: today,
    lines: [{ billItemId: "rice", quantity: "2" }],
    reason: "quality",
    refundMethod: "credit",
    creditUse: "keep",
    idempotencyKey: expect.any(String),
  });
  // The same `idempotencyKey` in both requests is what lets a server recognise the retry as one
  // return.
  expect(sent[1]).toEqual(sent[0]);
});

// The balance drops from 150.00 to zero between opening and saving, as if paid elsewhere. Cash to
// return then rises from 350 to 500, and the user has to see that before anything is sent.
test("no other refund is booked than the one on the screen, whatever another counter takes for the invoice", async () => {
  const sent: unknown[] = [];
  const opened = {
    ...shop,
    "POST /api/v1/returns": (input: unknown) => {
      sent.push(input);
      return issued;
    },
  };
  const server = testServer(opened);
  const { path } = await openPage("/returns/new/b1");
  await page.getByLabelText("Return reason").selectOptions("Quality not as expected");
  await page.getByRole("button", { name: "Select all" }).click();
  await page.getByRole("radio", { name: "Refund" }).click();
  await expect.element(page.getByText("₹350")).toBeVisible();
  // Replacing `answers` changes what the server says from now on, while the open page still shows
  // the old balance.
  server.answers = { ...opened, "GET /api/v1/returns/returnable/b1": { ...invoice, balanceDue: "0.00" } };
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect
    .element(page.getByRole("alert"))
    .toHaveTextContent("This invoice has changed since you opened it. Cash to return: ₹500, not ₹350.");
  // The first shortcut only reports the change. The second one, with the new figure on screen, is
  // what saves.
  expect(sent).toEqual([]);
  // `exact` is needed because the alert itself still contains "₹350" within a longer sentence.
  await expect.element(page.getByText("₹350", { exact: true })).not.toBeInTheDocument();
  await userEvent.keyboard("{Control>}s{/Control}");
  await expect.poll(path).toBe("/returns");
  expect(sent).toHaveLength(1);
});

// The number on the button counts the lines that the search leaves, here one each time. Tea,
// chosen under the first search, has to survive both choosing and clearing under the second.
test("“Select all” takes what the search leaves, and clears no other", async () => {
  testServer(shop);
  await openPage("/returns/new/b1");
  const [tea, rice] = ["Leaf tea", "Basmati rice"].map((name) => page.getByRole("checkbox", { name }));
  const search = page.getByRole("searchbox", { name: "Search items" });
  await search.fill("tea");
  await page.getByRole("button", { name: "Select all (1)" }).click();
  await expect.element(tea as Locator).toBeChecked();
  await search.fill("rice");
  await page.getByRole("button", { name: "Select all (1)" }).click();
  await page.getByRole("button", { name: "Clear all (1)" }).click();
  // The search is emptied so that both checkboxes are on the page again before they are checked.
  await search.fill("");
  await expect.element(tea as Locator).toBeChecked();
  await expect.element(rice as Locator).not.toBeChecked();
});

test("while a return is being saved, the screen shows what is booked", async () => {
  // The POST stays unanswered until `letGo`, which keeps the page in its saving state for as long
  // as the test needs.
  const { wait, letGo } = heldBack();
  testServer({ ...shop, "POST /api/v1/returns": () => wait.then(() => issued) });
  const { path } = await openPage("/returns/new/b1");
  await page.getByLabelText("Return reason").selectOptions("Quality not as expected");
  await page.getByRole("checkbox", { name: "Leaf tea" }).click();
  await userEvent.keyboard("{Control>}s{/Control}");
  // Seeing this text proves that the save has begun, so the click that follows falls within it and
  // must change nothing.
  await expect.element(page.getByText("Processing…")).toBeVisible();
  const rice = page.getByRole("checkbox", { name: "Basmati rice" });
  await rice.click();
  await expect.element(rice).not.toBeChecked();
  letGo();
  await expect.poll(path).toBe("/returns");
});

/**
 * The barcode here is that of a single piece; packs bring their own in `itemUnits`. Tests add that
 * list themselves, as it is what differs between them.
 */
const soap = { id: "soap", name: "Soap", uom: "PCS", barcode: "8901001", itemCode: null, aliasCode: null };
/**
 * `itemId` ties the invoice line to the item found by a scan. The lines from `line` alone have
 * null there.
 */
const sold = { ...line("piece", "Soap", "2"), itemId: "soap" };

// One item stands on two lines, by the piece and by the box. Piece, box, piece has to give 2 of 2
// and 1 of 1, and a further box finds its line used up though the item is known.
test("goods on the counter are scanned back, each in its own unit", async () => {
  // The `code` equals the `uom` of the second line, which is how a box barcode can find the line
  // sold in boxes.
  const box = { id: "box", code: "BOX", barcode: "8901024" };
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...soap, itemUnits: [box] }], nextCursor: null },
    "GET /api/v1/returns/returnable/b1": {
      ...invoice,
      lines: [sold, { ...sold, billItemId: "boxes", uom: "BOX", quantityReturnable: "1" }],
    },
  });
  await openPage("/returns/new/b1");
  await expect.element(page.getByPlaceholder("Search items...")).toHaveFocus();
  for (const code of ["8901001", "8901024", "8901001"]) scan(code);
  await expect.element(page.getByRole("cell", { name: "2 of 2" })).toBeVisible();
  await expect.element(page.getByRole("cell", { name: "1 of 1" })).toBeVisible();
  scan("8901024");
  await expect.element(page.getByText("No more of Soap can come back of this invoice")).toBeVisible();
});

// Digits typed after a scan count for the scanned goods. After a code that matches nothing they
// must not change the earlier count, so Soap stays at 5 and Rice, which the search had found,
// stays unchosen.
test("a count that is typed behind a scan is that of the scanned goods, or of none", async () => {
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...soap, itemUnits: [] }], nextCursor: null },
    "GET /api/v1/returns/returnable/b1": {
      ...invoice,
      lines: [line("rice", "Rice", "9"), { ...sold, quantitySold: "9", quantityReturnable: "9" }],
    },
  });
  await openPage("/returns/new/b1");
  const search = page.getByPlaceholder("Search items...");
  await search.fill("rice");
  scan("8901001");
  await expect.element(page.getByLabelText("Qty - Soap")).toHaveFocus();
  await userEvent.keyboard("5");
  await rest();
  scan("8909999");
  // The unknown code moves the focus from the quantity of Soap back to the search, so the 7 lands
  // there and is deleted again.
  await expect.element(search).toHaveFocus();
  await rest();
  await userEvent.keyboard("7{Backspace}");
  await expect.element(page.getByRole("cell", { name: "5 of 9" })).toBeVisible();
  await expect.element(page.getByRole("checkbox", { name: "Rice" })).not.toBeChecked();
});

/** Goods are found only when they may be. */
async function openOnSlowLine() {
  // Only the item lookup is held; the invoice with its two lines of 30 is answered at once. The
  // page can thus be used while a scan is still unresolved, until the caller runs the returned
  // `letGo`.
  const { wait, letGo } = heldBack();
  const items = { items: [{ ...soap, itemUnits: [] }], nextCursor: null };
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": () => wait.then(() => items),
    "GET /api/v1/returns/returnable/b1": {
      ...invoice,
      lines: [line("rice", "Rice", "30"), { ...sold, quantitySold: "30", quantityReturnable: "30" }],
    },
  });
  await openPage("/returns/new/b1");
  return letGo;
}

// Two scans are pending when 2 is typed into their line. Once found they must not add to it, which
// would give 4, yet a scan made afterwards still counts and gives 3.
test("goods that are counted in their line before their scan has found them are counted once", async () => {
  const letGo = await openOnSlowLine();
  scan("8901001");
  scan("8901001");
  await rest();
  await page.getByLabelText("Qty - Soap").fill("2");
  letGo();
  // Gives the late scans time to take effect, so that a wrong count would show before the check.
  await rest();
  await expect.element(page.getByRole("cell", { name: "2 of 30" })).toBeVisible();
  scan("8901001");
  await expect.element(page.getByRole("cell", { name: "3 of 30" })).toBeVisible();
});

// The 1 is typed while the focus is still in the quantity of Rice and the scan is unresolved. It
// has to be kept for Soap, where the later 2 makes it 12, and must not reach Rice.
test("on a slow line the count is typed before its goods are found", async () => {
  const letGo = await openOnSlowLine();
  await page.getByLabelText("Qty - Rice").click();
  scan("8901001");
  await rest();
  await userEvent.keyboard("1");
  letGo();
  await expect.element(page.getByLabelText("Qty - Soap")).toHaveFocus();
  await userEvent.keyboard("2");
  await expect.element(page.getByRole("cell", { name: "12 of 30" })).toBeVisible();
  await expect.element(page.getByRole("checkbox", { name: "Rice" })).not.toBeChecked();
});

test("goods that are scanned before the invoice is read come back with the others", async () => {
  const { wait, letGo } = heldBack();
  const returnable = "GET /api/v1/returns/returnable/b1";
  // Here it is the invoice that waits and the items that are answered at once, the reverse of
  // `openOnSlowLine`.
  const server = testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...soap, itemUnits: [] }], nextCursor: null },
    [returnable]: () => wait.then(() => ({ ...invoice, lines: [sold] })),
  });
  await openPage("/returns/new/b1");
  // Waiting until the invoice has been asked for makes sure that the scan falls between the
  // request and its answer.
  await expect.poll(() => server.asked).toContain(returnable);
  scan("8901001");
  letGo();
  await expect.element(page.getByRole("cell", { name: "1 of 2" })).toBeVisible();
});

test("goods that were sold by weight come back to the last gram", async () => {
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...soap, itemUnits: [] }], nextCursor: null },
    "GET /api/v1/returns/returnable/b1": {
      ...invoice,
      lines: [{ ...sold, quantitySold: "1.5", quantityReturnable: "1.5" }],
    },
  });
  await openPage("/returns/new/b1");
  await expect.element(page.getByPlaceholder("Search items...")).toHaveFocus();
  // The string only serves to loop twice; its characters are not used.
  for (const _ of "12") scan("8901001");
  await expect.element(page.getByRole("cell", { name: "1.5 of 1.5" })).toBeVisible();
});

// Both lines are sold in "BOX" and the item has two units of that code, so the unit can't say
// which line the barcode means. The scan has to explain this and leave both lines as they were.
test("of boxes in two sizes no scan chooses one", async () => {
  const boxes = ["8901024", "8901048"].map((barcode) => ({ id: barcode, code: "BOX", barcode }));
  const box = { ...sold, uom: "BOX" };
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: [{ ...soap, itemUnits: boxes }], nextCursor: null },
    "GET /api/v1/returns/returnable/b1": {
      ...invoice,
      lines: [box, { ...box, billItemId: "large", unitPrice: "190.00" }],
    },
  });
  await openPage("/returns/new/b1");
  await expect.element(page.getByPlaceholder("Search items...")).toHaveFocus();
  scan("8901048");
  await expect.element(page.getByText("packs of several sizes of Soap", { exact: false })).toBeVisible();
  // This check doesn't wait, so it must come after the message has been seen.
  expect(page.getByText("Qty: 3 BOX").elements()).toHaveLength(2);
});

test("goods of one name are told apart by their size", async () => {
  // The two items differ only in `id` and `model`, and each has its own line under the bare name
  // "Kurti". The size in the labels can therefore come only from the item, not from the invoice.
  const kurtis = ["M", "XL"].map((model) => ({ ...soap, id: model, name: "Kurti", model }));
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": { items: kurtis, nextCursor: null },
    "GET /api/v1/returns/returnable/b1": {
      ...invoice,
      lines: kurtis.map(({ id }) => ({ ...line(id, "Kurti", "1"), itemId: id })),
    },
  });
  await openPage("/returns/new/b1");
  await page.getByRole("checkbox", { name: "Kurti XL" }).click();
  await expect.element(page.getByRole("checkbox", { name: "Kurti M" })).not.toBeChecked();
  await expect.element(page.getByTitle("Kurti XL").last()).toHaveTextContent("Kurti XL");
});

// Saving is pressed while a scan is still being looked up, once for goods the invoice lacks and
// once for goods it has. Only the second may lead to a request.
test("a return waits for what is still being looked up, and for goods that the invoice lacks it isn't saved", async () => {
  const sent: unknown[] = [];
  const answers: (() => void)[] = [];
  const rice = { ...soap, id: "rice", name: "Rice", barcode: "8901002" };
  testServer({
    ...shop,
    "GET /api/v1/inventory/items": async (_body, _headers, query) => {
      // Lookups with a search term wait until the test calls their stored resolver; other item
      // requests are answered at once.
      if (query.has("search")) await new Promise<void>((answer) => answers.push(answer));
      return { items: [soap, rice].map((item) => ({ ...item, itemUnits: [] })), nextCursor: null };
    },
    "GET /api/v1/returns/returnable/b1": { ...invoice, lines: [sold] },
    "POST /api/v1/returns": (input) => {
      sent.push(input);
      return issued;
    },
  });
  await openPage("/returns/new/b1");
  await page.getByLabelText("Return reason").selectOptions("Quality not as expected");
  // `others` is the number of lookups made before, so the poll waits until this scan has asked
  // too. Only then is the shortcut pressed and the newest lookup released; the other way round
  // nothing would be pending.
  const scanAndSave = async (code: string, others: number) => {
    scan(code);
    await expect.poll(() => answers.length).toBe(others + 1);
    await userEvent.keyboard("{Control>}s{/Control}");
    answers.at(-1)?.();
  };
  await scanAndSave("8901002", 0);
  await expect.element(page.getByText("Rice is not on this invoice")).toBeVisible();
  await scanAndSave("8901001", 1);
  // A list with exactly one request also proves that the save after the Rice scan sent nothing.
  await expect
    .poll(() => sent)
    .toEqual([expect.objectContaining({ lines: [{ billItemId: "piece", quantity: "1" }] })]);
});

// The server blocks editing and not deletion, so the page must offer one button and not the other,
// although the user has the permission for editing.
test("a return is cancelled with a reason, and only as far as the server allows", async () => {
  const sent: unknown[] = [];
  testServer({
    ...shop,
    "GET /api/v1/returns/r1/editability": { editBlockedReason: "credit-used", deleteBlockedReason: null },
    "POST /api/v1/returns/r1/void": (input) => {
      sent.push(input);
      return { ...issued, status: "voided" };
    },
  });
  await openPage("/returns?return=r1");

  await expect.element(page.getByRole("button", { name: "Delete return" })).toBeVisible();
  // `query` looks once without waiting, so the Delete button has to be seen first. Otherwise Edit
  // could be missing just because nothing had loaded.
  expect(page.getByRole("button", { name: "Edit return" }).query()).toBeNull();
  await page.getByRole("button", { name: "Cancel return" }).click();
  const dialog = page.getByRole("dialog", { name: "Cancel return RET-3" });
  // The button in the dialog has the same name as the one that opened it, so it is looked up
  // inside the dialog.
  const confirm = dialog.getByRole("button", { name: "Cancel return" });
  // The invoice was paid, and does not owe it again.
  await expect.element(dialog.getByText("₹100.00 of credit is taken off")).toBeVisible();
  await expect.element(dialog.getByRole("textbox")).toHaveFocus();
  // Four characters are typed, but two are trailing spaces, and that is not enough of a reason.
  // Once more text follows, the inner spaces are kept as typed, as the request below shows.
  await userEvent.keyboard("no  ");
  await expect.element(confirm).toBeDisabled();
  await userEvent.keyboard("t his{Tab}{Tab}");
  await seeNotice(page.getByText("Return cancelled"), confirm.click());
  expect(sent).toEqual([{ reason: "no  t his" }]);
});

test("the link for a new return asks for the invoice once", async () => {
  testServer({
    ...shop,
    "GET /api/v1/returns/returnable-invoices": {
      items: [{ ...invoice, itemCount: 3 }],
    },
  });
  const { router } = await openPage("/returns?new=1");
  await expect.element(page.getByRole("dialog", { name: "New sales return" })).toBeVisible();
  // The parameter leaves the address once the dialog is open, so the link does not ask again.
  await expect.poll(() => router.state.location.search).toBe("");
  // The invoice has to be listed before the Enter keys are pressed, or they would have nothing to
  // choose.
  await expect.element(page.getByText("Ravi Kumar · 01 Jun 2026 · 3 items")).toBeVisible();
  await userEvent.keyboard("{Enter}{Enter}");
  await expect.poll(() => router.state.location.pathname).toBe("/returns/new/b1");
});

test("a note on a return leaves its goods and reason as a colleague has corrected them meanwhile", async () => {
  const sent: unknown[] = [];
  // Builds the return as it stands at one moment; without a second argument the reason is still
  // "defective".
  const returning = (quantity: string, reason = issued.reason) => ({
    ...issued,
    reason,
    lines: [{ billItemId: "rice", quantity }],
  });
  const opened = {
    ...shop,
    "GET /api/v1/returns/r1": returning("1"),
    "GET /api/v1/returns/r1/editability": { editBlockedReason: null, deleteBlockedReason: null },
    "POST /api/v1/returns/r1/edit": (input: unknown) => {
      sent.push(input);
      return returning("2");
    },
  };
  const server = testServer(opened);
  await openPage("/returns/r1/edit");
  await userEvent.fill(page.getByLabelText("Additional notes (optional)..."), "By hand");
  // From here on the server holds a quantity of 2 and another reason, while the form was opened
  // with 1 and "defective". Only the note was touched, so the rest of the request has to follow
  // the server.
  server.answers = { ...opened, "GET /api/v1/returns/r1": returning("2", "quality") };
  await page.getByRole("button", { name: "Save changes" }).click();
  await expect
    .poll(() => sent)
    .toEqual([{ reason: "quality", note: "By hand", lines: [{ billItemId: "rice", quantity: "2" }] }]);
});
