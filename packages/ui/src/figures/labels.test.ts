/*
 * Pins down how keys and labels from the reports are worded, mostly as tables of input and
 * expected text.
 */
import { expect, test } from "vitest";
import { bucketLabel, counterLabel, isToCome, paymentMethodLabel, sharePercent } from "./labels.ts";

test.each([
  ["2025-09-05T14", "hour", "14:00"],
  ["2025-09-05", "day", "05 Sep"],
  ["2025-09", "month", "Sep 2025"],
] as const)("the point %s of a trend by the %s is %s", (label, grain, shown) => {
  expect(bucketLabel(label, grain)).toBe(shown);
});

test("the day ends at the hour that has come, in India", () => {
  // 09:00 UTC is 14:30 in India: the hour 14 has begun and 15 has not. Today and this month have
  // begun as well, so they are not to come.
  const halfPastTwo = Date.parse("2026-09-05T09:00:00Z");
  const labels = ["2026-09-05T14", "2026-09-05T15", "2026-09-05", "2026-09-06", "2026-09"];
  expect(labels.filter((label) => isToCome(label, halfPastTwo))).toEqual(["2026-09-05T15", "2026-09-06"]);
});

// An empty name counts as none, like null.
test.each([
  ["A", "Front", undefined, "Front"],
  ["A", null, undefined, "Counter A"],
  ["W", "", undefined, "Online counter"],
  ["b1:A", null, "Main", "Main · Counter A"],
  ["b1:none", null, "Main", "Main · No counter"],
])("the counter %s named %s of the branch %s is %s", (key, name, branchName, shown) => {
  expect(counterLabel(key, name, branchName)).toBe(shown);
});

test("a share needs a whole", () => {
  expect([sharePercent(1, 3), sharePercent(1, 0)]).toEqual(["33%", "—"]);
});

test("a payment method without a word of ours is shown as it came", () => {
  // "constructor" is a name that plain objects inherit, so a careless lookup would find something
  // other than a text.
  expect(["upi", "Cash", "NEFT", "constructor"].map(paymentMethodLabel)).toEqual([
    "UPI",
    "Cash",
    "NEFT",
    "constructor",
  ]);
});
