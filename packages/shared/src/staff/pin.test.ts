/*
 * Checks which chosen PINs are refused and why, and what the schemas for digits and length take.
 */
import { expect, test } from "vitest";
import { checkPin, isTrivialPin, PinDigitsSchema, PinLengthSchema } from "./pin.ts";

// "7890" and "1098" are runs that cross between 9 and 0, while "1122" passes because its steps 0,
// 1, 0 differ.
test.each([
  ["", 4, "not-digits"],
  ["12a4", 4, "not-digits"],
  ["123456", 4, "wrong-length"],
  ["7890", 4, "trivial"],
  ["1098", 4, "trivial"],
  ["555555", 6, "trivial"],
  ["1235", 4, null],
  ["2468", 4, null],
  ["1122", 4, null],
] as const)("the PIN %j where %d digits are asked: %s", (pin, length, problem) => {
  expect(checkPin(pin, length)).toBe(problem);
});

test("PIN records", () => {
  // A single digit has no steps, and every() is true of an empty list.
  expect(isTrivialPin("7")).toBe(true);
  expect(["12345", "123", "1234567", "१२३४"].map((pin) => PinDigitsSchema.safeParse(pin).success)).toEqual([
    true,
    false,
    false,
    false,
  ]);
  expect([4, 6, 5, "6"].map((length) => PinLengthSchema.safeParse(length).success)).toEqual([
    true,
    true,
    false,
    false,
  ]);
});
