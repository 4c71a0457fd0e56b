/*
 * Pins how a chosen period becomes a query, how it is read from and written to a page's address,
 * and how product rows are ordered. The clock is passed in, so no result depends on the day of the
 * run.
 */
import { expect, test } from "vitest";
import {
  type PeriodSelection,
  periodQueryFor,
  periodSelectionParams,
  readPeriodSelection,
} from "./periods.ts";
import { productInsightTabs, sortProductRows } from "./product-rankings.ts";

const custom = (from: string, to: string) => ({ preset: "custom" as const, from, to });

// Thirty days before 15 March 2026 is 13 February. The two "fy" rows stand on either side of the
// year's start: 31 March still counts from April 2025, and 1 April is a span of one day.
test.each<[PeriodSelection, string, object]>([
  [{ preset: "lastmonth" }, "2026-09-15", { period: "last-month" }],
  [{ preset: "last30" }, "2026-03-15", { period: "custom", from: "2026-02-13", to: "2026-03-15" }],
  [{ preset: "fy" }, "2026-03-31", { period: "custom", from: "2025-04-01", to: "2026-03-31" }],
  [{ preset: "fy" }, "2026-04-01", { period: "custom", from: "2026-04-01", to: "2026-04-01" }],
  [
    custom("2026-01-01", "2026-01-31"),
    "2026-09-15",
    { period: "custom", from: "2026-01-01", to: "2026-01-31" },
  ],
])("%j on %s", (selection, today, query) => {
  expect(periodQueryFor(selection, `${today}T10:00:00+05:30`)).toEqual(query);
});

// Reversed days, a missing end and an unknown range all give the fallback that the test passes in.
test.each<[string, PeriodSelection]>([
  ["range=fy", { preset: "fy" }],
  ["range=custom&from=2026-04-01&to=2026-04-30", custom("2026-04-01", "2026-04-30")],
  ["range=custom&from=2026-04-30&to=2026-04-01", { preset: "month" }],
  ["range=custom&from=2026-04-01", { preset: "month" }],
  ["range=ever", { preset: "month" }],
])("the address ?%s", (address, selection) => {
  const parameters = new Map(
    address.split("&").map((pair): [string, string] => {
      const [name = "", value = ""] = pair.split("=");
      return [name, value];
    }),
  );
  const read = readPeriodSelection((name) => parameters.get(name), { preset: "month" });
  expect(read).toEqual(selection);
  const again = new Map(Object.entries(periodSelectionParams(read)));
  // Read without a fallback this time: had the written parameters lost anything, the default
  // "today" would show up instead.
  expect(readPeriodSelection((name) => again.get(name))).toEqual(selection);
});

test("products by what they earn", () => {
  const rows = [
    { name: "tea", profit: "90.00", marginPct: "9.00" },
    { name: "gift", profit: "-5.00", marginPct: null },
    { name: "soap", profit: "100.00", marginPct: "30.00" },
    { name: "salt", profit: "8.00", marginPct: "9.00" },
  ];
  // Tea and salt tie at 9.00 and keep their given order in both directions. Gift has no margin, so
  // it appears only under profit.
  const names = (tab: "profit" | "high-margin" | "low-margin") =>
    sortProductRows(rows, tab).map((row) => row.name);
  expect(names("profit")).toEqual(["soap", "tea", "salt", "gift"]);
  expect(names("high-margin")).toEqual(["soap", "tea", "salt"]);
  expect(names("low-margin")).toEqual(["tea", "salt", "soap"]);
  // An empty list of margins still brings the three margin tabs; only its absence removes them.
  expect([productInsightTabs({}).length, productInsightTabs({ margins: [] }).length]).toEqual([2, 5]);
});
