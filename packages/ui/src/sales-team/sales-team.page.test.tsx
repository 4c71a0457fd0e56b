/*
 * Runs the sales team screens in a browser against a test server whose answers each test sets by
 * route. `open` lays those answers over a common set and opens a path, then the test works the
 * page as a user would and checks what is shown and what was sent. Many of the tests are about bad
 * timing: an answer that was lost, one that comes late, or data that changed on the server
 * meanwhile. For these the answer functions record the requests in an array, and its length
 * decides what the next answer is.
 */
import "#ui/kit/theme/index.css";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { keepNotices } from "#ui/kit/overlay/toast.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { openPage, Refused, seeNotice, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { SalespersonFormScreen } from "./form/salesperson-form.tsx";
import { CommissionLedgerScreen } from "./ledger/ledger-screen.tsx";
import { SalespersonListScreen } from "./list/salespersons-screen.tsx";
import { CommissionPlansScreen } from "./plans/plans-screen.tsx";

/**
 * Agrees with `BALANCE`: this one unpaid entry of 234.50 is all that was earned and all that is
 * outstanding.
 */
const ENTRY = {
  id: "b1",
  billId: "b1",
  billNumber: "INV-7",
  billDate: "2026-06-10",
  customerName: null,
  salespersonId: "s1",
  salespersonName: "Omkari Vaidyan",
  basisAmount: "11725.00",
  rateApplied: "2.25",
  commissionAmount: "234.50",
  status: "unpaid",
  paidAmount: "0.00",
  earnedAt: "2026-06-10T10:00:00Z",
  planName: "Standard",
};
const BALANCE = {
  salespersonId: "s1",
  salespersonName: "Omkari Vaidyan",
  earned: "234.50",
  reversed: "0.00",
  paid: "0.00",
  outstanding: "234.50",
  unpaidCount: 1,
};
/**
 * Stands for the saved plan in the answers. Tests spread it with another `id` and `name` when they
 * need a second plan.
 */
const PLAN = {
  id: "p1",
  name: "Standard",
  type: "flat",
  flatAmount: "50.00",
  percentageRate: null,
  tieredMetric: null,
  tieredSlabs: [],
  maxPerBillAmount: null,
  maxPerMonthAmount: null,
  basisDiscount: "net",
  basisGst: "excl",
  assignedSalespersonCount: 0,
};
/**
 * The list replaces the permissions of `signedIn` as a whole and does not add to them.
 */
const owner = {
  ...signedIn,
  permissions: ["commission.view", "commission.pay", "salespersons.view", "salespersons.create"],
};

/**
 * Starts the server before the page, since the screens read from it as they open. The server is
 * returned so that a test can look up in `asked` which routes were called.
 */
async function open(path: string, answers: Parameters<typeof testServer>[0] = {}) {
  // `answers` is spread last, so a test's own answer takes the place of the common one for the
  // same route.
  const server = testServer({
    "GET /api/v1/me": owner,
    "GET /api/v1/commission/entries": { items: [ENTRY], nextCursor: null, total: 1 },
    "GET /api/v1/commission/balances": [BALANCE],
    "GET /api/v1/commission-plans": { items: [], nextCursor: null, total: 0 },
    ...answers,
  });
  await openPage(path, undefined, [
    { path: "/sales-team", Component: SalespersonListScreen },
    { path: "/sales-team/commissions", Component: CommissionLedgerScreen },
    { path: "/sales-team/commission-plans", Component: CommissionPlansScreen },
    { path: "/sales-team/new", Component: SalespersonFormScreen },
  ]);
  return server;
}

/**
 * Matches a part of the label, so a label that holds more than `name` is found, too. It gives a
 * locator and not an element, so the field is looked up anew at each use.
 */
const field = (name: string) => page.getByLabelText(name, { exact: false });

// Tests share one browser, so what one of them left in the storage or did to the window size must
// not reach the next.
beforeEach(async () => {
  localStorage.clear();
  await page.viewport(1366, 680);
});

test("when the answer to a payout was lost, nothing is paid on top of it", async () => {
  const sent: { idempotencyKey?: string }[] = [];
  const payout = { salespersonId: "s1", salespersonName: "Omkari Vaidyan", amount: "100.50" };
  await open("/sales-team/commissions", {
    "POST /api/v1/commission/payouts": (body) => {
      sent.push(Object(body));
      // The first request is recorded and then refused, so to the page it is open whether the
      // payout was made.
      if (sent.length === 1) return new Refused(502, "The shop's server is restarting");
      // The second answer tells of 100.50 although 50.00 was sent, as a server does that had
      // booked the first request under the same key. The third, under a new key, is booked as the
      // 50.00 it asks for.
      return { payout: sent.length === 2 ? payout : { ...payout, amount: "50.00" }, balance: BALANCE };
    },
  });
  await expect.element(page.getByText("2.25%")).toBeVisible();
  await page.getByRole("button", { name: "Pay - " }).click();
  const dialog = page.getByRole("dialog", { name: "Pay commission" });
  const pay = dialog.getByRole("button", { name: "Pay", exact: true });
  const amount = dialog.getByLabelText("Amount");
  await expect.element(amount).toHaveValue("234.50");
  // 300 is more than the 234.50 outstanding, so the button has to be disabled before anything is
  // sent.
  await amount.fill("300");
  await expect.element(dialog.getByText("Pay ₹234.50 or less")).toBeVisible();
  await expect.element(pay).toBeDisabled();
  await amount.fill("100.5");
  await pay.click();
  await expect.element(dialog.getByRole("alert")).toBeVisible();

  // Another amount does not make it another payout: until the first one is settled, its key has to
  // go along again.
  await amount.fill("50");
  await pay.click();
  // The page has to show what the server booked, 100.50, and not the 50 that stands in the field.
  await expect.element(page.getByText("Already saved as ₹100.50 · Omkari Vaidyan")).toBeVisible();
  await page.getByRole("button", { name: "Save another one" }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Three requests in all: the lost one, its repeat with the new amount, and the one sent by "Save
  // another one". The amount typed as 100.5 goes out with two decimals.
  expect(sent).toMatchObject([{ amount: "100.50" }, { amount: "50.00" }, { amount: "50.00" }]);
  const [first, second, third] = sent.map(({ idempotencyKey }) => idempotencyKey);
  // The same key lets the server see the second request as a repeat, and the new key of the third
  // makes it a payout of its own.
  expect(second).toBe(first);
  expect(third).not.toBe(first);
});

test("a payout of all that was owed tells at the second press that it was paid, unless another person is chosen", async () => {
  const payout = { salespersonId: "s1", salespersonName: "Omkari Vaidyan", amount: "234.50" };
  // The balance as it stands once the lost payout did go through: 234.50 less 234.50 leaves 0.00.
  const paid = { ...BALANCE, paid: "234.50", outstanding: "0.00" };
  // Owes nothing either, but has no payout under way, so the button must stay disabled for this
  // person.
  const other = { ...paid, salespersonId: "s2", salespersonName: "Ravi Kumar" };
  const keys: unknown[] = [];
  await open("/sales-team/commissions", {
    "GET /api/v1/commission/balances": (_body, _headers, query) => {
      const id = query.get("salespersonId");
      // From the first payout request on, the balance counts as paid, though that request is
      // answered with a refusal. Without `salespersonId` in the query both people are given, with
      // it just the one asked for.
      return [keys.length > 0 ? paid : BALANCE, other].filter((one) => !id || one.salespersonId === id);
    },
    "POST /api/v1/commission/payouts": (body) => {
      keys.push(Object(body).idempotencyKey);
      return keys.length === 1 ? new Refused(502, "The shop's server is restarting") : { payout };
    },
  });
  await page.getByRole("button", { name: "Pay - " }).click();
  const dialog = page.getByRole("dialog", { name: "Pay commission" });
  const pay = dialog.getByRole("button", { name: "Pay", exact: true });
  await pay.click();
  // Waits for the new balance, so that the second press is made when nothing is owed any more.
  await expect.element(dialog.getByText("Nothing to pay.")).toBeVisible();
  const payee = dialog.getByRole("combobox", { name: "Salesperson" });
  await payee.click();
  await page.getByRole("option", { name: "Ravi Kumar" }).click();
  await expect.element(pay).toBeDisabled();
  // Going back to the first payee has to bring the open payout back, and with it a button that can
  // be pressed although 0.00 is owed.
  await payee.click();
  await page.getByRole("option", { name: "Omkari Vaidyan" }).click();
  await seeNotice(page.getByText("Commission paid"), pay.click());
  // Two requests and no more, both under the key of the first.
  expect(keys).toEqual([keys[0], keys[0]]);
});

test("a payout of a part is sent once more as it stands, though less than that is owed by now", async () => {
  const payout = { salespersonId: "s1", salespersonName: "Omkari Vaidyan", amount: "200.00" };
  const keys: unknown[] = [];
  await open("/sales-team/commissions", {
    "GET /api/v1/commission/balances": () => [
      keys.length > 0 ? { ...BALANCE, paid: "200.00", outstanding: "34.50" } : BALANCE,
    ],
    "POST /api/v1/commission/payouts": (body) => {
      keys.push(Object(body).idempotencyKey);
      return keys.length === 1 ? new Refused(502, "The shop's server is restarting") : { payout };
    },
  });
  await page.getByRole("button", { name: "Pay - " }).click();
  const dialog = page.getByRole("dialog", { name: "Pay commission" });
  await dialog.getByLabelText("Amount").fill("200");
  const pay = dialog.getByRole("button", { name: "Pay", exact: true });
  await pay.click();
  // 234.50 less 200.00 leaves 34.50. The test waits for it because the second press has to come
  // when the 200 in the field is already more than what is owed; the usual limit must not stop a
  // repeat.
  await expect.element(dialog.getByText("₹34.50")).toBeVisible();
  await seeNotice(page.getByText("Commission paid"), pay.click());
  expect(keys).toEqual([keys[0], keys[0]]);
});

test("a profile says what may not be read, and does not take it for nothing", async () => {
  // One refusal serves for the plan, the entries and the summary, while the person and the stats
  // can be read.
  const refused = new Refused(403, "You may not see commission");
  const person = { id: "s1", code: "SM001", name: "Omkari Vaidyan", phone: "6000200001", status: "active" };
  await open("/sales-team", {
    "GET /api/v1/salespersons": {
      items: [{ ...person, commissionPlanId: "p1" }],
      nextCursor: null,
      total: 1,
    },
    "GET /api/v1/salespersons/s1/stats": { thisMonthSales: "1234.50", thisMonthBills: 2, totalBills: 9 },
    "GET /api/v1/commission-plans/p1": refused,
    "GET /api/v1/commission/entries": refused,
    "GET /api/v1/commission/summary": refused,
  });
  await page.getByText("Omkari Vaidyan").click();
  const profile = page.getByRole("dialog", { name: "Omkari Vaidyan" });
  // 1234.50 is shown rounded to whole rupees, which tells that the stats have arrived before the
  // next line looks for a zero.
  await expect.element(profile.getByText("₹1,235")).toBeVisible();
  // Earnings that could not be read must not look like earnings of nothing.
  await expect.element(profile.getByText("₹0")).not.toBeInTheDocument();
  for (const tab of ["Bills", "Commission"]) {
    await profile.getByRole("tab", { name: tab }).click();
    await expect.element(profile.getByRole("alert")).toHaveTextContent("You may not see commission");
  }
});

test("a new plan that is saved twice stays one plan", async () => {
  const server = await open("/sales-team/commission-plans", {
    "POST /api/v1/commission-plans": PLAN,
    "PATCH /api/v1/commission-plans/p1": PLAN,
  });
  await page.getByRole("button", { name: "New Plan" }).click();
  await field("Plan Name").fill("Standard");
  await page.getByRole("radio", { name: "Flat per Bill" }).click();
  await field("Amount per Bill").fill("50");
  // The first save goes by the keyboard and the second by the button, so both ways have to know of
  // the plan that was created.
  await userEvent.keyboard("{Control>}s{/Control}");
  // The amount is changed after the button was seen disabled, so that the next save has something
  // new to send.
  await expect.element(page.getByRole("button", { name: "Save Plan" })).toBeDisabled();
  await field("Amount per Bill").fill("60");
  const save = page.getByRole("button", { name: "Save Plan" });
  await seeNotice(page.getByText("Commission plan saved"), save.click());
  // With the reads left out, one creation and one change remain. A second POST here would mean a
  // second plan.
  expect(server.asked.filter((route) => !route.startsWith("GET"))).toEqual([
    "POST /api/v1/commission-plans",
    "PATCH /api/v1/commission-plans/p1",
  ]);
});

test("a new plan that is begun while the one before is being saved is a plan of its own", async () => {
  // `wait` keeps the first answer back until `letGo` is called, by which time the second plan has
  // been typed.
  const { wait, letGo } = heldBack();
  const sent: unknown[] = [];
  await open("/sales-team/commission-plans", {
    "POST /api/v1/commission-plans": async (body) => {
      // Recorded before the wait, so a second request is counted as the second even while the
      // first is still open.
      sent.push(body);
      if (sent.length > 1) return { ...PLAN, id: "p2", name: "Seniors" };
      await wait;
      return PLAN;
    },
  });
  const begin = async (name: string) => {
    await page.getByRole("button", { name: "New Plan" }).click();
    await field("Plan Name").fill(name);
    await page.getByRole("radio", { name: "Flat per Bill" }).click();
    await field("Amount per Bill").fill("50");
  };
  const save = page.getByRole("button", { name: "Save Plan" });
  await begin("Standard");
  await save.click();
  await begin("Seniors");
  // The answer for "Standard" arrives while "Seniors" is in the form. If the form took over the id
  // p1 from it, the next save would change that plan and not create one.
  letGo();
  await save.click();
  // Polled, since a click does not wait for the request it sets off. The list has to have exactly
  // these two entries.
  await expect.poll(() => sent).toMatchObject([{ name: "Standard" }, { name: "Seniors" }]);
});

test("a plan that is deleted late closes none that was opened since", async () => {
  keepNotices();
  const { wait, letGo } = heldBack();
  await open("/sales-team/commission-plans", {
    "GET /api/v1/commission-plans": {
      items: [PLAN, { ...PLAN, id: "p2", name: "Seniors" }],
      nextCursor: null,
    },
    "DELETE /api/v1/commission-plans/p1": () => wait.then(() => ({})),
  });
  await page.getByRole("button", { name: "Standard" }).click();
  await page.getByRole("button", { name: "Delete" }).click();
  await page.getByRole("dialog").getByRole("button", { name: "Delete" }).click();
  // The deletion is still held back here, so the user leaves it and opens the other plan before it
  // is answered.
  await userEvent.keyboard("{Escape}");
  await page.getByRole("button", { name: "Seniors" }).click();
  // A name that differs from the saved "Seniors" shows at the end that the form was left alone:
  // one closed and opened anew would say "Seniors" again.
  await field("Plan Name").fill("Elders");
  letGo();
  await expect.element(page.getByText("Commission plan deleted")).toBeVisible();
  await expect.element(field("Plan Name")).toHaveValue("Elders");
});

test("what a colleague saves in a plan takes nothing away that is typed in it, and stays itself", async () => {
  const sent: unknown[] = [];
  // The plan as the server holds it. The list is answered by a function, so a later read gives
  // what was put here since.
  let plan = PLAN;
  await open("/sales-team/commission-plans", {
    "GET /api/v1/commission-plans": () => ({ items: [plan], nextCursor: null, total: 1 }),
    "PATCH /api/v1/commission-plans/p1": (body) => {
      sent.push(body);
      if (sent.length > 1) return { ...plan, name: "Seniors" };
      // Plays the colleague: the stored amount goes from 50.00 to 70.00 while the user's own save
      // fails.
      plan = { ...PLAN, flatAmount: "70.00" };
      return new Refused(502, "The shop's server is restarting");
    },
  });
  await page.getByRole("button", { name: "Standard" }).click();
  await field("Plan Name").fill("Seniors");
  // Leaving with a changed name brings up a question, and "Keep editing" has to keep the typed
  // name.
  await page.getByRole("button", { name: "New Plan" }).click();
  await page.getByRole("button", { name: "Keep editing" }).click();
  await page.getByRole("button", { name: "Save Plan" }).click();
  // The untouched field takes over the colleague's 70, while the touched one keeps what was typed.
  await expect.element(field("Amount per Bill")).toHaveValue("70");
  await expect.element(field("Plan Name")).toHaveValue("Seniors");
  await page.getByRole("button", { name: "Save Plan" }).click();
  // Just the changed field is sent, both times. An amount in the body could write over what the
  // colleague saved.
  await expect.poll(() => sent).toEqual([{ name: "Seniors" }, { name: "Seniors" }]);
});

test("a plan beyond the first page can be opened, too", async () => {
  await open("/sales-team/commission-plans", {
    "GET /api/v1/commission-plans": (_body, _headers, query) =>
      query.has("cursor")
        ? { items: [{ ...PLAN, id: "p2", name: "Seniors" }], nextCursor: null }
        : { items: [PLAN], nextCursor: "second" },
  });
  // This plan is on the second page alone, so it can be clicked only if the screen follows
  // `nextCursor`.
  await page.getByRole("button", { name: "Seniors" }).click();
  await expect.element(field("Plan Name")).toHaveValue("Seniors");
});

test("a save from the commission tab leads to what is missing", async () => {
  const sent: unknown[] = [];
  await open("/sales-team/new", {
    "POST /api/v1/salespersons": (body) => {
      sent.push(body);
      return {};
    },
  });
  await field("Full Name").fill("Omkari Vaidyan");
  // Ten digits after the country code, but they begin with 5, which no Indian mobile number does,
  // so the form has to refuse it.
  await field("Phone").fill("+91 50002 00001");
  await page.getByRole("tab", { name: "Commission" }).click();
  await page.getByRole("button", { name: "Save" }).click();
  // The field is not on the tab that is open, so the save has to change the tab before it can set
  // the focus.
  await expect.element(field("Phone")).toHaveFocus();
  await expect.element(page.getByText("Enter a 10-digit Indian mobile number")).toBeVisible();
  await field("Phone").fill("6000200001");
  await page.getByRole("button", { name: "Save" }).click();
  await expect.element(page.getByRole("button", { name: "New Salesperson" })).toBeVisible();
  // One request, so the refused save sent nothing. Fields left blank go out as null.
  expect(sent).toMatchObject([{ code: null, name: "Omkari Vaidyan", phone: "6000200001", email: null }]);
});
