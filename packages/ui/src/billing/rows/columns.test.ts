/*
 * Checks that saved column settings, passed through defaultCartColumns and then mergeColumnPrefs,
 * end up naming exactly the known columns.
 */
import { expect, test } from "vitest";
import { mergeColumnPrefs } from "#ui/kit/list/column-prefs.ts";
import { allCartColumns, defaultCartColumns } from "./columns.ts";

test("a new field appears as the last column, whatever order the shop saved", () => {
  // "cf:gone" stands in the saved order but not among the known ids, so it must drop out.
  const defaults = defaultCartColumns({ order: ["price", "unit", "cf:gone"], visible: ["price"] }, [
    "cf:size",
  ]);
  const all = allCartColumns(["cf:size"]);
  const { order, visible } = mergeColumnPrefs(defaults, all, defaults);
  expect(order.toSorted()).toEqual(all.toSorted());
  expect(order.at(-1)).toBe("cf:size");
  expect(visible).toEqual(["price", "disc", "gst", "gstAmount", "cf:size"]);
});
