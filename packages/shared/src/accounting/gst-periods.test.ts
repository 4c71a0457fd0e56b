/*
 * Checks how return periods are parsed, offered and named. Dates are passed in as text, so the
 * results don't depend on the day the tests run.
 */
import { expect, test } from "vitest";
import {
  defaultGstPeriod,
  GST_PERIOD_KINDS,
  gstPeriodLabel,
  parseGstPeriod,
  recentGstPeriods,
} from "./gst-periods.ts";

// Quarters count from April, so 2025-Q4 falls in 2026. February 2100 has 28 days, as a century is
// a leap year only when 400 divides it. The year after 2099 is written "00".
test.each([
  ["2026-02", "2026-02-01", "2026-02-28", 1],
  ["2028-02", "2028-02-01", "2028-02-29", 1],
  ["2100-02", "2100-02-01", "2100-02-28", 1],
  ["2026-Q1", "2026-04-01", "2026-06-30", 3],
  ["2025-Q4", "2026-01-01", "2026-03-31", 3],
  ["FY2026-27", "2026-04-01", "2027-03-31", 12],
  ["FY2099-00", "2099-04-01", "2100-03-31", 12],
])("%s runs from %s to %s", (period, from, to, months) => {
  const bounds = parseGstPeriod(period);
  expect([bounds?.from, bounds?.to, bounds?.months.length]).toEqual([from, to, months]);
});

// "FY2026-28" has the right form but fails, because the second year must follow the first.
test.each([
  "2026-13",
  "2026-00",
  "26-09",
  "2026-Q5",
  "2026-q1",
  "FY2026-2027",
  "FY2026-28",
  " 2026-09",
  "FYNaN-NaN",
  "",
])("%j is no return period", (text) => {
  expect(parseGstPeriod(text)).toBeNull();
  expect(gstPeriodLabel(text)).toBe(text);
});

// January 2027 belongs to the year that began in April 2026, hence Q4 of 2026.
test("what a picker offers in January, and opens on", () => {
  const [months = [], quarters, years] = GST_PERIOD_KINDS.map((kind) => recentGstPeriods(kind, "2027-01-15"));
  expect([months.length, months[0], months[1], months.at(-1)]).toEqual([13, "2027-01", "2026-12", "2026-01"]);
  expect(quarters).toEqual([
    ...["2026-Q4", "2026-Q3", "2026-Q2", "2026-Q1"],
    ...["2025-Q4", "2025-Q3", "2025-Q2", "2025-Q1"],
  ]);
  expect(years).toEqual(["FY2026-27", "FY2025-26", "FY2024-25", "FY2023-24"]);
  const opensOn = (date: string) => GST_PERIOD_KINDS.map((kind) => defaultGstPeriod(kind, date));
  expect(opensOn("2027-01-15")).toEqual(["2026-12", "2026-Q3", "FY2026-27"]);
  // On 1 April the last closed quarter is still 2025-Q4, while the year is already the new one.
  expect(opensOn("2026-04-01")).toEqual(["2026-03", "2025-Q4", "FY2026-27"]);
});

test("periods in words", () => {
  expect(["2026-09", "2026-Q1", "2026-Q4", "FY2026-27"].map(gstPeriodLabel)).toEqual([
    "Sep 2026",
    "Apr–Jun 2026",
    "Jan–Mar 2027",
    "FY 2026-27",
  ]);
});
