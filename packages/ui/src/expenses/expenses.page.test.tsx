/*
 * Drives the expense screens in a real browser against a test server whose answers are keyed by
 * method and path. A test opens a path with its own answers laid over the common ones, acts as a
 * user would, and then checks what is on screen and which bodies were sent. Some tests swap
 * answers or hold replies halfway, so the order of those calls matters. The stylesheet is loaded
 * because opacity and visibility in the window are checked too.
 */
import "#ui/kit/theme/index.css";
import { Outlet } from "react-router";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { ExpenseResponse, RecurringExpenseResponse } from "#shared/accounting/expenses.ts";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { settingsBundleFrom } from "#shared/settings/registry.ts";
import { holdRequests, openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { ExpenseCategoriesScreen } from "./categories/categories-screen.tsx";
import { ExpenseFormScreen } from "./form/expense-form-screen.tsx";
import { ExpenseListScreen } from "./list/expense-list-screen.tsx";

/**
 * The amounts agree with each other: 1180.00 with 18% included is 1000.00 plus 180.00 tax, and
 * within one state the tax splits into 90.00 and 90.00. The journal entry is null, which leaves
 * the amount open to change; the test about an expense in the books overrides just that.
 */
const REPAIR: ExpenseResponse = {
  id: "e1",
  reference: "EXP-26-000005",
  expenseDate: "2026-06-10",
  status: "pending",
  description: "Generator repair",
  categoryId: "c1",
  categoryName: "Repairs",
  categoryColor: "#0ea5e9",
  tags: [],
  totalAmount: "1180.00",
  taxType: "gst_itc",
  gstRate: "18",
  txType: "intra",
  gst: { baseAmount: "1000.00", cgst: "90.00", sgst: "90.00", igst: "0.00", taxAmount: "180.00" },
  paymentMethod: "upi",
  paidFromAccountId: "till",
  paidFromAccountName: "Till",
  supplierId: null,
  supplierName: null,
  referenceNumber: null,
  notes: null,
  recurringExpenseId: null,
  recurringFrequency: null,
  recurringNextDueDate: null,
  recurringEndDate: null,
  journalEntryId: null,
  settledAt: null,
  settlementJournalEntryId: null,
  voidReason: null,
  createdAt: "2026-06-10T05:00:00Z",
  updatedAt: "2026-06-10T05:00:00Z",
};
/**
 * The cast hides that just four fields are filled in. A screen that begins to read another one
 * gets undefined here, and the type check will not say so.
 */
const TILL = { id: "till", name: "Till", kind: "cash", isActive: true } as MoneyAccountBundle;
/**
 * daysUntilDue is a fixed -2 and is not worked out from the clock, so "2 days overdue" holds on
 * whatever day the tests run. The due date of 2026-06-01 is what the tests on editing and
 * recording measure against.
 */
const RENT: RecurringExpenseResponse = {
  id: "r1",
  name: "Shop rent",
  description: null,
  categoryId: "c1",
  categoryName: "Rent",
  categoryColor: "#0ea5e9",
  amount: "45000.00",
  frequency: "monthly",
  nextDueDate: "2026-06-01",
  endDate: null,
  paymentMethod: "bank_transfer",
  paidFromAccountId: null,
  supplierId: null,
  supplierName: null,
  status: "active",
  daysUntilDue: -2,
  lastRecordedAt: null,
  createdAt: "2026-01-01T05:00:00Z",
  updatedAt: "2026-01-01T05:00:00Z",
};
/**
 * Holds the rights the tests need together; a test about somebody with fewer spreads this and
 * replaces the permissions.
 */
const owner = {
  ...signedIn,
  permissions: [
    "expenses.view",
    "expenses.create",
    "expenses.edit",
    "expenses.void",
    "expenses.category.manage",
    "accounting.payable.pay",
  ],
};

/** As high as the window: what is longer scrolls inside. */
const InWindow = () => (
  <div className="flex h-dvh">
    <Outlet />
  </div>
);

/**
 * The given answers are spread last, so they replace the common ones for the same route. A
 * replaced route no longer records its body, and its handler has to push to a list itself if the
 * test wants to see it. With a list promise, the list page loads lazily and a move to it stays
 * unfinished as long as the promise does.
 */
async function open(path: string, answers: Parameters<typeof testServer>[0] = {}, list?: Promise<never>) {
  // Made anew for each call, so bodies from one test cannot turn up in another.
  const sent: unknown[] = [];
  // Takes the answer first and gives back the handler, which notes the body on each request. The
  // path is not noted, so bodies from different routes stand in one list in the order they came.
  const keep = (answer: object) => (body: unknown) => {
    sent.push(body);
    // The reply is the same whatever was sent, so a test with these handlers learns what was saved
    // from the bodies and not from the screen.
    return answer;
  };
  // The common answers are enough for the list, the form and the recurring schedule to load. The
  // settings carry a GSTIN and the one money account, which is why an expense can have GST and be
  // paid from the till.
  const server = testServer({
    "GET /api/v1/me": owner,
    "GET /api/v1/settings": settingsBundleFrom({ company: { gstin: "33ABCDE1234F1Z5" } }, "", undefined, [
      TILL,
    ]),
    "GET /api/v1/expenses": {
      items: [REPAIR],
      nextCursor: null,
      summary: { count: 1, totalAmount: "1180.00" },
    },
    "GET /api/v1/expenses/recurring": { items: [RENT], nextCursor: null },
    "GET /api/v1/expenses/recurring/r1": RENT,
    "GET /api/v1/expenses/categories": [{ id: "c1", name: "Repairs", color: "#0ea5e9", isActive: true }],
    "GET /api/v1/expenses/next-reference": { reference: "EXP-26-000006" },
    "GET /api/v1/expenses/e1": REPAIR,
    "POST /api/v1/expenses": keep(REPAIR),
    "PATCH /api/v1/expenses/e1": keep(REPAIR),
    "POST /api/v1/expenses/e1/settle": keep(REPAIR),
    "POST /api/v1/expenses/recurring/r1/record": keep({ ...REPAIR, reference: "EXP-26-000006" }),
    ...answers,
  });
  // The router ranks fixed segments above parameters, so "new" and "categories" are not taken for
  // an expense id, whatever the order of the entries.
  await openPage(path, undefined, [
    {
      Component: InWindow,
      children: [
        { path: "/expenses", ...(list ? { lazy: () => list } : { Component: ExpenseListScreen }) },
        { path: "/expenses/new", Component: ExpenseFormScreen },
        { path: "/expenses/categories", Component: ExpenseCategoriesScreen },
        { path: "/expenses/:id", Component: ExpenseFormScreen },
      ],
    },
  ]);
  // The server is returned as well, so that a test can change answers while the page is open or
  // look up which routes were asked.
  return { sent, server };
}

/**
 * Locators look for their element when they are used, not when they are made, so they can be
 * stored before the dialog opens and checked after it has gone.
 */
const dialog = (name: string) => page.getByRole("dialog", { name });
/**
 * Matches a part of the label, so one name can hit several fields; the test that makes a category
 * takes the first for that reason.
 */
const field = (name: string) => page.getByLabelText(name, { exact: false });
/**
 * Keys go to whatever has the focus, so the click or fill just before decides where they land.
 */
const press = (keys: string) => userEvent.keyboard(keys);

beforeEach(async () => {
  // The tests share one origin, so anything a screen stored would otherwise reach the next test.
  localStorage.clear();
  // A fixed, rather low window: the check that a refusal is in sight at the end of the form
  // depends on this height.
  await page.viewport(1366, 680);
});

test("a pending expense is paid from its profile, and a refusal keeps what was entered", async () => {
  // Refuses the first attempt; the answer is swapped below while the same dialog is still open.
  const { sent, server } = await open("/expenses", {
    "POST /api/v1/expenses/e1/settle": new Refused(409, "This expense has been paid already"),
  });
  await page.getByText("Generator repair").click();
  await dialog("EXP-26-000005").getByRole("button", { name: "Mark as paid" }).click();
  const pay = dialog("Mark expense as paid");
  // The spaces around the reference are deliberate: the body checked at the end has "UTR 77"
  // without them.
  await pay.getByLabelText("Reference / Transaction ID").fill(" UTR 77 ");
  await pay.getByRole("button", { name: "Mark as paid" }).click();
  await expect.element(pay.getByText("This expense has been paid already")).toBeVisible();

  server.change({
    "POST /api/v1/expenses/e1/settle": (body: unknown) => {
      // This handler replaces the recording one, so it notes the body itself. The refused attempt
      // was answered without noting anything, which is why one entry is expected at the end.
      sent.push(body);
      return REPAIR;
    },
  });
  // Must come before the press, so that the reply is still outstanding when Escape is pressed.
  const reply = holdRequests();
  // Nothing is typed again before this press, so the reference in the sent body shows that the
  // refusal left the entry in place.
  await pay.getByRole("button", { name: "Mark as paid" }).click();
  // How it went is told also to somebody who would not wait for it.
  await press("{Escape}");
  reply();
  await expect.element(page.getByText("Expense marked as paid.")).toBeVisible();
  await expect.element(pay).not.toBeInTheDocument();
  // Method and account were never chosen in the test; they come from the expense itself.
  expect(sent).toMatchObject([
    { paymentMethod: "upi", paidFromAccountId: "till", referenceNumber: "UTR 77" },
  ]);
});

test("a paid expense that was typed wrongly is voided from its profile; its month may be filed", async () => {
  const sent: unknown[] = [];
  const paid = { ...REPAIR, status: "paid" };
  // Puts the clock in July while the expense is dated 10 June, so that the note on an earlier
  // month appears. It has to be set before the page opens.
  itIsNoon("2026-07-02");
  await open("/expenses", {
    "GET /api/v1/expenses": { items: [paid], nextCursor: null },
    "POST /api/v1/expenses/e1/void": (body) => {
      sent.push(body);
      return { ...paid, status: "void" };
    },
  });
  await page.getByText("Generator repair").click();
  await dialog("EXP-26-000005").getByRole("button", { name: "Void" }).click();
  const question = dialog("Void this expense?");
  await expect.element(question.getByText(/If GST for this period is already filed/)).toBeVisible();
  await question.getByLabelText("Why is it being voided?").fill("2,360 and not 23,600");
  await question.getByRole("button", { name: "Void" }).click();
  await expect.element(page.getByText("EXP-26-000005 voided")).toBeVisible();
  // Compared exactly: the reason goes out as typed, commas included, and nothing goes with it.
  expect(sent).toEqual([{ reason: "2,360 and not 23,600" }]);
});

test("a changed schedule sends what was changed, and an end before it is due is pointed out", async () => {
  const sent: unknown[] = [];
  await open("/expenses", {
    "PATCH /api/v1/expenses/recurring/r1": (body) => {
      sent.push(body);
      return RENT;
    },
  });
  await page.getByRole("tab", { name: /Recurring/ }).click();
  await page.getByRole("button", { name: "Edit - Shop rent" }).click();
  const schedule = dialog("Edit this schedule");
  await schedule.getByLabelText("Expected Amount").fill("47000");
  await schedule.getByLabelText("Day").last().click();
  // Typed day first and without separators, the digits running on from day to month to year. 1 May
  // 2026 lies before the due date of 1 June 2026, so saving marks the field invalid and keeps the
  // dialog open.
  await press("01052026{Control>}s{/Control}");
  await expect.element(schedule.getByLabelText("Day").last()).toHaveAttribute("aria-invalid", "true");
  await schedule.getByLabelText("Day").last().click();
  await press("01052027{Control>}s{/Control}");
  await expect.element(schedule).not.toBeInTheDocument();
  // One entry proves that the first attempt sent nothing. It holds the two changed fields and no
  // others, with 01 05 2027 turned into 2027-05-01.
  expect(sent).toEqual([{ amount: "47000", endDate: "2027-05-01" }]);
});

test("a schedule that somebody else records at the same time is recorded once", async () => {
  const { sent, server } = await open("/expenses");
  await page.getByRole("tab", { name: "Recurring 1" }).click();
  await page.getByText("Shop rent").click();
  await dialog("Shop rent").getByRole("button", { name: "Record Now" }).click();
  const record = dialog("Record this expense").getByRole("button", { name: "Record expense" });
  // Waits until the dialog is ready with the old due date; swapping the answer earlier could let
  // it start from the new one and see no difference.
  await expect.element(record).toBeEnabled();
  // Stands for a recording by somebody else: the due date has moved on from 2026-06-01 between
  // opening the dialog and pressing the button.
  server.change({
    "GET /api/v1/expenses/recurring/r1": { ...RENT, nextDueDate: "2099-01-31" },
  });
  await record.click();
  await expect.element(page.getByText("Somebody has recorded or changed it meanwhile")).toBeVisible();
  // The common handler notes each recording, so an empty list means the request was never made.
  expect(sent).toEqual([]);
});

test("a schedule that is overdue is paid today, or owed since the day it was due", async () => {
  const { sent } = await open("/expenses");
  await page.getByRole("tab", { name: "Recurring 1" }).click();
  await expect.element(page.getByText("2 days overdue")).toBeVisible();
  await page.getByText("Shop rent").click();
  await dialog("Shop rent").getByRole("button", { name: "Record Now" }).click();
  const amount = dialog("Record this expense").getByLabelText("Amount");
  // A comma in this place could mean 4550 or 45.50, so the form asks for a plain number and puts
  // the focus back on the amount.
  await amount.fill("45,50");
  await page.getByRole("button", { name: "Record expense" }).click();
  await expect.element(page.getByText("Enter a number like 1250 or 12.50")).toBeVisible();
  await expect.element(amount).toHaveFocus();
  await amount.fill("45500");
  const dayOf = () => dialog("Record this expense").getByLabelText("Day").first();
  // The last two characters of an ISO date are its day, which is what the first part of the date
  // field shows.
  await expect.element(dayOf()).toHaveValue(businessToday().slice(-2));
  await dialog("Record this expense").getByLabelText("Status").selectOptions("pending");
  // Owed and not paid, the expense moves from today to the schedule's due date, 2026-06-01.
  await expect.element(dayOf()).toHaveValue("01");
  const reply = holdRequests();
  await page.getByRole("button", { name: "Record expense" }).click();
  // The notice goes by itself.
  reply();
  await expect.element(page.getByText("Recorded as EXP-26-000006.")).toBeVisible();
  await expect.element(dialog("Shop rent")).not.toBeInTheDocument();
  // An exact comparison: reference and notes go out as null when left blank, and the date is the
  // due date although nobody typed it.
  expect(sent).toEqual([
    {
      expenseDate: "2026-06-01",
      totalAmount: "45500",
      status: "pending",
      referenceNumber: null,
      notes: null,
    },
  ]);
});

test("while another search is on its way, the last one's sum is as pale as its rows", async () => {
  const { server } = await open("/expenses");
  // Built from the summary in the answer, a count of 1 and 1180.00, and not by adding up rows.
  const sum = page.getByText("1 expense · ₹1,180 total");
  await expect.element(sum).toBeVisible();
  // A promise that never settles keeps the search under way, so the earlier rows and their sum
  // stay on screen for the check.
  server.change({ "GET /api/v1/expenses": () => new Promise<never>(() => {}) });
  await page.getByRole("searchbox", { name: "Search expenses" }).fill("rent");
  // Polled, because the search starts and the style changes some time after the text is filled in.
  await expect.poll(() => getComputedStyle(sum.element()).opacity).toBe("0.5");
});

test("a new expense shows how much of it is GST, and leads to what is missing", async () => {
  const { sent } = await open("/expenses/new");
  await expect.element(field("Description")).toHaveFocus();
  await field("Purchase type").selectOptions("gst_itc");
  // With 5% included, 100.01 / 1.05 is 95.247…, shown as 95.25. That leaves 4.76 of tax, so the
  // parts still add up to the amount paid.
  await field("Total Amount").fill("100.01");
  await field("GST Rate").selectOptions("5");
  await expect.element(page.getByText("₹95.25")).toBeVisible();
  await press("{Control>}s{/Control}");
  // The description is the missing field, so a refused save takes the focus there from wherever it
  // was.
  await expect.element(field("Description")).toHaveFocus();
  expect(sent).toEqual([]);

  // Typed without choosing a field, so it works only because the focus has already been moved to
  // the description.
  await press("Tempo");
  await field("Category").selectOptions("c1");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("Generator repair")).toBeVisible();
  expect(sent).toMatchObject([
    { description: "Tempo", categoryId: "c1", totalAmount: "100.01", taxType: "gst_itc", gstRate: "5" },
  ]);
  // A partial match lets further properties pass, so the two that must be absent are checked
  // separately. Absent is not the same as null here.
  expect(sent[0]).not.toHaveProperty("paidFromAccountId");
  expect(sent[0]).not.toHaveProperty("recurring");
});

test("the first category of a shop is made beside the expense, which stays", async () => {
  // One array behind both handlers: the page sees the new category as soon as it reads the list
  // again after the request.
  const categories: object[] = [];
  const { sent } = await open("/expenses/new", {
    "GET /api/v1/expenses/categories": () => categories,
    "POST /api/v1/expenses/categories": (category) => {
      // The id is given by the server, so c9 in the saved expense shows that the form took over
      // the answer and did not make up its own.
      categories.push({ ...Object(category), id: "c9", isActive: true });
      return categories[0] ?? {};
    },
  });
  await field("Description").fill("Tempo");
  await field("Total Amount").fill("100");
  await field("Name the first one").fill("Transport");
  await press("{Enter}");
  await expect.element(field("Category").first()).toHaveDisplayValue("Transport");
  await press("{Control>}s{/Control}");
  // The expense went out once and with its description, so Enter in the field for the new category
  // made the category without losing what was entered.
  await expect.poll(() => sent).toMatchObject([{ description: "Tempo", categoryId: "c9" }]);
});

test("a further press of Save books nothing more while the list is on its way", async () => {
  // The list never finishes loading, so the form stays on screen after a successful save. That is
  // the gap in which a second press could book the expense again.
  const { sent } = await open("/expenses/new", {}, new Promise(() => {}));
  await field("Description").fill("Tempo");
  await field("Category").selectOptions("c1");
  await field("Total Amount").fill("100");
  await press("{Control>}s{/Control}");
  // Waits for the first request to arrive; a second press before that would test something else.
  await expect.poll(() => sent).toHaveLength(1);
  await press("{Control>}s{/Control}");
  await expect.element(page.getByRole("button", { name: "Saving…" })).toBeDisabled();
  // Nor does another amount that nobody would save.
  await press("0");
  // The key press has no effect: the amount is still 100 and not 1000.
  await expect.element(field("Total Amount")).toHaveValue("100");
  expect(sent).toHaveLength(1);
});

test("whoever may enter expenses and not see them is told of each, and enters the next", async () => {
  const permissions = ["expenses.create"];
  // Without the right to view, there is no list to go to after saving. The form stays, names the
  // saved reference and empties itself for the next entry.
  const { sent } = await open("/expenses/new", { "GET /api/v1/me": { ...owner, permissions } });
  await field("Description").fill("Tempo");
  await field("Category").selectOptions("c1");
  await field("Total Amount").fill("100");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("Expense saved: EXP-26-000005")).toBeVisible();
  await expect.element(field("Description")).toHaveValue("");
  expect(sent).toHaveLength(1);
});

test("a change that was saved although its answer was lost is not asked for once more", async () => {
  // Read by one handler and replaced by the other, so a later read shows what was really saved.
  let stored = REPAIR;
  await open("/expenses/e1", {
    "GET /api/v1/expenses/e1": () => stored,
    "PATCH /api/v1/expenses/e1": (changes) => {
      // Stored before the error is thrown: the server has the change and the page learns only that
      // its request failed.
      stored = { ...stored, ...Object(changes) };
      // The kind of error that fetch rejects with when the connection breaks, as opposed to a
      // refusal with a status.
      throw new TypeError("Failed to fetch");
    },
  });
  await field("Description").fill("Tempo");
  const save = page.getByRole("button", { name: "Save Expense" });
  await save.click();
  // Nothing is left to save once the stored expense equals what is in the form, so the button goes
  // back to disabled with the new text in place.
  await expect.element(save).toBeDisabled();
  await expect.element(field("Description")).toHaveValue("Tempo");
  await expect.element(page.getByText(/save once more/)).not.toBeInTheDocument();
});

test("the next time is one period later, until somebody says when", async () => {
  await open("/expenses/new");
  // Joins the inputs of one date field in the order they stand, which gives day-month-year.
  const dateOf = (name: string) =>
    [...page.getByRole("group", { name }).element().querySelectorAll("input")]
      .map(({ value }) => value)
      .join("-");
  await page.getByRole("group", { name: "Expense Date" }).getByLabelText("Day").click();
  // The last day of a long month is chosen on purpose. One month later has no 31st, so the date
  // falls back to 28-02-2026.
  await press("31012026");
  await field("Make recurring").click();
  await expect.poll(() => dateOf("Next Due Date")).toBe("28-02-2026");
  await field("Frequency").selectOptions("quarterly");
  // Counted from the expense date, not from the date shown before: 31 January plus three months
  // ends on 30 April, whereas 28 February plus three would give 28 May.
  await expect.poll(() => dateOf("Next Due Date")).toBe("30-04-2026");
  await page.getByRole("group", { name: "Next Due Date" }).getByLabelText("Day").click();
  // From here on the date is the user's own. A yearly period would otherwise move it to 2027, but
  // it stays at 15-04-2026.
  await press("15");
  await field("Frequency").selectOptions("yearly");
  await expect.poll(() => dateOf("Next Due Date")).toBe("15-04-2026");
});

test("a refusal is in sight also at the end of the form", async () => {
  await open("/expenses/new", { "POST /api/v1/expenses": new Refused(400, "That day is closed") });
  await field("Description").fill("Tempo");
  await field("Category").selectOptions("c1");
  await field("Total Amount").fill("100");
  // Filled last, so that the form is at its lower end when the refusal arrives.
  await field("Notes").fill("From the market");
  await press("{Control>}s{/Control}");
  // Being visible would not be enough, since an element scrolled out of sight counts as visible
  // too.
  await expect.element(page.getByText("That day is closed")).toBeInViewport();
  await expect.element(field("Notes")).toHaveValue("From the market");
});

test("a category stays open when its new name moves it in the list", async () => {
  const named = (id: string, name: string) => ({
    id,
    name,
    color: "#0ea5e9",
    isActive: true,
    expenseCount: 0,
  });
  // In order of name. The rename turns Advertising into Signs, which moves it from first to second
  // place, so a screen that remembered the position would end up on Rent.
  let categories = [named("c1", "Advertising"), named("c2", "Rent")];
  const { sent } = await open("/expenses/categories", {
    "GET /api/v1/expenses/categories": () => categories,
    "PATCH /api/v1/expenses/categories/c1": (body: unknown) => {
      // This list is the one that open returns. The handler may name it before it exists, because
      // it runs only when a request comes, after open has finished.
      sent.push(body);
      categories = [named("c2", "Rent"), named("c1", "Signs")];
      return {};
    },
  });
  const name = page.getByLabelText("Name");
  await name.fill("Signs");
  // Leaving with an unsaved name brings up a question; "Keep editing" must leave both the category
  // and the typed name as they were.
  await page.getByRole("button", { name: "Rent" }).click();
  await page.getByRole("button", { name: "Keep editing" }).click();
  await expect.element(name).toHaveValue("Signs");
  // A name of blanks counts as empty, so saving asks for one and sends nothing.
  await name.fill(" ");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByText("Required", { exact: true })).toBeVisible();
  await name.fill("Signs");
  await press("{Control>}s{/Control}");
  await expect.element(page.getByRole("button", { name: "Signs" })).toHaveAttribute("aria-current", "true");
  await expect.element(name).toHaveValue("Signs");
  // One entry: neither the attempt to leave nor the blank name reached the server.
  expect(sent).toEqual([{ name: "Signs" }]);
});

test("of an expense in the books only the words can be changed", async () => {
  const { sent } = await open("/expenses/e1", {
    "GET /api/v1/expenses/e1": { ...REPAIR, journalEntryId: "j1" },
  });
  await expect.element(field("Total Amount")).toBeDisabled();
  // Disabled here because nothing has been changed yet, not because of the lock; the new
  // description below makes saving possible.
  await expect.element(page.getByRole("button", { name: "Save Expense" })).toBeDisabled();
  await field("Description").fill("Generator repair, coil");
  await page.getByRole("button", { name: "Save Expense" }).click();
  await expect.element(page.getByRole("tab", { name: "Expenses" })).toBeVisible();
  // Had the locked amounts been sent along unchanged, this exact comparison would fail.
  expect(sent).toEqual([{ description: "Generator repair, coil" }]);
});

test("a note leaves payment and GST of the expense alone, also where the form hides them", async () => {
  // The expense is stored with GST while the form configuration hides that section. Saving must
  // not take the hidden fields for emptied ones and send a changed tax type or payment.
  const { sent } = await open("/expenses/e1", {
    "GET /api/v1/settings/fields/expense/form-config": {
      entity: "expense",
      requiredFields: [],
      coreRequiredFields: [],
      hiddenFields: [],
      hiddenSections: ["gst"],
      customFields: [],
    },
  });
  await field("Notes").fill("Called twice");
  await page.getByRole("button", { name: "Save Expense" }).click();
  await expect.element(page.getByRole("tab", { name: "Expenses" })).toBeVisible();
  expect(sent).toEqual([{ notes: "Called twice" }]);
});

test("an expense whose answer was lost is found and not booked twice; an equal older one is another", async () => {
  // Gives the expense the same day as the clock, so that it equals the one entered below in day,
  // description and amount.
  const tea = { ...REPAIR, description: "Tea", totalAmount: "20.00", expenseDate: itIsNoon() };
  const made = [{ ...tea, id: "older", status: "paid", paymentMethod: "bank_transfer", taxType: "no_gst" }];
  // Hands out a copy of the list, so that an answer already given does not change when another
  // expense is added.
  const { server } = await open("/expenses/new", {
    "GET /api/v1/expenses": () => ({ items: [...made], nextCursor: null }),
    "POST /api/v1/expenses": () => {
      // Books the expense and then answers with an error. The new entry differs from the older one
      // by id and reference alone, so a comparison of contents cannot tell them apart.
      made.push({ ...(made[0] as (typeof made)[0]), id: "lost", reference: "EXP-26-000006" });
      return new Refused(502, "Bad gateway");
    },
  });
  await field("Description").fill("Tea");
  await field("Category").selectOptions("c1");
  await field("Total Amount").fill("20");
  const save = page.getByRole("button", { name: "Save Expense" });
  await save.click();
  await expect.element(page.getByRole("alert")).toBeVisible();
  // The second press has to find the expense booked by the first and go on to the list.
  await save.click();
  await expect.element(page.getByRole("tab", { name: "Expenses" })).toBeVisible();
  // Counts the requests and not the bodies, because the route's own handler does not note them.
  expect(server.asked.filter((route) => route === "POST /api/v1/expenses")).toHaveLength(1);
});

test("who may not see the expenses is told so, and not asked to try again", async () => {
  // A refusal for lack of rights would come back the same on another try, so no button offers one.
  // The recurring schedules have a route of their own and still load.
  await open("/expenses", { "GET /api/v1/expenses": new Refused(403, "You may not see expenses") });
  await expect.element(page.getByText("You may not see expenses")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Retry" })).not.toBeInTheDocument();
  await page.getByText("Recurring").click();
  await expect.element(page.getByText("Shop rent")).toBeVisible();
});

test("a chosen filter holds when its panel is opened again", async () => {
  await open("/expenses");
  // Asks for the exact name, since a partial match could also hit other buttons that contain the
  // word.
  const filter = page.getByRole("button", { name: "Filter", exact: true });
  const repairs = page.getByRole("radio", { name: "Repairs" });
  await filter.click();
  await repairs.click();
  await page.getByRole("button", { name: "Apply" }).click();
  // The option has gone from the page, which shows that the panel really closed and that the next
  // click opens it afresh.
  await expect.element(repairs).not.toBeInTheDocument();
  await filter.click();
  await expect.element(page.getByRole("button", { name: "Category Repairs" })).toBeVisible();
});
