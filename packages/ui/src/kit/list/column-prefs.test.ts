/*
 * Checks how saved column choices are merged with the columns a list has now, moved and narrowed
 * to what is shown, and how long header labels are cut. The functions are called directly on plain
 * data, with no rendering or storage involved.
 */
import { expect, test } from "vitest";
import { columnsInUse, mergeColumnPrefs, movedColumn } from "./column-prefs.ts";
import { headerTitleFor, truncateLabel } from "./head-label.ts";

/**
 * The natural order: a column missing from the saved order is inserted at its index here.
 */
const ALL = ["code", "stock", "brand", "price"];
const DEFAULTS = { order: ALL, visible: ["code", "stock"] };

test.each([
  {
    when: "a column came later, it stands at its own place and shows as the list wants it",
    saved: { order: ["price", "code", "brand"], visible: ["price"] },
    merged: { order: ["price", "stock", "code", "brand"], visible: ["price", "stock"] },
  },
  {
    when: "a column is gone or no text, it leaves",
    saved: { order: ["price", "hsn", 7, "code", "brand", "stock"], visible: ["hsn", "code"] },
    merged: { order: ["price", "code", "brand", "stock"], visible: ["code"] },
  },
  { when: "nothing readable was saved", saved: { order: "code" }, merged: DEFAULTS },
])("when $when", ({ saved, merged }) => {
  // In the first case stock has index 1, so it lands between price and code. It turns visible
  // because the defaults show it, while code was saved as hidden and stays so.
  expect(mergeColumnPrefs(saved, ALL, DEFAULTS)).toEqual(merged);
});

test("a column moves inside the list only", () => {
  expect(movedColumn(DEFAULTS, 3, 0).order).toEqual(["price", "code", "stock", "brand"]);
  // Targets -1 and 4 lie outside the places 0 to 3, so the columns come back unchanged.
  expect([movedColumn(DEFAULTS, 0, -1), movedColumn(DEFAULTS, 3, 4)]).toEqual([DEFAULTS, DEFAULTS]);
});

test.each([
  ["Minimum selling price", "Minimum selling…", "Minimum selling price"],
  ["Rate per kg exactly", "Rate per kg…", "Rate per kg exactly"],
  ["Eighteen letters !", "Eighteen letters !", undefined],
  ["Itemidentificationnumbers", "Itemidentification…", "Itemidentificationnumbers"],
])("the header %s reads %s", (label, shown, title) => {
  // The limit is 18 characters: exactly 18 stays whole and gets no tooltip. Without a blank the
  // cut falls at 18 sharp.
  expect([truncateLabel(label), headerTitleFor(label)]).toEqual([shown, title]);
});

const COLUMNS = { items: { isWide: true }, tier: { isPending: true }, city: {}, due: {} };

test.each([
  ["whatever was saved, those to come stay away", false, [], ["due", "items"]],
  ["beside a record there is less room", true, [], ["due"]],
  ["some have no use just now", false, ["due"], ["items"]],
] as const)("%s", (_, isBeside, unused, shown) => {
  // The result follows `order`, not `visible`: due comes before items.
  const saved = { order: ["tier", "due", "city", "items"], visible: ["tier", "items", "due"] };
  const inUse = columnsInUse(COLUMNS, saved as never, isBeside, unused);
  expect(inUse).toEqual(shown.map((name) => COLUMNS[name]));
});
