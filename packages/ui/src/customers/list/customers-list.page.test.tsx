/*
 * Drives the customer list in a browser page against a stubbed server: keys, tabs, links, paging,
 * payments, deletion, refusals and the counter's own copy. openList sets the default answers and
 * routes, and a test overrides single answers by their method and path. Answers given as functions
 * let a test record the query or change its reply midway. Checks that depend on a load or a move
 * of focus are retried until they hold, as the page settles only after the action.
 */
import "#ui/kit/theme/index.css";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { pulledCustomer } from "#shared/sync/pulled-rows.fixture.ts";
import { CustomerBulkAddPage } from "#ui/bulk/customers/pages.tsx";
import { customerFromMirror } from "#ui/data/customers-from-mirror.ts";
import { noteServerAnswers } from "#ui/lib/online.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { CustomerFormPage } from "../form/customer-form-page.tsx";
import { CustomersListScreen } from "./customers-list-screen.tsx";

/**
 * Builds a row as the counter stores it; customerFromMirror turns the same row into a server
 * answer, so both sources describe the same people.
 */
const stored = (id: string, name: string, duesBalance = "0.00") =>
  pulledCustomer({ id, name, phone: "9811000101", duesBalance });
/**
 * Only Anil owes anything here. The order matters, as the key tests step from Anil to Bina to
 * Chitra.
 */
const CUSTOMERS = [
  stored("anil", "Anil Kumar", "1500.00"),
  stored("bina", "Bina Rao"),
  stored("chitra", "Chitra"),
];
/**
 * Has no right to record payments; the payment test adds it.
 */
const owner = {
  ...signedIn,
  permissions: ["customers.view", "customers.create", "customers.edit", "suppliers.view"],
};

/**
 * The given answers are spread last, so one with the same key replaces the default and the others
 * stay. The default total of 240 is far above the three items, which tells loaded rows from the
 * total.
 */
async function openList(path = "/customers", answers: Parameters<typeof testServer>[0] = {}) {
  testServer({
    "GET /api/v1/me": owner,
    "GET /api/v1/customers": { items: CUSTOMERS.map(customerFromMirror), nextCursor: null, total: 240 },
    "GET /api/v1/customers/chitra": customerFromMirror(stored("chitra", "Chitra")),
    "GET /api/v1/customers/anil/counterparty": {
      linked: null,
      receivable: "0.00",
      payable: "0.00",
      net: "0.00",
      suggestions: [{ id: "s1", name: "Kumar Mills", phone: null, gstin: null, match: "phone" }],
    },
    ...answers,
  });
  return openPage(path, undefined, [
    { path: "/customers", Component: CustomersListScreen },
    { path: "/customers/new", Component: CustomerFormPage },
    { path: "/customers/bulk-add", Component: CustomerBulkAddPage },
    { path: "/suppliers", element: <p>All suppliers</p> },
  ]);
}

const press = (keys: string) => userEvent.keyboard(keys);
const dialog = (name: string) => page.getByRole("dialog", { name });
/**
 * Gives the text of the table row that holds the focus, or undefined when the focus is outside a
 * table row.
 */
const focusedRow = () => document.activeElement?.closest("tr")?.textContent;

// Whatever an earlier test kept in localStorage is dropped, and the fixed viewport gives each test
// the same page size.
beforeEach(async () => {
  localStorage.clear();
  await page.viewport(1366, 680);
});

test("the keys lead from the search to a profile, on to the next one and back to its row", async () => {
  await openList();
  await expect.element(page.getByText("Showing 3 of 240 customers")).toBeVisible();
  await page.getByRole("searchbox").click();
  await press("{ArrowDown}{Enter}");
  await expect.element(dialog("Anil Kumar")).toBeVisible();
  // With the profile open, the same key moves to the next customer instead of the next row.
  await press("{ArrowDown}");
  await expect.element(dialog("Bina Rao")).toBeVisible();
  await press("{Escape}");
  // Focus lands on the customer last shown, not on Anil, whose row opened the profile.
  await expect.poll(focusedRow).toContain("Bina Rao");
  await press("{ArrowDown}");
  await expect.poll(focusedRow).toContain("Chitra");
});

test("under the tab of dues stands nobody who owes nothing", async () => {
  const asked: string[] = [];
  await openList("/customers", {
    "GET /api/v1/customers": (_body, _headers, query) => {
      // Each request leaves its query here, and at(-1) reads the newest, so earlier loads do not
      // disturb the checks.
      asked.push(String(query));
      return { items: [], nextCursor: null, total: 0 };
    },
  });
  const tab = (name: string) => page.getByRole("tab", { name });
  await tab("Inactive").click();
  await expect.poll(() => asked.at(-1)).toMatch(/^status=inactive&/);
  await tab("With Dues").click();
  await expect.poll(() => asked.at(-1)).toMatch(/^dueBand=has-due&/);
  await expect.element(tab("With Dues")).toHaveAttribute("aria-selected", "true");
  // From here the filter contradicts the tab. The screen then treats the tab as "all", so has-due
  // is no longer asked and no-due is.
  await page.getByRole("button", { name: "Filter" }).click();
  await page.getByRole("button", { name: /^Has Outstanding/ }).click();
  await page.getByText("Fully Paid").click();
  await page.getByRole("button", { name: "Apply filters" }).click();
  await expect.element(tab("With Dues")).toHaveAttribute("aria-selected", "false");
  await expect.poll(() => asked.at(-1)).toMatch(/^dueBand=no-due&/);
});

test("whoever comes back from a customer's form goes on at that row", async () => {
  await openList("/customers?back=bina");
  await expect.poll(focusedRow).toContain("Bina Rao");
  await press("{ArrowDown}");
  await expect.poll(focusedRow).toContain("Chitra");
});

test("the list that comes back after a new customer shows him, whoever was looked for before", async () => {
  const made = customerFromMirror(stored("deepa", "Deepa Nair"));
  const { router } = await openList("/customers", { "POST /api/v1/customers": made });
  const search = page.getByRole("searchbox");
  // Searching for Anil would hide Deepa, so it is emptied. The second search matches her number
  // 9811000101 once its space is ignored, so it may stay.
  for (const [looked, left] of [
    ["Anil", ""],
    ["98110 00101", "98110 00101"],
  ] as const) {
    await search.fill(looked);
    await router.navigate("/customers/new");
    await page.getByRole("textbox", { name: "Name" }).fill("Deepa Nair");
    await page.getByRole("textbox", { name: "Phone" }).fill("9811000101");
    await press("{Control>}s{/Control}");
    // The search box belongs to the list, so finding it again also shows that saving led back
    // there.
    await expect.element(search).toHaveValue(left);
  }
  await router.navigate("/customers/bulk-add");
  await page.getByRole("textbox", { name: "Customer Name" }).fill("Deepa Nair");
  await page.getByRole("textbox", { name: "Phone" }).fill("9811000102");
  await press("{Control>}s{/Control}");
  await expect.element(search).toHaveValue("");
});

test("a refused page says so, and comes with the next press", async () => {
  const [first, ...others] = CUSTOMERS.map(customerFromMirror);
  // Read afresh at each request, so later assignments change what the next press gets. The cursor
  // is what brings the Load more button.
  let answer: object = { items: [first], nextCursor: "c1" };
  await openList("/customers", { "GET /api/v1/customers": () => answer });
  const more = page.getByRole("button", { name: "Load more" });
  await expect.element(more).toBeVisible();
  answer = new Refused(403, "You may see no more");
  await more.click();
  await expect.element(page.getByRole("alert")).toHaveTextContent("You may see no more");
  // The refusal did not use up the page: the same button asks again, and a null cursor then takes
  // it away.
  answer = { items: others, nextCursor: null };
  await more.click();
  await expect.element(page.getByText("Chitra")).toBeVisible();
  await expect.element(page.getByRole("alert")).not.toBeInTheDocument();
  // The button is gone: whoever reads on is at the first row that it brought.
  expect(document.activeElement?.textContent).toContain(others[0]?.name);
});

test("a link opens a profile once", async () => {
  const { router } = await openList("/customers?view=chitra");
  await expect.element(dialog("Chitra")).toBeVisible();
  // The parameter is taken out once the profile is open, so the address no longer asks for it.
  await expect.poll(() => router.state.location.search).toBe("");
});

test("a profile opened from another screen closes into that screen", async () => {
  const { router } = await openList("/customers");
  // Leaving the list first makes the suppliers page the place that closing has to return to.
  await router.navigate("/suppliers");
  await expect.element(page.getByText("All suppliers")).toBeVisible();
  await router.navigate("/customers?view=chitra");
  await expect.element(dialog("Chitra")).toBeVisible();
  await expect.poll(() => router.state.location.search).toBe("");
  await press("{Escape}");
  await expect.poll(() => router.state.location.pathname).toBe("/suppliers");
});

test("a link to a customer who was deleted says so", async () => {
  const message = "This customer was not found";
  const { router } = await openList("/customers?view=gone", {
    "GET /api/v1/customers/gone": new Refused(404, "NOT_FOUND", { message }),
  });
  await expect.element(page.getByText(message)).toBeVisible();
  // The parameter goes even when nobody was found.
  await expect.poll(() => router.state.location.search).toBe("");
});

test("a profile that a link opened on the list itself closes into the list", async () => {
  const { router } = await openList();
  await expect.element(page.getByText("Chitra")).toBeVisible();
  await router.navigate("/customers?view=chitra");
  await expect.element(dialog("Chitra")).toBeVisible();
  await expect.poll(() => router.state.location.search).toBe("");
  await press("{Escape}");
  await expect.element(dialog("Chitra")).not.toBeInTheDocument();
  expect(router.state.location.pathname).toBe("/customers");
});

test("a payment changes what a linked customer owes, also when the list has not loaded them", async () => {
  // The server's side of the debt: the POST lowers it from 500.00 to 400.00, and a later GET of
  // Dev reads the new value. Dev is not among the listed rows, so refreshing the list alone could
  // not update his profile.
  let owed = "500.00";
  await openList("/customers?view=dev", {
    "GET /api/v1/me": { ...owner, permissions: [...owner.permissions, "billing.payment.record"] },
    "GET /api/v1/customers/dev": () => customerFromMirror(stored("dev", "Dev", owed)),
    "GET /api/v1/customers/dev/financials": { openInvoiceCount: 0, overdue: {}, lastPayment: null },
    "GET /api/v1/receipts/suggest": { totalOutstanding: "500.00", invoices: [] },
    "GET /api/v1/receipts": { items: [], nextCursor: null },
    "POST /api/v1/receipts": () => {
      owed = "400.00";
      return { id: "r1", receiptNumber: "RCT-1", method: "cash", amount: "100.00" };
    },
  });
  await dialog("Dev").getByRole("tab", { name: "Financials" }).click();
  await expect.element(dialog("Dev").getByText("₹500.00")).toBeVisible();
  await dialog("Dev").getByRole("button", { name: "Record Payment" }).click();
  await page.getByRole("textbox", { name: "Cash", exact: true }).fill("100");
  // Both open dialogs have a button of this name, so the search is confined to the receipt form.
  await dialog("Record Payment").getByRole("button", { name: "Record Payment" }).click();
  await expect.element(dialog("Dev").getByText("₹400.00")).toBeVisible();
});

test("a deleted customer is no longer among the selected ones", async () => {
  await openList("/customers", { "DELETE /api/v1/customers/anil": {} });
  await page.getByRole("checkbox", { name: "Select all customers" }).click();
  await page.getByText("Anil Kumar").click();
  await page.getByRole("button", { name: "Delete" }).click();
  await dialog("Delete this customer?").getByRole("button", { name: "Delete" }).click();
  // The list answer still holds all three, so 2 must come from taking Anil out of the selection.
  await expect.element(page.getByText("2 selected")).toBeVisible();
});

test("a refused link leaves the card as it was, and says why", async () => {
  await openList("/customers", {
    "PUT /api/v1/customers/anil/counterparty": new Refused(409, "Kumar Mills is linked to another customer"),
  });
  await page.getByText("Anil Kumar").click();
  await expect.element(dialog("Anil Kumar").getByText("Same phone")).toBeVisible();
  await page.getByRole("button", { name: "Link" }).click();
  await expect.element(page.getByText("Kumar Mills is linked to another customer")).toBeVisible();
  await expect.element(page.getByRole("button", { name: "Link" })).toBeEnabled();
});

test("without the server the counter's own customers are shown, and no more than it knows of them", async () => {
  noteServerAnswers(false);
  // The flag outlives the test, so it is set back even when a check fails.
  onTestFinished(() => noteServerAnswers(true));
  testServer(null);
  await openPage("/customers", { db: { customers: async () => CUSTOMERS } }, [
    { path: "/customers", Component: CustomersListScreen },
  ]);
  await page.getByText("Anil Kumar").click();
  await expect.element(dialog("Anil Kumar").getByText("Not stored on this counter").first()).toBeVisible();
  await expect.element(page.getByRole("columnheader", { name: "Company" })).not.toBeInTheDocument();
});

test("with the network up and the shop's server away, the counter's own rows are not taken for the server's", async () => {
  // Unlike in the test before, the online flag is left alone, so only the stale rows can tell the
  // screen that it is offline.
  testServer(null);
  await openPage("/customers", { db: { customers: async () => CUSTOMERS } }, [
    { path: "/customers", Component: CustomersListScreen },
  ]);
  await expect.element(page.getByText("Anil Kumar")).toBeVisible();
  await expect.element(page.getByRole("status").filter({ hasText: "offline" })).toBeVisible();
  await expect.element(page.getByRole("columnheader", { name: "Company" })).not.toBeInTheDocument();
});

test("a list that the server refuses says so and offers no second try", async () => {
  const message = "You may not see customers.";
  await openList(undefined, { "GET /api/v1/customers": new Refused(403, "FORBIDDEN", { message }) });
  await expect.element(page.getByRole("alert")).toHaveTextContent(message);
  // Looked at only after the alert has appeared; before that, a missing button would prove
  // nothing.
  expect(page.getByRole("button", { name: "Retry" }).elements()).toHaveLength(0);
});
