import { expect, test } from "vitest";
import {
  boxForLine,
  boxText,
  emptyQuantityBox,
  type QuantityBox,
  quantityOf,
  type Sought,
  typedFor,
  typedQuantity,
} from "./quantity-box.ts";

const line = { uid: "rice", quantity: "2" };

test.each([
  ["3", "3"],
  ["2.50", "2.5"],
  ["0.5", "0.5"],
  ["2.", "2"],
  ["0", "0"],
  ["", "1"],
  ["x", "1"],
])("%o in the box adds %s of the next item", (typed, added) => {
  const box = typedQuantity(emptyQuantityBox, undefined, typed);
  expect(quantityOf(typedFor(box, { itemId: "salt" }))).toBe(added);
});

test("after an item was added, the box is its quantity, and the next scan adds one", () => {
  const box = boxForLine(line);
  expect([boxText(box, [line]), quantityOf(typedFor(box, { itemId: "salt" }))]).toEqual(["2", "1"]);
  // What is typed settles the line as soon as it is a quantity, and stays as it was typed.
  expect(typedQuantity(box, line, "2.50")).toMatchObject({ text: "2.50", line: { quantity: "2.5" } });
  expect(typedQuantity(box, line, "")).toMatchObject({ text: "", line: { quantity: "2" } });
  expect(typedQuantity(box, line, "0")).toMatchObject({ text: "0", line: { quantity: "0" } });
  // No number, and yet a count: it stands in the line until somebody corrects it.
  expect(typedQuantity(box, line, "2,5")).toMatchObject({ text: "2,5", line: { quantity: "2,5" } });
});

test("the box follows its line, and lets go of one that has left the list", () => {
  const box = boxForLine(line);
  expect(boxText(box, [{ ...line, quantity: "7" }])).toBe("7");
  expect(boxText(box, [])).toBe("1");
});

test("what came on top of a line is counted by itself, in its own unit, until the line is changed by hand", () => {
  const eighteen = { uid: "soap", quantity: "18" };
  const box = boxForLine(eighteen, { quantity: "1", size: 12, unit: "carton" });
  expect(boxText(box, [eighteen])).toBe("1");
  expect(typedQuantity(box, eighteen, "2").line?.quantity).toBe("30");
  expect(typedQuantity(box, { ...eighteen, quantity: "20" }, "2").line?.quantity).toBe("2");
});

const UNKNOWN = "8901234567894";
const inVain = (sought: Partial<Sought>): QuantityBox => ({
  ...emptyQuantityBox,
  sought: { isInVain: true, typedBefore: "5", typed: null, isCounted: false, ...sought },
});

test.each([
  ["another code", { code: UNKNOWN }, { code: "8901234567887", itemId: "rice" }, null],
  ["an item that the shop has", { code: UNKNOWN }, { itemId: "rice" }, null],
  ["the same code once more", { code: UNKNOWN }, { code: UNKNOWN }, "5"],
  ["its name", { code: UNKNOWN }, {}, "5"],
  ["what is made for it", { code: UNKNOWN }, { isMade: true }, "5"],
  ["the item that was refused", { code: UNKNOWN, itemId: "rice" }, { itemId: "rice" }, "5"],
  ["the right spelling of its name", {}, { itemId: "rice" }, "5"],
  ["a scan behind a name that no item has", {}, { code: UNKNOWN, itemId: "rice" }, null],
  ["goods that are still on their way", { code: UNKNOWN, isInVain: false }, { code: UNKNOWN }, null],
])("five of what was sought in vain, then %s", (_, sought, asked, typed) => {
  expect(typedFor(inVain(sought), asked)).toBe(typed);
});
