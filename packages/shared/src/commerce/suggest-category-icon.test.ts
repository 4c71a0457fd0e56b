/*
 * Tests how names lead to icons, and that the catalog is consistent.
 */
import { expect, test } from "vitest";
import { CATEGORY_ICON_GROUPS, CATEGORY_ICON_KEYS } from "./category-icons.ts";
import { suggestCategoryIcon } from "./suggest-category-icon.ts";

// The first five names fall back to the default icon. "Glasses" becomes "glasse", since just the
// last s is cut. "Kitchenware" is a near match, because it starts with "kitchen" from the key.
test.each([
  ["", "all-items"],
  [" - ", "all-items"],
  ["&&", "all-items"],
  ["and", "all-items"],
  ["Glasses", "all-items"],
  ["Fresh Fruits", "fresh-fruits"],
  ["Paint", "paints"],
  ["Chocolates", "chocolate"],
  ["Tools", "tailoring-tools"],
  ["Stationery & Books", "stationery"],
  ["Kitchenware", "kitchen-dining"],
  ["Electric", "electricals"],
  ["Ladies wear", "womens-clothing"],
  ["Milk products", "dairy"],
])("%s gets %s", (name, icon) => {
  expect(suggestCategoryIcon(name)).toBe(icon);
});

test("every icon has a key of its own, and every group's tab is one of its icons", () => {
  // The number must change whenever an icon is added or removed.
  expect(new Set(CATEGORY_ICON_KEYS).size).toBe(150);
  for (const group of CATEGORY_ICON_GROUPS) {
    expect(group.icons.map((icon): string => icon.key)).toContain(group.tab);
  }
});
