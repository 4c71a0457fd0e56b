/*
 * Drives the reports pages in a browser against a test server whose answers each test lays down by
 * route. A test opens a page, acts as a user would and waits for what the page shows, asks for or
 * stores. Several tests change the server's answer between two steps, so the order of change and
 * click decides which answer the page gets. The builders and constants between the tests hold the
 * answers, with amounts chosen so that each can be recognised on the page.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { statementRow } from "#shared/reports/party-statements.fixture.ts";
import type { CustomerStatementResponse } from "#shared/reports/party-statements.ts";
import type { SalesSummaryResponse } from "#shared/reports/sales-summary.ts";
import type { PlLine, ProfitLossResponse } from "#shared/reports/statements.ts";
import type { ReportTable } from "#shared/reports/tables.ts";
import { itIsNoon } from "#shared/rules/noon.fixture.ts";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { cellsOf } from "#ui/kit/list/cells.fixture.ts";
import { heldBack } from "#ui/lib/held-back.fixture.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";
import { statementLine } from "./statements/lines.fixture.ts";

/**
 * What the user may do in most tests. The test about the missing right answers with signedIn alone
 * instead.
 */
const permissions = ["reports.view", "reports.export", "accounting.view", "customers.view"];
/**
 * The routes spread into each test's server. A test's own routes come after the spread, so they
 * win over one of the same name here.
 */
const shop = {
  "GET /api/v1/me": { ...signedIn, permissions },
  "GET /api/v1/branches": { branches: [], registrations: [] },
  "GET /api/v1/notifications": { items: [], unreadCount: 0 },
};

// Pins are kept in localStorage, so one test's choices would otherwise show up in the next.
beforeEach(() => {
  localStorage.clear();
  itIsNoon();
});
// Takes back the spy on the anchor's click, which sits on the prototype and would otherwise catch
// the clicks of later tests too.
afterEach(() => vi.restoreAllMocks());

test("pins and the latest reports follow what the user does", async () => {
  testServer(shop);
  await openPage("/reports");
  const section = (name: string) => page.getByRole("region", { name, exact: true });
  await expect
    .element(section("Recently Viewed").getByText("Reports you open will appear here"))
    .toBeVisible();
  // Taking Profit & Loss out before adding Dead Stock leaves five pins, with the new one last, as
  // the stored text below shows.
  await userEvent.click(section("Pinned").getByRole("button", { name: "Unpin: Profit & Loss" }));
  await userEvent.click(section("Inventory").getByRole("button", { name: "Pin to the top: Dead Stock" }));
  await expect.element(section("Pinned").getByText("Dead Stock")).toBeVisible();
  // Compares the whole text, so the order of the pins counts as well as their names. The write is
  // polled for, since it need not have happened by the time the pin is visible.
  await expect
    .poll(() => localStorage.getItem("tobrenk.report-prefs.u1"))
    .toBe('{"pinned":["sales-sum","cust-stmt","inv-sum","item-stock","dead-stock"]}');

  // Part of a name in small letters is enough to find the report. It has to be opened and left
  // again before it can appear among the latest.
  await userEvent.fill(page.getByRole("searchbox", { name: "Find a report..." }), "day b");
  await userEvent.click(page.getByRole("button", { name: "Day Book", exact: true }));
  await userEvent.click(page.getByRole("button", { name: "All Reports" }));
  await expect.element(section("Recently Viewed").getByText("Day Book")).toBeVisible();
});

/**
 * A page of count bills out of 51. The metrics and totals stay the same whatever the count, as
 * they speak of the whole period and not of the page. The first bill has no number and none has a
 * customer, which brings out the "-" and "Walk-in" of the table.
 */
const bills = (count: number, nextCursor: string | null): SalesSummaryResponse => ({
  metrics: {
    totalSales: "5100.00",
    totalSalesDeltaPct: "12.5",
    billCount: 51,
    billCountDeltaPct: null,
    avgBillValue: "100.00",
    avgBillValueDeltaPct: "0",
    returns: "0.00",
    returnsDeltaPct: "3",
  },
  rows: Array.from({ length: count }, (_, number) => ({
    billId: `b${number}`,
    date: "2026-09-05",
    billNumber: number === 0 ? null : `I-${number}`,
    customerName: null,
    itemCount: 2,
    amount: "100.00",
    paymentMode: "upi",
    paymentStatus: "paid",
  })),
  totalBillCount: 51,
  totalAmount: "5100.00",
  nextCursor,
});

test("the sales summary leafs through its bills, and a search begins with the first page", async () => {
  // Fifty bills fill one page, and the cursor "p2" says that more follow: 51 bills make two pages.
  const server = testServer({ ...shop, "GET /api/v1/reports/sales-summary": bills(50, "p2") });
  await openPage("/reports/sales-summary");
  await expect.element(page.getByText("Showing 1–50 of 51 transactions")).toBeVisible();
  await expect
    .poll(() => cellsOf("tbody")[0])
    .toEqual(["05 Sep 2026", "-", "Walk-in", "2", "₹100.00", "UPI", "Paid"]);
  // Changed before the click, so the second page gets the single remaining bill and no further
  // cursor.
  server.change({ "GET /api/v1/reports/sales-summary": bills(1, null) });
  // The element is taken once and clicked directly. A click through userEvent waits until the
  // button can be pressed, so a second one could come too late to count as a double press.
  const next = page.getByRole("button", { name: "Next →" }).element();
  // A double press, before the server has answered, leads one page on.
  for (let press = 0; press < 2; press++) {
    next.dispatchEvent(new MouseEvent("click", { bubbles: true }));
    // Lets waiting promise callbacks run between the presses, without giving the server's answer
    // time to be shown.
    await Promise.resolve();
  }
  // The second page begins at 50 + 1 and holds one bill, hence 51–51. Had both presses counted,
  // the page would have gone past the second.
  await expect.element(page.getByText("Showing 51–51 of 51 transactions")).toBeVisible();
  await expect.element(page.getByText("Page 2 of 2")).toBeVisible();
  // The answer still counts 51 bills, so "of 2" stays and only the page number shows that the
  // search went back to the start.
  await userEvent.fill(page.getByRole("searchbox", { name: "Search bills..." }), "ravi");
  await expect.element(page.getByText("Page 1 of 2")).toBeVisible();
});

test("a page whose bills are gone by the time it is asked for leads back to the first", async () => {
  const server = testServer({ ...shop, "GET /api/v1/reports/sales-summary": bills(50, "p2") });
  await openPage("/reports/sales-summary");
  const first = page.getByText("Showing 1–50 of 51 transactions");
  await expect.element(first).toBeVisible();
  // The total still says 51 while the rows are gone, as when bills vanish between two reads.
  server.change({ "GET /api/v1/reports/sales-summary": bills(0, null) });
  await userEvent.click(page.getByRole("button", { name: "Next →" }));
  // Two requests, one for each page. From here the server has only an empty page to give, so the
  // fifty bills seen next must come from the answer read before.
  await expect.poll(() => server.asked.filter((route) => route.endsWith("/sales-summary")).length).toBe(2);
  await expect.element(first).toBeVisible();
});

/**
 * A line without an earlier amount: the change equals the current amount and the percentage is
 * null, which the table shows as "-". Whatever is passed in more comes last and wins.
 */
const plLine = (name: string, current: string, more: Partial<PlLine> = {}): PlLine => ({
  ...statementLine(name, { accountId: `id-${name}` }),
  current,
  previous: "0.00",
  change: current,
  changePct: null,
  ...more,
});
/**
 * The percentage is given and not worked out from the amounts: 900.00 beside 200.00 comes with
 * "-10", and the table has to show -10% as told.
 */
const plTotal = (current: string, changePct: string | null = null) => ({
  current,
  previous: "200.00",
  change: "0.00",
  changePct,
});
/**
 * Both periods are whole months, which is why the compare button can say "Aug 2026". There is no
 * gross profit section, so the first part ends without a result. Rent hangs under the group
 * Premises through parentKey and depth, and stays hidden until the group is opened.
 */
const profitLoss: ProfitLossResponse = {
  period: { from: "2026-09-01", to: "2026-09-30" },
  comparisonPeriod: { from: "2026-08-01", to: "2026-08-31" },
  sections: [
    { key: "sales", kind: "accounts", lines: [plLine("Sales", "900.00")], total: plTotal("900.00", "-10") },
    {
      key: "indirect_expense",
      kind: "accounts",
      lines: [
        plLine("Premises", "1000.00", { kind: "group" }),
        plLine("Rent", "1000.00", { parentKey: "Premises", depth: 1 }),
      ],
      total: plTotal("1000.00", "5"),
    },
    { key: "net_profit", kind: "computed", lines: [], total: plTotal("-100.00", "-150") },
  ],
  metrics: {
    totalIncome: "900.00",
    totalIncomePrevious: "0.00",
    totalIncomeDeltaPct: null,
    totalExpenses: "1000.00",
    totalExpensesPrevious: "0.00",
    totalExpensesDeltaPct: null,
    netProfit: "-100.00",
    netProfitPrevious: "0.00",
    netProfitDeltaPct: null,
    profitMarginPct: "-11.11",
    profitMarginPctPrevious: "0.00",
    profitMarginChangePts: null,
  },
};

test("a statement opens its groups, and its accounts lead to their ledgers over the same days", async () => {
  testServer({ ...shop, "GET /api/v1/reports/profit-loss": profitLoss });
  const { router } = await openPage("/reports/profit-loss");
  // Without this click the row for Rent would be missing from the cells expected below.
  await userEvent.click(page.getByRole("button", { name: "Premises" }));
  await expect
    .poll(() => cellsOf("tbody"))
    .toEqual([
      ["Sales Accounts", "₹900.00", "₹200.00", "-10%"],
      ["Sales", "₹900.00", "₹0.00", "-"],
      ["Indirect Expenses", "₹1,000.00", "₹200.00", "+5%"],
      ["Premises", "₹1,000.00", "₹0.00", "-"],
      ["Rent", "₹1,000.00", "₹0.00", "-"],
      ["Net Profit", "(₹100.00)", "₹200.00", "-150%"],
    ]);
  // Pressing the button turns the comparison off, and the earlier amount and the change both leave
  // the row.
  await userEvent.click(page.getByRole("button", { name: "Compare: Aug 2026" }));
  await expect.poll(() => cellsOf("tbody")[0]).toEqual(["Sales Accounts", "₹900.00"]);
  await userEvent.click(page.getByRole("button", { name: "Rent" }));
  // The account id comes from plLine, "id-" and the name, and the days are those of the
  // statement's own period.
  await expect
    .poll(() => router.state.location)
    .toMatchObject({
      pathname: "/accounting/ledgers",
      search: "?account=id-Rent&from=2026-09-01&to=2026-09-30",
    });
});

/**
 * The balance runs from 0.00 through 500.00 after the bill to 500.00 - 700.00 = -200.00 after the
 * payment. A balance below zero is shown without its sign and with "Cr".
 */
const statement: CustomerStatementResponse = {
  customer: { id: "c1", name: "Ravi Kumar", phone: null, email: null },
  period: { from: "2026-09-01", to: "2026-09-30" },
  openingBalance: "0.00",
  carriedForward: "0.00",
  rows: [
    statementRow("invoice", {
      date: "2026-09-05",
      reference: "I-7",
      note: "Wedding",
      itemCount: 1,
      debit: "500.00",
      balance: "500.00",
    }),
    statementRow("payment", {
      date: "2026-09-05",
      paymentMethod: "upi",
      credit: "700.00",
      balance: "-200.00",
    }),
  ],
  totalDebit: "500.00",
  totalCredit: "700.00",
  netMovement: "-200.00",
  closingBalance: "-200.00",
  closingSense: "cr",
  totalBilled: "500.00",
  totalPaid: "700.00",
  totalReturned: "0.00",
  outstanding: "0.00",
  transactionCount: 2,
  isOverdue: false,
  overdueSince: null,
};

test("a search narrows the rows of a customer's statement, never its balances", async () => {
  testServer({
    ...shop,
    "GET /api/v1/customers": { items: [{ id: "c1", name: "Ravi Kumar" }], nextCursor: null },
    "GET /api/v1/reports/customer-statement": statement,
  });
  await openPage("/reports/customer-statement");
  await expect.element(page.getByText("Sale - Wedding (1 item)")).toBeVisible();
  // The word is found in the payment's text, "Payment received - UPI", and not in that of the
  // sale.
  await userEvent.fill(page.getByRole("searchbox", { name: "Search transactions..." }), "UPI");
  await expect.element(page.getByText("Sale - Wedding (1 item)")).not.toBeInTheDocument();
  // The sale is gone from the rows, yet its ₹500.00 still counts in the closing line. Opening and
  // closing balance stay as well.
  await expect
    .poll(() => [...cellsOf("tbody"), ...cellsOf("tfoot")])
    .toEqual([
      ["01 Sep 2026", "Opening Balance", "₹0.00 "],
      ["05 Sep 2026", "", "Payment", "Payment received - UPI", "-", "₹700.00", "₹200.00 Cr"],
      ["30 Sep 2026", "Closing Balance", "₹500.00", "₹700.00", "₹200.00 Cr"],
    ]);
  // The file says that these are not all movements between its balances.
  const files: string[] = [];
  // Keeps the browser from really saving a file and notes its name instead. It must be a function
  // and not an arrow, because this is the anchor that was clicked.
  vi.spyOn(HTMLAnchorElement.prototype, "click").mockImplementation(function (this: HTMLAnchorElement) {
    files.push(this.download);
  });
  await userEvent.click(page.getByRole("button", { name: "Export" }));
  await userEvent.click(page.getByRole("menuitem", { name: "CSV" }));
  // The name carries the customer and then the searched word; what follows them is left open.
  await expect.poll(() => files).toEqual([expect.stringMatching(/^ledger-ravi-kumar-upi-/)]);
});

/**
 * One row whose item is null, which the table has to show as "-".
 */
const stockReport: ReportTable = {
  columns: [
    { key: "item", type: "text", sortable: true },
    { key: "stockValue", type: "money", sortable: true },
  ],
  rows: [{ id: "i1", cells: { item: null, stockValue: "10.00" } }],
  totals: { stockValue: "10.00" },
  sort: { key: "item", dir: "asc" },
  nextCursor: null,
  total: 1,
};

test("a report that cannot be read can be asked for again; without the right, nothing is exported", async () => {
  // Kept in a constant, since the later change must name exactly the route that refused.
  const route = "GET /api/v1/reports/table/low-stock";
  // The user here is signedIn without the permissions listed at the top, and so lacks the right to
  // export.
  const server = testServer({
    ...shop,
    "GET /api/v1/me": signedIn,
    [route]: new Refused(422, "BUSY"),
  });
  await openPage("/reports/table/low-stock");
  await expect.element(page.getByText("Could not load this report")).toBeVisible();
  // The good answer must be in place before Retry is pressed, or the page would be refused again.
  server.change({ [route]: stockReport });
  await userEvent.click(page.getByRole("button", { name: "Retry" }));
  await expect.element(page.getByText("Showing 1–1 of 1 rows")).toBeVisible();
  await expect.poll(() => cellsOf("tbody")).toEqual([["-", "₹10.00"]]);
  await userEvent.click(page.getByRole("button", { name: "Export" }));
  // The entry stays in the menu but is disabled, even though the report now has a row to export.
  await expect.element(page.getByRole("menuitem", { name: "CSV" })).toHaveAttribute("aria-disabled", "true");
});

test("while another period is read, the old figures keep their own heading, and nothing is done with them", async () => {
  // The branch and the total share the same figures, so one amount tells which answer is on the
  // page. It also appears in more than one cell, which is why the tests for it take the first.
  const compare = (sales: string) => {
    const figures = {
      income: sales,
      grossProfit: "0.00",
      grossMarginPct: null,
      expenses: "0.00",
      netProfit: "0.00",
      stockValue: "0.00",
      inTransit: "0.00",
    };
    return { branches: [{ branchId: "b1", branchName: "Market", ...figures }], total: figures };
  };
  // On its first day a month is today alone.
  itIsNoon("2026-06-17");
  const route = "GET /api/v1/reports/branch-compare";
  const server = testServer({ ...shop, [route]: compare("900.00") });
  await openPage("/reports/branch-compare");
  const heading = () => document.querySelector("h1 + span")?.textContent;
  const csv = page.getByRole("menuitem", { name: "CSV" });
  await expect.element(page.getByRole("cell", { name: "₹900.00" }).first()).toBeVisible();
  // Kept to be compared later: the heading must not move until the new figures arrive.
  const month = heading();

  // Holds the next answer back until letGo, which gives the checks in between a moment of waiting
  // that cannot slip by.
  const read = heldBack();
  server.change({ [route]: () => read.wait.then(() => compare("118.00")) });
  // The last eight characters of the heading, such as "Jun 2026", are enough to find the button of
  // the period.
  await userEvent.click(page.getByRole("button", { name: month?.slice(-8) }));
  await userEvent.click(page.getByRole("button", { name: "Today", exact: true }));
  // Shows that the old table is still there and marked as busy, so the two checks after it really
  // fall within the wait.
  await expect.poll(() => document.querySelector("table")?.closest("[aria-busy=true]")).toBeTruthy();
  await userEvent.click(page.getByRole("button", { name: "Export" }));
  await expect.element(csv).toHaveAttribute("aria-disabled", "true");
  expect(heading()).toBe(month);

  // Only now may figures, heading and export change, and all three have to.
  read.letGo();
  await expect.element(page.getByRole("cell", { name: "₹118.00" }).first()).toBeVisible();
  await expect.element(csv).not.toHaveAttribute("aria-disabled", "true");
  expect(heading()).not.toBe(month);
});

test("a customer far down the shop's list is found by the filter of a report, and can be taken out again", async () => {
  const ravi = { id: "c1", name: "Ravi Kumar" };
  // The list's first answer has only Asha, while Ravi Kumar can be read by his id. This stands for
  // a customer beyond the first page.
  const server = testServer({
    ...shop,
    "GET /api/v1/customers": { items: [{ id: "c2", name: "Asha" }], nextCursor: null },
    "GET /api/v1/customers/c1": ravi,
    "GET /api/v1/reports/table/sales-ret": stockReport,
  });
  await openPage("/reports/table/sales-ret");
  const filter = page.getByRole("button", { name: "Filter" });
  await userEvent.click(filter);
  // The label and its value are read as one name without a space, here "Customer" and "All".
  await userEvent.click(page.getByRole("button", { name: "CustomerAll" }));
  await expect.element(page.getByRole("checkbox", { name: "Asha" })).toBeVisible();
  // Changed only after Asha was seen, so that Ravi Kumar can come from the search alone.
  server.change({ "GET /api/v1/customers": { items: [ravi], nextCursor: null } });
  await userEvent.fill(page.getByRole("textbox", { name: "Search customers" }), "ravi");
  await userEvent.click(page.getByRole("checkbox", { name: "Ravi Kumar" }));
  await userEvent.click(page.getByRole("button", { name: "Apply" }));

  // With the list now empty, the chosen customer has to be shown without its help, or there would
  // be no box left to untick.
  server.change({ "GET /api/v1/customers": { items: [], nextCursor: null } });
  await userEvent.click(filter);
  await expect.element(page.getByRole("button", { name: "Customer1 selected" })).toBeVisible();
  await userEvent.click(page.getByRole("checkbox", { name: "Ravi Kumar" }));
  await expect.element(page.getByText("None selected - showing all")).toBeVisible();
});

test("a report is found again as it was left, and another branch begins at its first page", async () => {
  const branches = ["b1", "b2"].map((id) => ({ id, name: id, isActive: true, isTrading: true }));
  // The answer without a search, with 51 bills; with one the count is 60. Either makes two pages
  // of fifty.
  const all = bills(50, "p2");
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions, branchIds: ["b1", "b2"] },
    "GET /api/v1/branches": { branches, registrations: [] },
    // Told apart by its number: until the search is answered, no key leads to another page.
    "GET /api/v1/reports/sales-summary": (_, __, query) =>
      query.get("search") ? { ...all, totalBillCount: 60 } : all,
  });
  const { router } = await openPage("/reports/sales-summary");
  const search = page.getByRole("searchbox", { name: "Search bills..." });
  await expect.element(search).toHaveFocus();
  await userEvent.fill(search, "ravi");
  await expect.element(page.getByText("Showing 1–50 of 60 transactions")).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "Next →" }));
  await expect.element(page.getByText("Page 2 of 2")).toBeVisible();
  // Moves within the running app and does not load the page anew, so search and page number can
  // survive in memory.
  await router.navigate("/reports");
  await expect.element(page.getByRole("region", { name: "Pinned" })).toBeVisible();
  await router.navigate("/reports/sales-summary");
  await expect.element(search).toHaveValue("ravi");
  await expect.element(page.getByText("Page 2 of 2")).toBeVisible();
  // Another branch means other bills, for which the old cursor has no meaning, so the report
  // starts over.
  branchViewStore.setSelection("b2");
  await expect.element(page.getByText("Page 1 of 2")).toBeVisible();
  // The store is imported once and outlives the test, so the choice has to be undone by hand.
  branchViewStore.clearSelection();
});
