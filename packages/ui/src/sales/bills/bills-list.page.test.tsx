/*
 * Runs the bills screen in a real browser page against canned server answers and checks what a
 * user sees and does: opening, leafing, enlarging, printing, voiding, restoring and deleting
 * bills, and reading them without the server. Each test opens the screen through one helper, which
 * lays the test's own answers over common defaults. Several hold an answer back and release it
 * later, to bring about an order of events that would otherwise be left to chance. The drawer and
 * the dialogs are told apart by their roles.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { ALL_BRANCHES, BRANCH_HEADER } from "#shared/server/headers.ts";
import { sampleBill } from "#ui/documents/sample-bill.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { Refused } from "#ui/testing/test-page.tsx";
import { BillsListScreen } from "./bills-list-screen.tsx";

/**
 * Adds to the clerk what voiding, taking payments and returning goods require; a test about
 * narrower rights answers "GET /api/v1/me" with its own user.
 */
const owner = {
  ...clerk,
  permissions: [...clerk.permissions, "billing.invoice.void", "billing.payment.record", "returns.create"],
};

const [line] = sampleBill().items;
/**
 * The three digits complete the last group of the id. Three unpaid bills of 500.00 make the
 * 1500.00 that the summary answers by default; that answer is fixed and does not follow a test's
 * own bills.
 */
const bills = ["101", "102", "103"].map((number) =>
  sampleBill({
    id: `018f3b6e-0000-7000-8000-000000000${number}`,
    billNumber: `INV-${number}`,
    customerName: `Customer ${number}`,
    total: "500.00",
    amountPaid: "0.00",
    balanceDue: "500.00",
    items: line ? [line] : [],
    payments: [],
  }),
);

/**
 * The order of the spreads matters: the merged `answers` come after the caller's options, and
 * inside them the caller's answers come last, so a test overrides single routes and keeps the
 * other defaults.
 */
function openBills(answers: Parameters<typeof openFrame>[1] = {}) {
  return openFrame("/bills", {
    screens: { "/bills": BillsListScreen },
    ...answers,
    answers: {
      "GET /api/v1/me": owner,
      "GET /api/v1/bills": { items: bills, nextCursor: null },
      "GET /api/v1/bills/summary": { count: 3, total: "1500.00", collected: "0.00", outstanding: "1500.00" },
      "GET /api/v1/returns": { items: [], nextCursor: null },
      "GET /api/v1/invoice-series": { series: [] },
      ...Object.fromEntries(bills.map((bill) => [`GET /api/v1/bills/${bill.id}`, bill])),
      ...answers.answers,
    },
  });
}

const press = (keys: string) => userEvent.keyboard(keys);
/**
 * The drawer has the role "complementary" and is named by the bill's number, while the large view
 * and the questions are dialogs.
 */
const opened = (name: string) => page.getByRole("complementary", { name });

test("the arrow keys leaf from bill to bill, and Escape gives the room back to the list", async () => {
  await openBills();
  await page.getByText("INV-101").click();
  await expect.element(opened("INV-101").getByText("Customer 101")).toBeVisible();
  // Two steps down from INV-101 lead to INV-103.
  await press("{ArrowDown}{ArrowDown}");
  await expect.element(opened("INV-103").getByText("Customer 103")).toBeVisible();
  await press("{Escape}");
  await expect.element(opened("INV-103")).not.toBeInTheDocument();
  // One step up from INV-103 is INV-102, so this holds only if the list kept its place when the
  // drawer closed.
  await press("{ArrowUp}{Enter}");
  await expect.element(opened("INV-102")).toBeVisible();
  // From the opened bill, Tab has to lead into the drawer, where the expand button comes first.
  await press("{Tab}");
  await expect.element(opened("INV-102").getByRole("button", { name: "Expand view" })).toHaveFocus();
});

test("a link opens its bill, also when it comes again, and leaves nothing of another over it", async () => {
  const { router } = await openBills();
  // The same address is used three times, so the later calls show that a link already followed
  // still works.
  const follow = () => router.navigate(`/bills?bill=${bills[0]?.id}`);
  await follow();
  await expect.element(opened("INV-101")).toBeVisible();
  await page.getByText("INV-102").click();
  await opened("INV-102").getByRole("button", { name: "Expand view" }).click();
  await expect.element(page.getByRole("dialog").getByText("Customer 102")).toBeVisible();
  // Puts the print dialog on top of the large view, so two layers cover the list when the link
  // comes again.
  await press("{Control>}p{/Control}");
  await expect.element(page.getByRole("dialog", { name: "Invoice INV-102" })).toBeVisible();
  // Both the print dialog and the large view of INV-102 have to give way to the drawer of INV-101.
  await follow();
  await expect.element(opened("INV-101")).toBeVisible();
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  // Another bill is opened by a click this time, with no large view between, before the link
  // returns to the first.
  await page.getByText("INV-103").click();
  await follow();
  await expect.element(opened("INV-101")).toBeVisible();
});

test("the large view of a bill that came by a link hears the keys at once", async () => {
  const { router } = await openBills();
  await router.navigate(`/bills?bill=${bills[0]?.id}`);
  const expand = opened("INV-101").getByRole("button", { name: "Expand view" });
  await expect.element(expand).toBeVisible();
  // The observer answers to the change in the page itself, so the keys come right after the dialog
  // appears, sooner than a polling assertion could send them.
  const isThere = new MutationObserver(() => {
    if (!document.querySelector('[role="dialog"]')) return;
    // Stops before the keys are sent, or the print dialog's arrival would send them again.
    isThere.disconnect();
    window.dispatchEvent(new KeyboardEvent("keydown", { key: "p", ctrlKey: true, cancelable: true }));
  });
  // Has to be watching before the click, or the dialog's arrival could be missed.
  isThere.observe(document.body, { childList: true });
  await expand.click();
  const print = page.getByRole("dialog", { name: "Invoice INV-101" });
  await expect.element(print).toBeVisible();
  // The screen hears a moment later that the bill has left the address.
  await new Promise((later) => setTimeout(later, 300));
  // Asked a second time because the late change of address must not take the print dialog away.
  await expect.element(print).toBeVisible();
});

test("what was asked about one bill does not come back when the next one is closed", async () => {
  const { router } = await openBills();
  await page.getByText("INV-102").click();
  await expect.element(opened("INV-102").getByText("Customer 102")).toBeVisible();
  await press("{Control>}p{/Control}");
  await expect.element(page.getByRole("dialog", { name: /INV-102/ })).toBeVisible();
  // The link changes the bill while the print question about INV-102 is still open, which has to
  // drop it.
  await router.navigate(`/bills?bill=${bills[0]?.id}`);
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
  await opened("INV-101").getByRole("button", { name: "Close" }).click();
  await expect.element(opened("INV-101")).not.toBeInTheDocument();
  // The screen hears a moment later that the bill has left the address.
  await new Promise((later) => setTimeout(later, 300));
  // After the wait too: closing INV-101 must not bring the question about INV-102 back.
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

test("a bill that was found by its number is printed by the keys", async () => {
  await openBills();
  await page.getByText("INV-101").click();
  await expect.element(opened("INV-101").getByText("Customer 101")).toBeVisible();
  // The drawer alone is enough for the shortcut; the large view is not needed.
  await press("{Control>}p{/Control}");
  await expect.element(page.getByRole("dialog", { name: /INV-101/ })).toBeVisible();
});

test("a bill is voided only with a reason, which a refusal does not lose", async () => {
  const [bill] = bills;
  // The first request is refused and, once this is false, the next one goes through, so one dialog
  // sees both outcomes.
  let refuses = true;
  let status = bill?.status;
  const sent: unknown[] = [];
  const answer = heldBack();
  await openBills({
    answers: {
      // A function, so each read gives the status of that moment: the bill reads as voided after
      // the second request.
      [`GET /api/v1/bills/${bill?.id}`]: () => ({ ...bill, status }),
      [`POST /api/v1/bills/${bill?.id}/void`]: async (body) => {
        sent.push(body);
        if (refuses) return new Refused(409, "Goods came back");
        // Keeps the accepted request open, so that the second click of the double click falls
        // while it is still running.
        await answer.wait;
        status = "voided";
        return { ...bill, status };
      },
    },
  });
  await page.getByText("INV-101").click();
  const moreActions = opened("INV-101").getByRole("button", { name: "More actions" });
  await moreActions.click();
  await page.getByRole("menuitem", { name: "Void bill" }).click();
  const dialog = page.getByRole("dialog", { name: "Void this bill?" });
  const confirm = dialog.getByRole("button", { name: "Void bill" });
  const reason = dialog.getByLabelText("Reason");
  // Trimmed, this leaves "no", which is too short to confirm with; the spaces do not count.
  await reason.fill("  no ");
  await expect.element(confirm).toBeDisabled();
  await reason.fill(" Billed twice ");
  await confirm.click();
  await expect.element(page.getByText("Goods came back")).toBeVisible();
  // The field keeps the text as it was typed, spaces included, though the trimmed form was sent.
  await expect.element(reason).toHaveValue(" Billed twice ");
  refuses = false;
  // Two clicks may send one request: with the refused one before, `sent` holds two entries and not
  // three.
  await confirm.dblClick();
  answer.letGo();
  await expect.element(page.getByText("Bill voided")).toBeVisible();
  expect(sent).toEqual([{ reason: "Billed twice" }, { reason: "Billed twice" }]);
  // The button that asked for it has gone with the bill's other actions.
  await expect.element(moreActions).not.toBeInTheDocument();
  // The keys must still reach the list after the dialog and the button that opened it are gone.
  await press("{ArrowDown}{ArrowDown}");
  await expect.element(opened("INV-102")).toBeVisible();
});

/**
 * Finds a row by its number, for tests that use the row's own buttons without opening the bill.
 */
const row = (number: string) => page.getByRole("row", { name: new RegExp(number) });

test("an invoice of an earlier month is voided knowingly, or its goods are taken back today", async () => {
  const [bill] = bills;
  const { router } = await openBills();
  await router.navigate(`/bills?bill=${bill?.id}`);
  await opened("INV-101").getByRole("button", { name: "More" }).click();
  await page.getByRole("menuitem", { name: "Void bill" }).click();
  const dialog = page.getByRole("dialog", { name: "Void this bill?" });
  // The warning concerns a tax period that may be filed already, and the dialog offers a return as
  // the other way.
  await expect.element(dialog.getByText(/If GST for this period is already filed/)).toBeVisible();
  await dialog.getByRole("button", { name: "Return goods instead" }).click();
  // Polled, since the address changes some time after the click; the return starts with this
  // bill's id in the path.
  await expect.poll(() => router.state.location.pathname).toBe(`/returns/new/${bill?.id}`);
});

test("who voids a bill before its payments are read is told what to give back", async () => {
  keepNotices();
  const [bill] = bills;
  // The shared bills have no payments, so what was paid is known here only from the bill's own
  // read, which is held back.
  let { payments } = sampleBill();
  const { wait, letGo } = heldBack();
  await openBills({
    answers: {
      // `payments` is looked up after the release, so the late answer already has the amounts
      // given back in it.
      [`GET /api/v1/bills/${bill?.id}`]: () => wait.then(() => ({ ...bill, payments })),
      [`POST /api/v1/bills/${bill?.id}/void`]: () => {
        // Mirrors each payment with a negative one, as money that went back.
        payments = [...payments, ...payments.map((paid) => ({ ...paid, id: "back", amount: "-500.00" }))];
        return { ...bill, status: "voided", payments };
      },
    },
  });
  // Voiding starts from the row, so the question can be confirmed before the read of the full bill
  // is answered.
  await row("INV-101").getByRole("button", { name: /^More/ }).click();
  await page.getByRole("menuitem", { name: "Void bill" }).click();
  const dialog = page.getByRole("dialog", { name: "Void this bill?" });
  await dialog.getByLabelText("Reason").fill("Billed twice");
  await dialog.getByRole("button", { name: "Void bill" }).click();
  // Released only after the confirmation; the notice must still name the method and the amount.
  letGo();
  await expect.element(page.getByText("Given back: UPI ₹500.00")).toBeVisible();
});

test("the next invoice is asked about while the one before is still being restored", async () => {
  keepNotices();
  // Voided bills offer "Restore" in their rows, which is what this test presses.
  const voided = bills.map((bill) => ({ ...bill, status: "voided" }));
  const { wait, letGo } = heldBack();
  await openBills({
    answers: {
      "GET /api/v1/bills": { items: voided, nextCursor: null },
      // Held back, so the first restore is still running when the second question is opened.
      [`POST /api/v1/bills/${bills[0]?.id}/restore`]: () => wait.then(() => bills[0] ?? null),
    },
  });
  const question = page.getByRole("dialog", { name: "Restore this invoice?" });
  const confirm = question.getByRole("button", { name: "Restore invoice" });
  await row("INV-101")
    .getByRole("button", { name: /^Restore/ })
    .click();
  await confirm.click();
  await expect.element(confirm).toBeDisabled();
  // Closes the question though its request has not been answered, which frees the screen for
  // INV-102.
  await press("{Escape}");
  await row("INV-102")
    .getByRole("button", { name: /^Restore/ })
    .click();
  letGo();
  await expect.element(page.getByText("Invoice restored")).toBeVisible();
  // The answer for INV-101 shows its notice but must not close the question that now asks about
  // INV-102.
  await expect.element(question.getByText("INV-102")).toBeVisible();
});

test("a bill tells of what came back at another branch than the one in view", async () => {
  const back = { id: "r1", returnNumber: "RET-3", status: "refunded", refundMethod: "cash", lines: [] };
  const amounts = { total: "200.00", appliedToInvoice: "200.00", refunded: "0.00" };
  await openBills({
    answers: {
      "GET /api/v1/returns": (_, headers) => {
        // The return is given out just to a request for all branches; one limited to the branch in
        // view would get an empty list and show no link.
        const items = headers.get(BRANCH_HEADER) === ALL_BRANCHES ? [{ ...back, ...amounts }] : [];
        return { items, nextCursor: null };
      },
    },
  });
  await page.getByText("INV-101").click();
  await expect.element(opened("INV-101").getByRole("link", { name: "RET-3" }).first()).toBeVisible();
});

test("who may see the bills alone is led to no draft, estimate or customer, and filters by the own name", async () => {
  // Has a customer and an estimate with ids, so links could be drawn; the user below has no rights
  // beyond viewing and voiding bills.
  const draft = sampleBill({
    status: "draft",
    billNumber: null,
    draftNumber: "D-1",
    customerId: "c1",
    customerName: "Asha",
    convertedFromEstimateId: "e1",
    convertedFromEstimateNumber: "EST-4",
    items: [],
  });
  await openBills({
    answers: {
      "GET /api/v1/me": { ...clerk, permissions: ["billing.view", "billing.invoice.void"] },
      "GET /api/v1/bills": { items: [draft], nextCursor: null },
      [`GET /api/v1/bills/${draft.id}`]: draft,
    },
  });
  await page.getByText("D-1").click();
  await expect.element(opened("D-1").getByText("Asha")).toBeVisible();
  await expect.element(opened("D-1").getByText("EST-4")).toBeVisible();
  // Both texts were seen first, so a missing link means plain text and not a drawer that is still
  // loading.
  await expect.element(opened("D-1").getByRole("link", { name: /Asha|EST-4/ })).not.toBeInTheDocument();
  await opened("D-1").getByRole("button", { name: "More actions" }).click();
  await expect.element(page.getByRole("menuitem", { name: "Duplicate" })).toBeVisible();
  // Checked after "Duplicate" is visible, when the menu is surely open.
  await expect.element(page.getByRole("menuitem", { name: "Edit" })).not.toBeInTheDocument();
  await press("{Escape}");
  await page.getByRole("button", { name: "Filter", exact: true }).click();
  await page.getByRole("button", { name: "Created by" }).click();
  // The filter by creator has to offer at least the user's own name.
  await expect.element(page.getByRole("checkbox", { name: clerk.user.name })).toBeVisible();
});

test("a deleted draft does not stay open", async () => {
  keepNotices();
  const draft = sampleBill({ status: "draft", billNumber: null, draftNumber: "D-1", items: [] });
  // Shared by the three answers below, so that deleting empties the list and turns the bill's own
  // read into a 404.
  let drafts = [draft];
  await openBills({
    answers: {
      "GET /api/v1/bills": () => ({ items: drafts, nextCursor: null }),
      [`GET /api/v1/bills/${draft.id}`]: () => drafts[0] ?? new Refused(404, "NOT_FOUND"),
      [`DELETE /api/v1/bills/${draft.id}`]: () => {
        drafts = [];
        return null;
      },
    },
  });
  await page.getByText("D-1").click();
  await opened("D-1").getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Delete draft" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Delete draft" }).click();
  await expect.element(page.getByText("Draft D-1 deleted")).toBeVisible();
  // The drawer has to close by itself and not stay on a bill that can no longer be read.
  await expect.element(opened("D-1")).not.toBeInTheDocument();
});

test("a draft that is gone late closes no other bill", async () => {
  keepNotices();
  const draft = sampleBill({ status: "draft", billNumber: null, draftNumber: "D-1", items: [] });
  const { wait, letGo } = heldBack();
  await openBills({
    answers: {
      "GET /api/v1/bills": { items: [draft, ...bills], nextCursor: null },
      [`GET /api/v1/bills/${draft.id}`]: draft,
      // The deletion stays unanswered until INV-102 has been opened.
      [`DELETE /api/v1/bills/${draft.id}`]: () => wait.then(() => null),
    },
  });
  await page.getByText("D-1").click();
  await opened("D-1").getByRole("button", { name: "More actions" }).click();
  await page.getByRole("menuitem", { name: "Delete draft" }).click();
  const confirm = page.getByRole("dialog").getByRole("button", { name: "Delete draft" });
  await confirm.click();
  await expect.element(confirm).toBeDisabled();
  // Leaves the question while its deletion is running, so that another bill can be opened
  // meanwhile.
  await press("{Escape}");
  await page.getByText("INV-102").click();
  await expect.element(opened("INV-102")).toBeVisible();
  letGo();
  await expect.element(page.getByText("Draft D-1 deleted")).toBeVisible();
  // The late answer concerns D-1; closing whatever is open at that time would take INV-102 away.
  await expect.element(opened("INV-102")).toBeVisible();
});

/** The server goes away while the list stands there; the counter holds the bill like this. */
async function openHeldBill(given: object) {
  // `given` comes last and so overrides the held bill: each test sets what was paid or whether the
  // bill still waits to be synced.
  const held = { ...bills[0], number: "INV-101", pendingSync: false, items: [], ...given };
  const { server } = await openBills({
    platform: {
      db: {
        bills: async () => [held],
        bill: async () => held,
        settings: async () => [],
        moneyAccounts: async () => [],
        invoiceSeries: async () => [],
      } as never,
    },
  });
  // The list must have come from the server before that goes away, or the screen would start
  // without it and not lose it midway.
  await expect.element(page.getByText("INV-103")).toBeVisible();
  // From here on the requests find no server, while the browser itself stays online.
  server.answers = null;
  // New text makes a new query, which the server can no longer answer, so the counter's copy steps
  // in.
  await page.getByRole("searchbox", { name: "Search this list..." }).fill("INV-101");
  await expect.element(page.getByText(/filters and sorting are paused/)).toBeVisible();
  await page.getByText("INV-101").click();
  const drawer = opened("INV-101");
  await expect.element(drawer.getByText(/this is the invoice as this counter holds it/)).toBeVisible();
  return drawer;
}

test("the counter's own copy of a paid bill does not read as unpaid", async () => {
  // The copy still says 500.00 in `balanceDue`, taken from the shared bill; with 500.00 paid of
  // 500.00 the drawer must not show that as due.
  const drawer = await openHeldBill({ amountPaid: "500.00" });
  await expect.element(drawer.getByText("Paid", { exact: true }).first()).toBeVisible();
  await expect.element(drawer.getByText(/credit sale/)).not.toBeInTheDocument();
  await expect.element(drawer.getByText("Balance due")).not.toBeInTheDocument();
});

test("a bill that the server has not seen yet reads as paid when it is", async () => {
  // The same payment on a bill still waiting to be synced: the mark for that must stand beside
  // "Paid" and not replace it.
  const drawer = await openHeldBill({ amountPaid: "500.00", pendingSync: true });
  await expect.element(page.getByText("Not synced yet")).toBeVisible();
  await expect.element(drawer.getByText("Paid", { exact: true }).first()).toBeVisible();
  await expect.element(drawer.getByText("Balance due")).not.toBeInTheDocument();
});
