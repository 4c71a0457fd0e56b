/*
 * Drives the expense routes by requests to one shop that is opened once, and checks the results in
 * the profit and loss, the cash book and the replies. The tests share that shop and what they book
 * stays there, so their order matters. The first expects exact totals for May and June 2024, where
 * later ones book costs, and the monthly one expects a single schedule in the list, where later
 * ones add more. The last changes the tax scheme for good and has to stay last.
 */
import { expect, test } from "vitest";
import type { ExpenseResponse } from "#shared/accounting/expenses.ts";
import type { CashBookResponse } from "#shared/reports/cash-statements.ts";
import type { ProfitLossResponse } from "#shared/reports/statements.ts";
import { BRANCH_HEADER } from "#shared/server/headers.ts";
import { openShop } from "../shop.fixture.ts";

const { shop, till } = await openShop();

/**
 * Counts the 1st to the 28th, days that exist in every month. A cost dated on the 29th or later
 * would be missed, so tests that use this need earlier dates.
 */
const spent = async (month: string) => {
  const report = `GET /api/v1/reports/profit-loss?from=${month}-01&to=${month}-28`;
  const { metrics } = await till.get<ProfitLossResponse>(report);
  return Number(metrics.totalExpenses);
};

/**
 * The terms given come last and override the defaults. Without a status the expense is booked as
 * paid.
 */
async function record(terms: object): Promise<ExpenseResponse> {
  const [category] = await till.get<{ id: string }[]>("GET /api/v1/expenses/categories");
  const known = { categoryId: category?.id, description: "Signboard", paymentMethod: "upi" };
  return till.get("POST /api/v1/expenses", { ...known, expenseDate: "2024-05-10", ...terms });
}

test("an unpaid expense is a cost of its own month, and leaves the bank on the day it is paid", async () => {
  const { id } = await record({ totalAmount: "5900", status: "pending" });
  expect(await spent("2024-05")).toBe(5900);

  const paid = await till.get<ExpenseResponse>(`POST /api/v1/expenses/${id}/settle`, {
    paymentDate: "2024-06-05",
  });
  const bank = shop.state.shop.moneyAccounts.all().find(({ kind }) => kind === "bank");
  const book = await till.get<CashBookResponse>(
    `GET /api/v1/reports/cash-book?from=2024-05-01&to=2024-06-30&accountId=${bank?.id}`,
  );
  // The range covers both months, so a payment posted at booking would show up as a row in May.
  expect(book.rows.map(({ entryDate, payment }) => [entryDate, payment])).toEqual([
    ["2024-06-05", "5900.00"],
  ]);
  expect([paid.paidFromAccountName, await spent("2024-05"), await spent("2024-06")]).toEqual([
    bank?.name,
    5900,
    0,
  ]);

  // The total is fixed once posted, while notes are not part of the books and can still change.
  const changed = await till.call(`PATCH /api/v1/expenses/${id}`, { totalAmount: "1" });
  expect(changed.error?.message).toMatch(/posted and cannot be edited/);
  expect(await till.get(`PATCH /api/v1/expenses/${id}`, { notes: "For the new shop" })).toMatchObject({
    ...{ totalAmount: "5900.00", notes: "For the new shop" },
  });
});

test("a cost that is deleted leaves the month in which it was booked, and no other", async () => {
  // The second month has no cost in these tests; a reversal booked there instead of in August
  // would change its total.
  const months = () => Promise.all(["2024-08", "2026-12"].map(spent));
  const before = await months();
  const { id } = await record({ totalAmount: "700", status: "pending", expenseDate: "2024-08-02" });
  await till.get(`DELETE /api/v1/expenses/${id}`);
  expect(await months()).toEqual(before);
});

// 18% is contained in 2,360: 2,000 is the base and 360 the tax. Claimed as input tax, the 360 is
// no cost; unclaimed, it is.
test.each([
  ["gst_itc", 2000],
  ["gst_no_itc", 2360],
])("of 2,360 with GST, %s makes %s a cost", async (taxType, cost) => {
  // Both cases book into July, so the second starts from what the first left there and only the
  // difference counts.
  const before = await spent("2024-07");
  await record({ totalAmount: "2360", taxType, gstRate: "18", expenseDate: "2024-07-01" });
  expect((await spent("2024-07")) - before).toBe(cost);
});

test("a cost of the 31st comes back to it after a shorter month", async () => {
  const { recurringExpenseId } = await record({
    ...{ totalAmount: "900", expenseDate: "2025-01-31" },
    recurring: { frequency: "monthly", nextDueDate: "2025-02-28" },
  });
  await till.get(`POST /api/v1/expenses/recurring/${recurringExpenseId}/record`, {});
  const { items } = await till.get<{ items: { nextDueDate: string }[] }>("GET /api/v1/expenses/recurring");
  expect(items.map(({ nextDueDate }) => nextDueDate)).toEqual(["2025-03-31"]);
});

test("what is due at one branch gets that branch's number, wherever it is confirmed", async () => {
  const [here, there] = shop.state.shop.branches.all().map(({ id }) => ({ [BRANCH_HEADER]: id }));
  const [category] = await till.get<{ id: string }[]>("GET /api/v1/expenses/categories");
  const recurring = { frequency: "monthly", nextDueDate: "2024-06-01" };
  const rent = { description: "Rent", totalAmount: "9000", paymentMethod: "upi", expenseDate: "2024-05-01" };
  const made = await till.get<ExpenseResponse>(
    "POST /api/v1/expenses",
    { ...rent, categoryId: category?.id, recurring },
    there,
  );
  // Recorded under the other branch's header, yet numbered for the branch that made the schedule.
  const next = await till.get<ExpenseResponse>(
    `POST /api/v1/expenses/recurring/${made.recurringExpenseId}/record`,
    {},
    here,
  );
  expect([made.reference, next.reference].map((number) => number.slice(0, 7))).toEqual([
    "EXP-SR-",
    "EXP-SR-",
  ]);
});

test("a shop that left the regular scheme claims no input tax, nor on what still falls due from before", async () => {
  const taxed = { totalAmount: "1180", taxType: "gst_itc", gstRate: "18" };
  const recurring = { frequency: "monthly", nextDueDate: "2024-10-01" };
  const before = await record({ ...taxed, recurring });
  const { registrations } = shop.state.shop;
  for (const { id } of registrations.all())
    registrations.change(id, { scheme: "composition", compositionRate: "1" });
  const later = await record(taxed);
  const due = await till.get<ExpenseResponse>(
    `POST /api/v1/expenses/recurring/${before.recurringExpenseId}/record`,
    {},
  );
  // 1,180 with 18% inside holds 180 of tax. The schedule still carries its gst_itc terms, but the
  // scheme at the time of recording decides.
  expect([before, later, due].map(({ taxType, gst }) => [taxType, gst.taxAmount])).toEqual([
    ["gst_itc", "180.00"],
    ["no_gst", "0.00"],
    ["no_gst", "0.00"],
  ]);
});
