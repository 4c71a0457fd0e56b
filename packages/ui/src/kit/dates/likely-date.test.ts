/*
 * Checks when a typed year is taken for a slip and which date is offered instead.
 */
import { expect, test } from "vitest";
import { likelierDate } from "./likely-date.ts";

// Columns: today, typed date, expected suggestion, reason. In the first row 30 December 2027 is
// 362 days off, the same day of 2026 only 3.
test.each<[string, string, string | null, string]>([
  ["2027-01-02", "2027-12-30", "2026-12-30", "December's papers with the new year"],
  ["2027-01-02", "2026-01-02", "2027-01-02", "today with the old year"],
  ["2027-01-02", "2026-12-30", null, "December's papers"],
  ["2027-01-02", "2027-01-02", null, "today"],
  ["2027-04-05", "2027-03-31", null, "March's papers in April"],
  ["2027-04-05", "2028-03-31", "2027-03-31", "a year too far"],
  ["2027-01-02", "2027-02-15", null, "next month's cheque"],
  ["2027-01-02", "2026-01-05", null, "a day that lies ahead in this year"],
  ["2028-03-02", "2029-02-28", "2028-02-28", "the end of February"],
  ["2027-03-02", "2024-02-29", null, "a day that no other year has"],
])("on %s, %s: %s (%s)", (today, typed, likely) => {
  expect(likelierDate(typed, today)).toBe(likely);
});
