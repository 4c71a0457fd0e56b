/*
 * Checks the path and scale helpers of the charts by exact results, edge cases included.
 */
import { expect, test } from "vitest";
import { areaPath, linePath, topRoundedBarPath } from "./paths.ts";
import { fitLabel, nearestIndex, niceCeil, niceTicks } from "./scale.ts";

// 0 still gives a scale of 1, so a chart without sales has something to divide by.
test("scales end at values that are easy to read", () => {
  expect([0, 340, 2_000, 2_001, 0.03].map(niceCeil)).toEqual([1, 500, 2_000, 2_500, 0.05]);
  expect(niceTicks(900)).toEqual([0, 200, 400, 600, 800, 1_000]);
  expect(niceTicks(0)).toEqual([0, 1]);
});

// The arguments after the values are maximum, width and height: 50 of 100 lies at 75 in a box 150
// high.
test("lines keep inside their box, also with one point or none", () => {
  expect(linePath([0, 50], 100, 100, 150)).toBe("M0.00,150.00L100.00,75.00");
  expect(areaPath([0, 50], 100, 100, 150)).toBe("M0.00,150.00L100.00,75.00L100.00,150.00L0.00,150.00Z");
  // The day is not over: the line ends where it has come to.
  expect(areaPath([0, 50, null], 100, 100, 150)).toBe("M0.00,150.00L50.00,75.00L50.00,150.00L0.00,150.00Z");
  expect([linePath([5], 5, 100, 10), areaPath([], 0, 100, 10)]).toEqual(["M0.00,0.00h0", ""]);
  expect(topRoundedBarPath(0, 100, 10, 0)).toBe("");
});

// Three points over 200 lie at 0, 100 and 200, so the choice flips at 50; positions outside are
// held to the ends.
test("the pointer finds the nearest point", () => {
  expect([-20, 49, 51, 900].map((x) => nearestIndex(x, 3, 200))).toEqual([0, 0, 1, 2]);
  expect(nearestIndex(80, 1, 200)).toBe(0);
});

// Where a name has a part after the dot, that part stays whole and the front is cut.
test("a long label is cut to its column", () => {
  expect(fitLabel("abcdefghijklmnopqrstuvwxyz1234", 100)).toBe("abcdefghijklmn…");
  expect(fitLabel("abcde", 100)).toBe("abcde");
  expect(fitLabel("Market Road · Counter A", 120)).toBe("Marke… · Counter A");
});
