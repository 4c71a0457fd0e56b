import { expect, test } from "vitest";
import { purchaseLinesTotals } from "./lines.ts";

test.each([
  // quantity, cost, rate, mode, subtotal, cgst, sgst, total
  ["3", "33.33", "18", "exclusive", "99.99", "9.00", "9.00", "117.99"],
  ["3", "33.33", "18", "inclusive", "84.74", "7.63", "7.62", "99.99"],
  ["1", "118", "18", "exclusive", "118.00", "10.62", "10.62", "139.24"],
  ["1", "0.20", "5", "exclusive", "0.20", "0.01", "0.00", "0.21"],
] as const)("%s at %s and %s %% GST, %s", (quantity, unitCost, gstRate, mode, ...sums) => {
  const { subtotal, cgst, sgst, total } = purchaseLinesTotals([{ quantity, unitCost, gstRate }], mode);
  expect([subtotal, cgst, sgst, total]).toEqual(sums);
});

test("an estimate counts only what has a price, and names a rate only when all share it", () => {
  const at = (gstRate: string, unitCost = "10") => ({ quantity: "1", unitCost, gstRate });
  expect(purchaseLinesTotals([at("18"), at("5", ""), at("18")], "exclusive")).toMatchObject({
    uniformRate: "18",
    total: "23.60",
  });
  expect(purchaseLinesTotals([at("18"), at("5")], "exclusive").uniformRate).toBeNull();
});
