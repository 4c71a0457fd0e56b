/*
 * Checks the lookups that forgive how a person typed a name, the splitting of a typed list, and
 * category paths over parent links, including a category that is its own parent.
 */
import { expect, test } from "vitest";
import { categoryPath, withSubCategories } from "./category-path.ts";
import { findNearName, splitNameList } from "./names.ts";

// "Amol" finds nothing because floor(4 / 5) allows no mistake in four letters, while "Coca Cola 2
// l" compacts to ten characters and may differ by two, here the added "2l".
test.each([
  ["coca-cola", "Coca Cola"],
  ["Coca Cola 2 l", "Coca Cola"],
  ["Britania", "Britannia"],
  ["Amol", undefined],
  ["चाय", undefined],
  ["लक्ष्मी 1", undefined],
  ["अमूल दुध", "अमूल दूध"],
])("%s is near %s", (typed, found) => {
  const options = ["दूध", "गणेश 1", "अमूल दूध", "Amul", "Coca Cola", "Britannia"].map((label) => ({ label }));
  expect(findNearName(typed, options)?.label).toBe(found);
});

test("a list of names is parted by lines, or by commas on one line", () => {
  expect(splitNameList("Dal, Rice, ,")).toEqual(["Dal", "Rice"]);
  // One line break, even at the very end, makes the lines count, so the comma stays inside the
  // name.
  expect(splitNameList("Dal, Rice\r\n")).toEqual(["Dal, Rice"]);
});

test("a category is named from the top, and a loop of parents ends", () => {
  const categories = [
    { id: "food", name: "Food", parentId: null },
    { id: "snacks", name: "Snacks", parentId: "food" },
    { id: "loop", name: "Loop", parentId: "loop" },
  ];
  expect(categoryPath("snacks", categories)).toBe("Food › Snacks");
  expect(categoryPath("loop", categories).split(" › ")).toHaveLength(8);
  expect(categoryPath("gone", categories)).toBe("");
  // The given ids come first, and "loop", though its own child, is not added twice.
  expect(withSubCategories(["food", "loop"], categories)).toEqual(["food", "loop", "snacks"]);
});
