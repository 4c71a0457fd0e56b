import { expect, test } from "vitest";
import type { ReturnableReceiptLine } from "#shared/commerce/purchase-returns.ts";
import { everythingBack, isEveryLineChosen, stepped, withQuantity } from "./quantities.ts";

const line = (purchaseReceiptLineId: string, quantityReturnable: string): ReturnableReceiptLine => ({
  purchaseReceiptLineId,
  itemId: null,
  name: null,
  gstRate: null,
  gstType: null,
  unitCost: "10",
  quantityReceived: "5",
  quantityReturned: "0",
  quantityReturnable,
});
const loose = line("loose", "2.5");
const gone = line("gone", "0");

test("steps go by one, and end at what is left", () => {
  const steps = [1n, 1n, 1n, 1n, -1n, -1n, -1n] as const;
  let quantities = {};
  const seen = steps.map((by) => {
    quantities = stepped(quantities, loose, by);
    return quantities;
  });
  expect(seen).toEqual([
    { loose: 1000n },
    { loose: 2000n },
    { loose: 2500n },
    { loose: 2500n },
    { loose: 1500n },
    { loose: 500n },
    {},
  ]);
});

test("everything means what can still go back, and a part of it counts as chosen", () => {
  expect(everythingBack([loose, gone])).toEqual({ loose: 2500n });
  expect(isEveryLineChosen([loose, gone], withQuantity({}, loose, 1n))).toBe(true);
  expect(isEveryLineChosen([gone], {})).toBe(false);
});
