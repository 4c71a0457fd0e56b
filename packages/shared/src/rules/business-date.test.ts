/*
 * Pins how an instant becomes the shop's date, financial year and printed text, mostly at the
 * edges where the UTC day and the Indian day differ.
 */
import { expect, test } from "vitest";
import {
  addDays,
  businessDate,
  businessDateOfTimestamp,
  financialYearOf,
  formatDateIN,
  formatDayMonthYear,
  monthShortName,
} from "./business-date.ts";

// With 330 minutes added, 18:29:59.999Z is still 23:59:59.999 on 31 March, and a millisecond later
// both the date and the financial year change. February 2000 belongs to the year begun in 1999,
// hence "9900".
test.each([
  ["2026-03-31T18:29:59.999Z", "2026-03-31", "2526"],
  ["2026-03-31T18:30:00.000Z", "2026-04-01", "2627"],
  ["2026-09-04T20:00:00Z", "2026-09-05", "2627"],
  ["2099-04-01", "2099-04-01", "9900"],
  ["2000-02-01", "2000-02-01", "9900"],
])("at %s the shop writes %s, financial year %s", (instant, date, year) => {
  expect([businessDate(instant), financialYearOf(instant)]).toEqual([date, year]);
});

test("days are counted on the calendar", () => {
  expect([addDays("2026-03-31", 1), addDays("2024-02-28", 1), addDays("2026-01-01", -1)]).toEqual([
    "2026-04-01",
    "2024-02-29",
    "2025-12-31",
  ]);
});

test("dates are shown with one spelling of each month, and nothing for what is no date", () => {
  expect(["2026-09-05", "2026-09-04T20:00:00Z", "", "soon", "2026-13-45"].map(formatDayMonthYear)).toEqual([
    "05 Sep 2026",
    "05 Sep 2026",
    "",
    "",
    "",
  ]);
  expect([monthShortName(8), monthShortName(12), monthShortName(-1)]).toEqual(["Sep", "", ""]);
  expect(businessDateOfTimestamp("soon")).toBe("");
  const date = new Date("2026-09-30T20:00:00Z");
  expect(formatDateIN(date, { day: "numeric", month: "short", timeZone: "UTC" })).toBe("30 Sep");
  // 20:00 UTC on 30 September is 01:30 on 1 October in India.
  expect(formatDateIN(date, { day: "numeric", month: "short" })).toBe("1 Oct");
  expect(formatDateIN(date, { month: "long", timeZone: "UTC" })).toBe("September");
});
