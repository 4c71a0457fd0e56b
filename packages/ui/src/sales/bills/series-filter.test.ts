/*
 * Checks that a prefix counts as shared only when different branches use it, not when one branch
 * repeats it.
 */
import { expect, test } from "vitest";
import { sharedSeriesPrefixes } from "./series-filter.ts";

test("a prefix is offered for all branches when several of them use it", () => {
  const series = ["EL b1", "PI b1", "EL b2", "PI b1"].map((text) => {
    const [prefix = "", branchId = ""] = text.split(" ");
    return { prefix, branchId };
  });
  expect(sharedSeriesPrefixes(series)).toEqual(["EL"]);
});
