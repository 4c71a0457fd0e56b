/*
 * Runs the owner's and the cashier's dashboards in a real browser against a test server whose
 * answers are keyed by method and path. A test spreads `shop`, replaces the answers it cares
 * about, opens a page and then works by roles and visible names. What the page remembers between
 * visits matters in several tests, which is why some of them unmount the page and open it again
 * with other answers.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { DashboardSummary, ShiftDashboard } from "#shared/reports/dashboards.ts";
import { addDays, businessToday, setShopClock } from "#shared/rules/business-date.ts";
import { SETTINGS_DEFAULTS } from "#shared/settings/registry.ts";
import { openPage, Refused, signedIn, testServer } from "#ui/testing/test-page.tsx";

/**
 * From 200 to 300 is a rise of 50 percent, so the three values agree.
 */
const figure = { current: "300.00", previous: "200.00", deltaPct: 50 };
const point = (hour: string, revenue: string) => ({
  label: `2026-06-12T${hour}`,
  revenue,
  bills: 1,
  previousRevenue: "50.00",
  previousBills: 1,
});

/**
 * One day compared with the day before. The two points of the trend, 100.00 and 200.00, add up to
 * the revenue of 300.00.
 */
const summary: DashboardSummary = {
  window: {
    from: "2026-06-12",
    to: "2026-06-12",
    previousFrom: "2026-06-11",
    previousTo: "2026-06-11",
    comparison: "dod",
    partial: true,
  },
  revenue: figure,
  bills: { ...figure, current: "3" },
  avgBill: figure,
  trend: { grain: "hour", points: [point("09", "100.00"), point("10", "200.00")] },
  paymentSplit: [{ method: "cash", amount: "300.00", billCount: 3 }],
  topItems: [],
  categories: [{ name: "Rice", revenue: "300.00", quantity: "3" }],
  recentBills: [
    {
      id: "b1",
      billNumber: "I-7",
      customerName: null,
      total: "500.00",
      amountPaid: "200.00",
      paymentMethod: "upi",
      status: "finalized",
      finalizedAt: "2026-06-12T08:35:00.000Z",
    },
  ],
  dues: { total: "40.00", customerCount: 1, customers: [] },
  counters: [],
  staff: [{ key: "u1", name: "Asha Rao", revenue: "300.00", bills: 3 }],
};

/**
 * The answers for a signed-in owner. A key written after the spread replaces the one in here, so
 * overrides must come last.
 */
const shop = {
  "GET /api/v1/me": signedIn,
  "GET /api/v1/branches": { branches: [], registrations: [] },
  "GET /api/v1/settings": { ...SETTINGS_DEFAULTS, moneyAccounts: [] },
  "GET /api/v1/dashboard/summary": summary,
};

/**
 * Exact, as "Sales" would otherwise match "Sales trend" and "Sales by staff" too.
 */
const heading = (name: string) => page.getByRole("heading", { name, exact: true });

// The choice of cards is kept in local storage and would carry over into the next test.
beforeEach(() => localStorage.clear());

test("the owner chooses a period, and the insights keep it", async () => {
  testServer(shop);
  const { router } = await openPage("/dashboard");
  // The row is derived from `recentBills`: no customer name gives "Walk-in", 200.00 paid of 500.00
  // gives "Partial", and 08:35 UTC becomes 2:05 pm in the shop's time.
  await expect
    .element(page.getByRole("row", { name: /I-7/ }))
    .toHaveTextContent("Walk-in₹500.00UPI12 Jun, 2:05 pmPartial");
  await userEvent.click(page.getByRole("radio", { name: "This month" }));
  await expect.element(page.getByRole("radio", { name: "This month" })).toBeChecked();
  // The button's name runs the label and the figure together.
  await userEvent.click(page.getByRole("button", { name: /^Bills3/ }));
  await expect.element(heading("Sales")).toBeVisible();
  await expect
    .poll(() => router.state.location)
    .toMatchObject({ pathname: "/insights/sales", search: "?range=month" });
});

test("cards that are switched off in the insights leave the dashboard, for this person alone", async () => {
  testServer(shop);
  const { router } = await openPage("/insights");
  await userEvent.click(page.getByRole("button", { name: "Customise dashboard" }));
  // The two clicks work in opposite directions: afterwards the staff card is gone from the
  // dashboard, while the categories are on it.
  await userEvent.click(page.getByRole("checkbox", { name: "Sales by staff" }));
  await userEvent.click(page.getByRole("checkbox", { name: "Top categories" }));
  // Switching a card off affects the dashboard alone; the insights page goes on showing it.
  await expect.element(heading("Sales by staff")).toBeVisible();
  await router.navigate("/dashboard");
  await expect.element(heading("Top categories")).toBeVisible();
  await expect.element(heading("Sales by staff")).not.toBeInTheDocument();
  // The stored list names the cards that are hidden, not those that are shown.
  await expect.poll(() => localStorage.getItem("tobrenk.dashboard-cards.u1")).toBe('["staff"]');
});

test("who may not see the shop's figures is told so, and a failure can be tried again", async () => {
  const server = testServer({ ...shop, "GET /api/v1/dashboard/summary": new Refused(403, "FORBIDDEN") });
  const { router } = await openPage("/dashboard");
  await expect.element(page.getByText("You don't have permission to view the shop dashboard.")).toBeVisible();
  // Answers can be replaced while the page is open and apply from the next request. A 403 gives
  // the message about permission, while this 422 gives a load error with a Retry button.
  server.answers = { ...shop, "GET /api/v1/dashboard/summary": new Refused(422, "BROKEN") };
  await router.navigate("/dashboard?period=yesterday");
  await expect.element(page.getByText("Couldn't load the dashboard")).toBeVisible();
  server.answers = shop;
  await userEvent.click(page.getByRole("button", { name: "Retry" }));
  await expect.element(heading("Sales trend")).toBeVisible();
});

test("a cashier sees what the role allows, and finds who owes by a part of the number", async () => {
  const due = (id: string, name: string, phone: string | null) => ({ id, name, phone, balance: "120.40" });
  // The two dues of 120.40 make the total of 240.80. The parts that are null leave no trace on the
  // page, as the check for "Collected today" shows, and a delta of -3 is displayed as "↓ 3".
  const shift: ShiftDashboard = {
    own: { billsToday: 4, billsDelta: -3, recentBills: [] },
    estimatesToday: null,
    returnsToday: null,
    money: null,
    dues: {
      outstandingDues: "240.80",
      outstandingCustomerCount: 2,
      dueCustomers: [due("c1", "Ramesh Iyer", "9845012345"), due("c2", "Sita", null)],
    },
  };
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, roleName: "Cashier", permissions: ["billing.view", "customers.view"] },
    "GET /api/v1/dashboard/shift": shift,
  });
  const { path } = await openPage("/my-dashboard");
  await expect
    .element(page.getByRole("button", { name: /^My bills today/ }))
    .toHaveTextContent(/4↓ 3vs yesterday/);
  await expect.element(page.getByText("Collected today")).not.toBeInTheDocument();
  await expect.element(heading("Quick create")).not.toBeInTheDocument();
  // The space before the digits must not matter. "98" is found in 9845012345, and a customer
  // without a phone number has to drop out of the list without an error.
  await userEvent.fill(page.getByRole("searchbox", { name: "Search customer..." }), " 98");
  await expect.element(page.getByRole("button", { name: /Sita/ })).not.toBeInTheDocument();
  await userEvent.click(page.getByRole("button", { name: /Ramesh Iyer/ }));
  await expect.poll(path).toBe("/customers");
});

test("in an outage a cashier's day begins as every day: with Enter and a scan", async () => {
  const permissions = ["billing.view", "billing.invoice.create"];
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions },
    "GET /api/v1/dashboard/shift": new Refused(500, "BUSY"),
  });
  await openPage("/my-dashboard");
  await expect.element(page.getByText("Couldn't load the dashboard")).toBeVisible();
  // The button must be there and hold the focus although the shift figures failed to load, so that
  // Enter starts a bill.
  await expect.element(page.getByRole("button", { name: "New POS Bill" })).toHaveFocus();
});

test("whoever may make nothing but estimates begins one", async () => {
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: ["estimates.create"] },
    "GET /api/v1/dashboard/shift": new Refused(500, "BUSY"),
  });
  const { path } = await openPage("/my-dashboard");
  await expect.element(page.getByRole("button", { name: "Invoice" })).not.toBeInTheDocument();
  // More than one button can carry this name, and a click on a locator with several matches would
  // fail.
  await userEvent.click(page.getByRole("button", { name: "New Estimate" }).last());
  await expect.poll(path).toBe("/billing");
});

test("a new shop is led to its items and its first bill, and says once that it is not registered", async () => {
  const permissions = ["reports.view", "settings.global", "inventory.item.manage", "billing.invoice.create"];
  // No bills today, none in the bills summary and no items: together these make the shop a new
  // one.
  testServer({
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions },
    "GET /api/v1/dashboard/summary": { ...summary, bills: { ...figure, current: "0" } },
    "GET /api/v1/bills/summary": { count: 0, total: "0", collected: "0", outstanding: "0" },
    "GET /api/v1/inventory/items": { items: [], nextCursor: null, total: 0 },
  });
  const { router } = await openPage("/dashboard");
  const addItems = page.getByRole("button", { name: "Add your items" });
  const noGst = page.getByText("No GST is charged. Enter GSTIN · We are not registered");
  await expect.element(addItems).toBeVisible();
  await expect.element(noGst).toBeVisible();
  // The button clicked next disappears along with its notice. Focus must not be lost with it, so
  // it is placed here first and expected here again afterwards.
  (addItems.element() as HTMLElement).focus();
  await userEvent.click(page.getByRole("button", { name: "We are not registered" }));
  await expect.element(noGst).not.toBeInTheDocument();
  await expect.element(addItems).toHaveFocus();
  await userEvent.click(addItems);
  await expect.poll(() => router.state.location.pathname).toBe("/items");
});

test("once the shop has a GSTIN, rates that nobody chose are asked for until somebody answers", async () => {
  const old = Array.from({ length: 13 }, (_, index) => ({
    id: `i${index}`,
    createdAt: "2026-01-01T00:00:00Z",
  }));
  // Items are returned for the rate 18 alone, so they are not counted again if other rates are
  // asked for. Fourteen come back, but the question names 13: the one dated 2999 was created after
  // the registration came and is left out.
  const untaxed = {
    ...shop,
    "GET /api/v1/me": { ...signedIn, permissions: ["reports.view", "inventory.item.manage"] },
    "GET /api/v1/inventory/items": (_: unknown, __: Headers, asked: URLSearchParams) => ({
      items: asked.get("gstRate") === "18" ? [...old, { id: "new", createdAt: "2999-01-01T00:00:00Z" }] : [],
      nextCursor: null,
      total: 20,
    }),
  };
  // The shop is opened first without a registration and then with one, and the question is looked
  // for on the second visit.
  testServer(untaxed);
  const { screen } = await openPage("/dashboard");
  await expect.element(heading("Sales trend")).toBeVisible();
  await screen.unmount();

  const registration = { id: "g1", gstin: "29AAAAA0000A1Z5", scheme: "regular", state: "Karnataka" };
  testServer({ ...untaxed, "GET /api/v1/branches": { branches: [], registrations: [registration] } });
  await openPage("/dashboard");
  await expect.element(page.getByRole("button", { name: "Choose the GST rates of 13 items" })).toBeVisible();
  await userEvent.click(page.getByRole("button", { name: "They are right" }));
  await expect.element(page.getByText("Choose the GST rates")).not.toBeInTheDocument();
});

test.each(["with the GSTIN", "after it"])(
  "goods that are entered before GST begins are asked about on that day, entered %s",
  async (entered) => {
    // Puts the clock back even if the test fails; later tests would otherwise run six days ahead.
    onTestFinished(() => setShopClock(0));
    const day = (ahead: number) => addDays(businessToday(), ahead);
    // Two days ahead is before GST begins on day 5, and day 6 is after it.
    const [between, begins, later] = [day(2), day(5), day(6)];
    const item = (id: string, date: string) => ({ id, createdAt: `${date}T05:00:00Z` });
    // Waits for the sales trend so that the visit has really loaded before the caller unmounts it.
    const open = async (registrations: object[], items: object[]) => {
      testServer({
        ...shop,
        "GET /api/v1/me": { ...signedIn, permissions: ["reports.view", "inventory.item.manage"] },
        "GET /api/v1/inventory/items": { items, nextCursor: null, total: 20 },
        "GET /api/v1/branches": { branches: [], registrations },
      });
      const { screen } = await openPage("/dashboard");
      await expect.element(heading("Sales trend")).toBeVisible();
      return screen;
    };
    const registration = { id: "g1", gstin: "29AAAAA0000A1Z5", scheme: "regular", gstFrom: begins };
    const question = page.getByRole("button", { name: "Choose the GST rate of 1 item" });
    await (await open([], [])).unmount();
    // In the second case the GSTIN is there before its starting date is known; the date follows on
    // a later visit.
    const first = entered === "after it" ? { ...registration, gstFrom: null } : registration;
    const registered = await open([first], [item("old", "2026-01-01")]);
    await expect.element(question).toBeVisible();
    await userEvent.click(page.getByRole("button", { name: "They are right" }));
    await expect.element(question).not.toBeInTheDocument();
    await registered.unmount();
    // A visit after the answer, with the starting date set in both cases and GST not yet begun.
    await (await open([registration], [item("old", "2026-01-01")])).unmount();

    // Six days in milliseconds, which makes `later` today and puts the start of GST in the past.
    setShopClock(6 * 86_400_000);
    // Just one of the three items is asked about: "old" was answered for earlier, and "chosen" was
    // entered after GST began. That leaves "new", entered between the answer and the start.
    await open([registration], [item("old", "2026-01-01"), item("new", between), item("chosen", later)]);
    await expect.element(question).toBeVisible();
  },
);
