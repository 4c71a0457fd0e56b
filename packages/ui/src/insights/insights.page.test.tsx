/*
 * Opens the payments detail in a browser against a stubbed server, picks a measure and a row,
 * changes the period and checks that both picks are still there. The stub gives the same figures
 * after the change, so the test is about the kept choice and not about new numbers.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { BreakdownDetail } from "#shared/reports/dashboard-details.ts";
import { openPage, signedIn, testServer } from "#ui/testing/test-page.tsx";

const row = (key: string, revenue: string, bills: number) => ({
  key,
  name: null,
  revenue,
  bills,
  previousRevenue: "0.00",
  previousBills: 0,
});

/**
 * UPI has 2 bills on the first day and 1 on the second, which makes the 3 of its row; the axis
 * check below rests on these counts.
 */
const payments: BreakdownDetail = {
  card: "payments",
  window: {
    from: "2026-06-12",
    to: "2026-06-12",
    previousFrom: null,
    previousTo: null,
    comparison: "none",
    partial: true,
  },
  grain: "day",
  rows: [row("cash", "900.00", 1), row("upi", "300.00", 3)],
  trend: [
    { label: "2026-06-11", revenue: { upi: "200.00" }, bills: { cash: 1, upi: 2 } },
    { label: "2026-06-12", revenue: { upi: "100.00" }, bills: { upi: 1 } },
  ],
  previousTrend: null,
};

test("what is being looked at stays when the period changes", async () => {
  testServer({
    "GET /api/v1/me": signedIn,
    "GET /api/v1/branches": { branches: [], registrations: [] },
    "GET /api/v1/dashboard/detail/payments": payments,
  });
  const { router } = await openPage("/insights/payments");
  await userEvent.click(page.getByRole("radio", { name: "Payments" }));
  await userEvent.click(page.getByRole("row", { name: /^UPI/ }));
  // Clicking the row is what sets the payment method in the box.
  await expect.element(page.getByRole("combobox", { name: "Payment method" })).toHaveValue("upi");
  // Counts are whole, and so is every value that the axis names.
  const axis = () =>
    [...document.querySelectorAll("svg text[text-anchor=end]")].map((text) => text.textContent);
  // The highest daily count is 2, so the ticks go 0, 1, 2 with no halves between them. The date is
  // in the list because the selector also catches the last day's label, which is anchored at its
  // end too.
  await expect.poll(axis).toEqual(["0", "1", "2", "12 Jun"]);

  await userEvent.click(page.getByRole("button", { name: "Today" }));
  await userEvent.click(page.getByRole("button", { name: "This Year" }));
  // The whole search is compared: it holds the range and nothing else, so the method and the
  // measure checked next are not carried by it.
  await expect.poll(() => router.state.location.search).toBe("?range=year");
  await expect.element(page.getByRole("combobox", { name: "Payment method" })).toHaveValue("upi");
  await expect.element(page.getByRole("radio", { name: "Payments" })).toBeChecked();
});
