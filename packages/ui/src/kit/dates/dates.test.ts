/*
 * Checks the date rules that need no page: joining and splitting typed parts, laying out a month,
 * shifting months and turning a preset into its first and last day. Today is passed in, so results
 * do not depend on the clock.
 */
import { expect, test } from "vitest";
import { monthGrid, monthsBefore, shiftYearMonth, yearOptions } from "./calendar-days.ts";
import { joinDateParts, splitIsoDate } from "./date-parts.ts";
import { type DateRangeValue, resolveDateRange } from "./range.ts";

// Single digits are padded; a day that does not exist, a short year or a missing part gives "".
test.each([
  ["5/1/2025", "2025-01-05"],
  ["29/02/2024", "2024-02-29"],
  ["29/02/2023", ""],
  ["31/04/2025", ""],
  ["01/13/2025", ""],
  ["01/01/202", ""],
  ["/01/2025", ""],
])("%s typed is the date “%s”", (typed, date) => {
  const [d = "", m = "", y = ""] = typed.split("/");
  expect(joinDateParts({ d, m, y })).toBe(date);
});

test("only a plain date has parts", () => {
  expect(splitIsoDate("2025-01-05")).toEqual({ d: "05", m: "01", y: "2025" });
  expect(splitIsoDate("2025-01-05T10:00:00Z")).toEqual({ d: "", m: "", y: "" });
});

test("a month fills whole weeks from Sunday on", () => {
  // 1 February 2026 is a Sunday, 1 August 2026 a Saturday.
  expect(monthGrid("2026-02")).toHaveLength(28);
  const august = monthGrid("2026-08");
  // Six days of July come first, so the 31st is at 6 + 30 = 36, and 37 cells round up to six
  // weeks.
  expect([august.length, august.indexOf("2026-08-01"), august.indexOf("2026-08-31")]).toEqual([42, 6, 36]);
  expect([shiftYearMonth("2026-01", -1), shiftYearMonth("2025-12", 14)]).toEqual(["2025-12", "2027-02"]);
  expect([yearOptions("2026-06-12").at(0), yearOptions("2026-06-12").at(-1)]).toEqual([2016, 2028]);
});

// Quarter and fy end today, not at the period's end; fy begins on 1 April, so March 2026 still
// counts from 2025.
test.each([
  ["yesterday", "2026-03-01", "2026-02-28", "2026-02-28"],
  // A Sunday is its own week.
  ["week", "2026-03-15", "2026-03-15", "2026-03-15"],
  ["week", "2026-03-21", "2026-03-15", "2026-03-21"],
  ["last30", "2026-03-31", "2026-03-01", "2026-03-31"],
  ["lastmonth", "2024-03-15", "2024-02-01", "2024-02-29"],
  ["lastmonth", "2026-01-31", "2025-12-01", "2025-12-31"],
  ["quarter", "2026-05-10", "2026-04-01", "2026-05-10"],
  ["quarter", "2026-02-10", "2026-01-01", "2026-02-10"],
  ["fy", "2026-03-10", "2025-04-01", "2026-03-10"],
  ["fy", "2026-04-01", "2026-04-01", "2026-04-01"],
  ["all", "2026-04-01", null, null],
] as const)("%s on %s begins on %s", (preset, today, from, to) => {
  const value: DateRangeValue = { preset };
  expect(resolveDateRange(value, today)).toEqual({ from, to });
});

// A day the earlier month lacks becomes its last day.
test.each([
  ["2026-05-31", "2026-02-28"],
  ["2028-05-31", "2028-02-29"],
  ["2026-06-30", "2026-03-30"],
  ["2026-02-15", "2025-11-15"],
])("three months before %s is %s", (date, earlier) => {
  expect(monthsBefore(date, 3)).toBe(earlier);
});
