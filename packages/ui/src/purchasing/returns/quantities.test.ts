import { expect, test } from "vitest";
import { returnableLine } from "../order.fixture.ts";
import { everythingBack, goodsValue, isEveryLineChosen, withQuantity } from "./quantities.ts";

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

test("no more goes back at a stroke than the shop still has, over all lines of an item", () => {
  const tea = (id: string, returnable: string) => ({ ...returnableLine(id, returnable), itemId: "tea" });
  const lines = [tea("first", "30"), tea("second", "18"), loose];
  const onHand = new Map([["tea", { stock: 41_000n, unit: "Pcs" }]]);
  const all = everythingBack(lines, onHand);
  expect(all).toEqual({ first: 30_000n, second: 11_000n, loose: 2500n });
  expect(isEveryLineChosen(lines, all, onHand)).toBe(true);
  expect(everythingBack(lines, new Map([["tea", { stock: -7000n, unit: "Pcs" }]]))).toEqual({ loose: 2500n });
});

test("everything means what can still go back, and a part of it counts as chosen", () => {
  expect(everythingBack([loose, gone])).toEqual({ loose: 2500n });
  expect(isEveryLineChosen([loose, gone], withQuantity({}, loose, 1n))).toBe(true);
  expect(isEveryLineChosen([gone], {})).toBe(false);
});

test("what goes back counts without the GST that its price holds", () => {
  const priced = { ...loose, unitCost: "42.00" };
  const [own, inclusive] = ["exclusive", "inclusive"].map((gstType) =>
    goodsValue({ ...priced, gstType }, "2"),
  );
  expect([own, inclusive]).toEqual([84_00n, 80_00n]);
});
