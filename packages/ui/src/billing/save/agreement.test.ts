import { expect, test } from "vitest";
import { changeOver, paidOver } from "./agreement.ts";

const cash = (amount: string) => ({ method: "cash", amount }) as const;
const upi = (amount: string) => ({ method: "upi", amount }) as const;

test.each([
  ["who pays all of it pays the rest too", [cash("105.00")], "118.00", [cash("118.00")]],
  [
    "with the last of two ways to pay",
    [cash("50.00"), upi("55.00")],
    "118.00",
    [cash("50.00"), upi("68.00")],
  ],
  ["or less, from the cash", [cash("50.00"), upi("55.00")], "100.00", [cash("45.00"), upi("55.00")]],
  ["what was to stand on account stands there", [cash("60.00")], "118.00", [cash("60.00")]],
  ["nothing paid stays nothing", [], "118.00", []],
])("a bill of ₹105 that is issued over another sum: %s", (_, payments, total, paid) => {
  expect(paidOver(payments, { before: "105.00", total })).toEqual(paid);
});

test.each([
  ["395.00", "118.00", "382.00"],
  ["0.00", "118.00", "0.00"],
  ["0.00", "100.00", "5.00"],
  ["-45.00", "118.00", "-58.00"],
])("change of %s becomes, over ₹%s, %s", (change, total, left) => {
  expect(changeOver(change, { before: "105.00", total })).toBe(left);
});
