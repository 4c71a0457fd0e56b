import { expect, test } from "vitest";
import { boxForLine, boxText, emptyQuantityBox, nextQuantity, typedQuantity } from "./quantity-box.ts";

const line = { uid: "rice", quantity: "2" };

test.each([
  ["3", "3"],
  ["2.50", "2.5"],
  ["0.5", "0.5"],
  ["2.", "2"],
  ["", "1"],
  ["0", "1"],
  ["x", "1"],
])("%o in the box adds %s of the next item", (typed, added) => {
  expect(nextQuantity(typedQuantity(emptyQuantityBox, undefined, typed), [])).toBe(added);
});

test("after an item was added, the box is its quantity, and the next scan adds one", () => {
  const box = boxForLine(line);
  expect([boxText(box, [line]), nextQuantity(box, [line])]).toEqual(["2", "1"]);
  // What is typed settles the line as soon as it is a quantity, and stays as it was typed.
  expect(typedQuantity(box, line, "2.50")).toMatchObject({ text: "2.50", lineQuantity: "2.5" });
  expect(typedQuantity(box, line, "")).toMatchObject({ text: "", lineQuantity: "2" });
});

test("the box follows its line, and lets go of one that has left the list", () => {
  const box = boxForLine(line);
  expect(boxText(box, [{ ...line, quantity: "7" }])).toBe("7");
  expect([boxText(box, []), nextQuantity(box, [])]).toEqual(["1", "1"]);
});

test("what came on top of a line is counted by itself, in its own unit, until the line is changed by hand", () => {
  const eighteen = { uid: "soap", quantity: "18" };
  const box = boxForLine(eighteen, { quantity: "1", size: 12, unit: "carton" });
  expect(boxText(box, [eighteen])).toBe("1");
  expect(typedQuantity(box, eighteen, "2").lineQuantity).toBe("30");
  expect(typedQuantity(box, { ...eighteen, quantity: "20" }, "2").lineQuantity).toBe("2");
});
