/*
 * Checks the summary line of a month's returns.
 */
import { expect, test } from "vitest";
import { returnsMonthText } from "./returns-month-text.ts";

test("the month's returns are counted and summed without those of other months and the voided ones", () => {
  // Only the first two count, 1000 + 240; the fourth has the right month in the wrong year.
  const returns = [
    { returnDate: "2026-09-30", status: "refunded", total: "1000.00" },
    { returnDate: "2026-09-01", status: "credit", total: "240.00" },
    { returnDate: "2026-09-12", status: "voided", total: "70.00" },
    { returnDate: "2025-09-12", status: "refunded", total: "5.00" },
    { returnDate: "2026-08-31", status: "refunded", total: "5.00" },
  ];
  expect(returnsMonthText(returns, "2026-09-30", ({ total }) => total, "credited")).toBe(
    "2 this month · ₹1,240 credited",
  );
});
