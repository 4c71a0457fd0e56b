/*
 * Drives the whole frame in a real browser through roles and names, as a person would. `openFrame`
 * starts at a path and may be given server answers, screens or a platform; the tests then check
 * where the router went and what the sidebar shows. State kept in module-level stores outlives a
 * test, so it is reset before each one or put back by the test that changed it.
 */
import "#ui/kit/theme/index.css";
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { userEvent } from "vitest/browser";
import { useBillingSidebarStore } from "#ui/data/billing-sidebar.ts";
import { useBillingSidebarPref } from "#ui/frame/billing-sidebar.ts";
import { useRouteSidebarDefault, useSidebarStore } from "#ui/frame/sidebar-store.ts";
import { clerk, openFrame } from "#ui/frame/test-frame.tsx";
import { noteServerAnswers } from "#ui/lib/online.ts";

// Clears both the width a screen asked for and the person's own choice, so an earlier test cannot
// leave the sidebar narrow.
beforeEach(() => useSidebarStore.setState({ routeDefault: false, override: null }));

test("the keyboard leads from group to group and into a screen", async () => {
  const { screen, path } = await openFrame("/items/transfers");
  await expect.element(screen.getByRole("link", { name: "Transfers" })).toHaveAttribute("aria-current");
  expect(screen.getByRole("link", { name: "Items" }).element()).not.toHaveAttribute("aria-current");

  // Focus is set directly, so the test does not depend on how many stops come before this button.
  screen.getByRole("button", { name: "Sales" }).element().focus();
  await userEvent.keyboard("{Enter}");
  // One group is open at a time, so opening Sales takes the Inventory entries away.
  await expect.element(screen.getByRole("link", { name: "Transfers" })).not.toBeInTheDocument();
  // Tab leads from the heading to its first entry, Invoices, and Enter follows that link.
  await userEvent.keyboard("{Tab}{Enter}");
  await expect.poll(path).toBe("/bills");
  // Drawn, too: the group of a new screen opens with it.
  await expect.element(screen.getByRole("link", { name: "Invoices" })).toHaveAttribute("aria-current");
  // A second press on the open group closes it, even though the current screen belongs to it.
  await userEvent.click(screen.getByRole("button", { name: "Sales" }));
  await expect.element(screen.getByRole("link", { name: "Invoices" })).not.toBeInTheDocument();
});

test("narrow, a group shows its entries beside it, and a click opens the sidebar there", async () => {
  const { screen, path } = await openFrame("/reports");
  await userEvent.click(screen.getByRole("button", { name: "Collapse sidebar" }));
  const inventory = screen.getByRole("button", { name: "Inventory" });
  await userEvent.hover(inventory);
  const flyout = screen.getByRole("group", { name: "Inventory" });
  // Leaving the button starts the delayed close, and entering the flyout has to cancel it.
  await userEvent.hover(flyout);
  // Longer than the 180 ms closing delay, so the flyout would be gone by now if the hover had not
  // stopped the timer.
  await new Promise((later) => setTimeout(later, 250));
  await userEvent.click(flyout.getByRole("button", { name: "Properties" }));
  await expect.poll(path).toBe("/properties");
  await expect.element(flyout).not.toBeInTheDocument();

  // By now the group is already the open one, since `/properties` belongs to it. A plain toggle
  // would close it; from the narrow state the click must leave it open and widen the sidebar.
  await userEvent.click(inventory);
  await expect.element(screen.getByRole("link", { name: "Properties" })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Collapse sidebar" })).toBeVisible();
});

test("quick create offers what the person may make, and closes when it is used", async () => {
  const { screen, path } = await openFrame("/reports", {
    answers: { "GET /api/v1/me": { ...clerk, permissions: ["inventory.item.manage", "expenses.create"] } },
  });
  await userEvent.click(screen.getByRole("button", { name: "Quick Create" }));
  const menu = screen.getByRole("menu", { name: "Quick Create" });
  // Anchored at both ends, so an extra row fails the test as surely as a missing one. "Create" is
  // the menu's heading.
  await expect.element(menu).toHaveTextContent(/^CreateNew ItemNew Expense$/);
  // Focus starts on New Item when the menu opens, so one step down reaches New Expense.
  await userEvent.keyboard("{ArrowDown}{Enter}");
  await expect.poll(path).toBe("/expenses/new");
  await expect.element(menu).not.toBeInTheDocument();
});

/**
 * Stands in for a billing screen: it asks for the narrow sidebar as its default and ties itself to
 * the "pos" preference.
 */
function Till() {
  useRouteSidebarDefault(true);
  useBillingSidebarPref("pos");
  return null;
}

test("a screen asks for the width, and the person has the last word", async () => {
  const { screen, router } = await openFrame("/reports", { screens: { "/till": Till } });
  // A locator, not a result: it is looked up afresh each time it is used, so it can be declared
  // before the till is open.
  const isNarrow = screen.getByRole("button", { name: "Expand sidebar" });
  await router.navigate("/till");
  await userEvent.click(isNarrow);
  await expect.element(screen.getByRole("button", { name: "Collapse sidebar" })).toBeVisible();
  await router.navigate("/reports");
  // Waits until the other screen is drawn, so the till has really been left before it is opened
  // again.
  await expect.element(screen.getByText("another screen")).toBeVisible();
  await router.navigate("/till");
  // Narrow again: the person's choice to widen it lasted for that visit and not for the next.
  await expect.element(isNarrow).toBeVisible();

  // Switched off, the preference takes the whole sidebar away on this screen, and the next lines
  // show that it comes back elsewhere.
  useBillingSidebarStore.getState().set("pos", false);
  await expect.element(screen.getByRole("navigation")).not.toBeInTheDocument();
  await router.navigate("/reports");
  await expect.element(screen.getByRole("navigation")).toBeVisible();
  // Put back by hand, because the reset before each test covers the other store.
  useBillingSidebarStore.getState().set("pos", true);
});

test("somebody who only looks things up is offered nothing to create", async () => {
  const { screen } = await openFrame("/reports", {
    answers: { "GET /api/v1/me": { ...clerk, permissions: ["reports.view", "inventory.view"] } },
  });
  // Waits for the footer first; otherwise the missing button could pass merely because nothing was
  // drawn yet.
  await expect.element(screen.getByRole("link", { name: "Settings" })).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Quick Create" })).not.toBeInTheDocument();
});

test("a module that the shop has switched off closes its screens, also by address", async () => {
  const { screen } = await openFrame("/expenses/new", {
    answers: { "GET /api/v1/me": { ...clerk, modules: { ...clerk.modules, expensesEnabled: false } } },
    screens: { "/expenses/new": () => <p>New expense</p> },
  });
  await expect.element(screen.getByText("This feature is not on for your shop.")).toBeVisible();
  await expect.element(screen.getByRole("link", { name: "Reports" })).toBeVisible();
  await expect.element(screen.getByRole("link", { name: "Expenses" })).not.toBeInTheDocument();
});

test("without the server, what the counter has no copy of cannot be opened", async () => {
  noteServerAnswers(false);
  // Registered before the frame opens, so the online state is restored even if an assertion fails.
  onTestFinished(() => noteServerAnswers(true));
  const { screen } = await openFrame("/bills", { platform: { db: {} } });
  await expect.element(screen.getByRole("link", { name: "Invoices" })).toBeVisible();
  const places = screen.getByRole("navigation");
  await expect.element(places.getByText("Sales Return")).toBeVisible();
  // Looks for `inert` on the element or any ancestor, so it does not matter which wrapper carries
  // it.
  const isInert = (name: string) =>
    places.getByText(name, { exact: true }).element().closest("[inert]") !== null;
  // Two entries and two groups: Invoices and Inventory are in the offline lists, Sales Return and
  // Reports are not. Starting at `/bills` has opened the Sales group, so its entries are there to
  // be checked.
  expect(["Invoices", "Sales Return", "Inventory", "Reports"].map(isInert)).toEqual([
    false,
    true,
    false,
    true,
  ]);
});
