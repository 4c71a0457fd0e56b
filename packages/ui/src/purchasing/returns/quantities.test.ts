import { expect, test } from "vitest";
import { returnableLine } from "../order.fixture.ts";
import { everythingBack, isEveryLineChosen, withQuantity } from "./quantities.ts";

const loose = returnableLine("loose", "2.5");
const gone = returnableLine("gone", "0");

test("no more goes back than is left, and what stays is not named", () => {
  const wanted = [2000n, 3500n, 0n, -500n];
  expect(wanted.map((quantity) => withQuantity({ loose: 500n }, loose, quantity))).toEqual([
    { loose: 2000n },
    { loose: 2500n },
    {},
    {},
  ]);
});

test("everything means what can still go back, and a part of it counts as chosen", () => {
  expect(everythingBack([loose, gone])).toEqual({ loose: 2500n });
  expect(isEveryLineChosen([loose, gone], withQuantity({}, loose, 1n))).toBe(true);
  expect(isEveryLineChosen([gone], {})).toBe(false);
});
