/*
 * Checks typed quantities against their upper limits: the stock on hand when sending, the quantity
 * sent when receiving.
 */
import { expect, test } from "vitest";
import { arrivalProblem, sendProblem } from "./quantities.ts";

// 0.0001 is above zero and well within the stock, yet the schema refuses it before the amounts are
// compared.
test.each([
  ["2", null],
  ["0.5", null],
  ["0", "Enter a quantity"],
  ["1.", "Enter a quantity"],
  ["0.0001", "Enter a quantity"],
  ["2.51", "Only 2.5 kg on hand"],
])("of 2.5 kg on hand, %s can be sent: %s", (quantity, problem) => {
  expect(sendProblem({ quantity, onHand: "2.500", unit: "kg" })).toBe(problem);
});

test("goods are sent also where only the server knows how many there are", () => {
  expect(sendProblem({ quantity: "3", onHand: null, unit: "kg" })).toBeNull();
});

// Zero is accepted here, though it cannot be sent.
test.each([
  ["", "Enter a quantity"],
  ["0", null],
  ["2.5", null],
  ["3", "More than was sent"],
])("of 2.5 sent, %j can arrive: %s", (arrived, problem) => {
  const line = {
    id: "l",
    itemId: "i",
    itemName: "",
    uom: "kg",
    quantitySent: "2.500",
    quantityReceived: null,
  };
  expect(arrivalProblem(arrived, line)).toBe(problem);
});
