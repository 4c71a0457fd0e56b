/*
 * Checks the plain functions behind the insights pages: reading the address, wording comparisons
 * and findings, ordering advice, and shaping hours and trends. Nothing is rendered and no server
 * is needed; each test builds its input by hand and compares the whole result.
 */
import { expect, test } from "vitest";
import type { BreakdownDetail } from "#shared/reports/dashboard-details.ts";
import type { Insight, InsightWindow } from "#shared/reports/insights.ts";
import { insightSearchOf, periodSelectionFromSearch } from "#ui/paths/insights.ts";
import { advicePreview } from "./advice/order.ts";
import { insightActionLabel, insightDetailText, insightMetricLabel, insightTitle } from "./advice/wording.ts";
import { comparisonText } from "./comparison.ts";
import { rowTrend } from "./details/breakdown.ts";
import { openHours } from "./details/sales.ts";

/**
 * A middling finding to start from; rest is spread last, so a test names only the fields it is
 * about.
 */
const insight = (id: string, rest: Partial<Insight> = {}): Insight => ({
  id,
  topic: "sales",
  severity: "watch",
  score: 50,
  params: {},
  metric: null,
  action: null,
  ...rest,
});

// Each address is read and written back. A custom range whose start lies after its end, an unknown
// range and an empty address all fall back to today.
test.each([
  ["?range=month", "?range=month"],
  ["?range=custom&from=2025-09-01&to=2025-09-10", "?range=custom&from=2025-09-01&to=2025-09-10"],
  ["?range=custom&from=2025-09-10&to=2025-09-01", "?range=today"],
  ["?range=all", "?range=today"],
  ["", "?range=today"],
])("the address %s covers the days of %s", (search, shown) => {
  expect(insightSearchOf(periodSelectionFromSearch(new URLSearchParams(search)))).toBe(shown);
});

test("a comparison names its days", () => {
  const window: InsightWindow = {
    from: "2025-09-01",
    to: "2025-09-30",
    previousFrom: "2025-08-01",
    previousTo: "2025-08-31",
    comparison: "mom",
    partial: false,
  };
  // The cases in turn: a full month; a month still running; a single day set against the day
  // before it, which becomes "yesterday"; a single day set against 1 August, which isn't the day
  // before and so keeps its date; and no earlier end, which gives no text at all.
  expect([
    comparisonText(window),
    comparisonText({ ...window, partial: true }),
    comparisonText({ ...window, partial: true, to: "2025-09-01", previousFrom: "2025-08-31" }),
    comparisonText({ ...window, partial: true, to: "2025-09-01", previousTo: "2025-08-01" }),
    comparisonText({ ...window, previousTo: null }),
  ]).toEqual([
    "vs 01 Aug - 31 Aug",
    "vs 01 Aug - 31 Aug, same days",
    "vs yesterday, same time",
    "vs 01 Aug, same days",
    null,
  ]);
});

test("a finding is worded for one and for many", () => {
  // The item's name contains "{days}" on purpose. It has to come out as written, which shows that
  // a value put into a sentence isn't searched for placeholders again; otherwise the name would
  // turn into "Tea 4".
  const reorder = (count: number) =>
    insight("inventory.reorder-soon", {
      params: {
        count: { kind: "int", value: count },
        item: { kind: "name", value: "Tea {days}" },
        days: { kind: "days", value: 4 },
      },
    });
  // With one product the title already says everything, so the detail is empty.
  expect([insightTitle(reorder(1)), insightDetailText(reorder(1))]).toEqual([
    "Tea {days} needs reordering - about 4 days of stock left.",
    "",
  ]);
  expect([insightTitle(reorder(2)), insightDetailText(reorder(2))]).toEqual([
    "2 products need reordering in the next two weeks.",
    "Tea {days} is the closest, with about 4 days left.",
  ]);
  // The value is -12.5, but the sentence says "down", so the minus is dropped. No amount is given,
  // and its placeholder stays visible.
  const fall = insight("sales.down", { params: { pct: { kind: "pct", value: -12.5 } } });
  expect(insightTitle(fall)).toBe("Sales are down 12.5%, a drop of {amount}.");
});

test("what only a newer server knows is spelled out", () => {
  const action = { key: "viewNewThing", to: "/reports" };
  // Unknown keys are split into words. "constructor" is among them because every plain object
  // inherits a property of that name, and a careless lookup would find that instead of falling
  // back to the key.
  expect([
    insightTitle(insight("sales.not-known-here")),
    insightActionLabel(insight("sales.down", { action })),
    insightMetricLabel("giftCards"),
    insightMetricLabel("constructor"),
  ]).toEqual(["Sales not known here", "View new thing", "Gift cards", "Constructor"]);
});

test("what costs money comes first, then what matters most", () => {
  const found = [
    insight("a", { severity: "good", score: 99 }),
    insight("b", { score: 10 }),
    insight("c", { score: 90 }),
    insight("d", { score: 90 }),
    insight("e", { severity: "attention", score: 5 }),
    insight("f", { severity: "good", score: 1 }),
  ];
  // Severity outranks score, so "e" leads with 5 while "a" comes late with 99. "c" and "d" tie at
  // 90 and keep their order. Six findings give a preview of five, and "f", the lowest, is left
  // out.
  expect(advicePreview(found).map(({ id }) => id)).toEqual(["e", "c", "d", "b", "a"]);
});

test("the hours from the first bill to the last are shown", () => {
  const byHour = Array.from({ length: 24 }, (_, slot) => ({
    slot,
    revenue: "0.00",
    bills: slot === 9 || slot === 12 ? 1 : 0,
  }));
  // Hours 10 and 11 have no bill but lie between two that do, so they stay.
  expect(openHours(byHour).map(({ hour }) => hour)).toEqual([9, 10, 11, 12]);
  expect(openHours(byHour.map((slot) => ({ ...slot, bills: 0 })))).toEqual([]);
});

test("a row's trend has gaps where it sold nothing, and no past where there is none", () => {
  const point = (label: string, revenue: Record<string, string>) => ({ label, revenue, bills: {} });
  // The earlier trend is matched by position and not by label: the point "1" gets its past from
  // "0". The second point has no partner there.
  const detail: Pick<BreakdownDetail, "trend" | "previousTrend"> = {
    trend: [point("1", { cash: "10" }), point("2", {})],
    previousTrend: [point("0", { cash: "4" })],
  };
  // Having sold nothing is a value of 0, while having no earlier point is null, so a chart can
  // tell the two apart.
  expect(rowTrend(detail, "cash", "revenue")).toEqual([
    { label: "1", value: 10, previous: 4 },
    { label: "2", value: 0, previous: null },
  ]);
});
