/*
 * Checks which typed lines are held back and what an order sends, by passing plain values to
 * wrongMember and orderInput without drawing a form.
 */
import { expect, test } from "vitest";
import { orderInput, wrongMember } from "./order-draft.ts";

/**
 * Can be sent as it stands, so a refusal comes from the member that a case replaces.
 */
const line = {
  uid: "1",
  itemId: "sugar",
  name: "Sugar",
  description: "",
  unit: "kg",
  gstRate: "5",
  quantity: "1",
  unitCost: "40",
  requestedUnitCost: "",
};

test.each([
  ["12", "0.5", null],
  ["1.2345", "", "quantity"],
  ["0", "", "quantity"],
  ["1", "12.345", "requestedUnitCost"],
])("a quantity of %s at %s: what cannot be sent is %s", (quantity, requestedUnitCost, wrong) => {
  expect(wrongMember({ ...line, quantity, requestedUnitCost })).toBe(wrong);
});

test("an item is ordered by its id, other goods by what they are; lines without a quantity stay behind", () => {
  const other = { ...line, itemId: null, name: " Twine ", unit: "pcs", gstRate: "18", unitCost: "" };
  const draft = {
    supplier: null,
    poDate: "2026-06-10",
    shipTo: "",
    notesToSupplier: " Before noon ",
    internalNotes: " ",
    lines: [{ ...line, requestedUnitCost: "38" }, { ...line, quantity: "" }, other],
  };
  // Two of the three lines are left. The empty asking price of the twine is left out, while its
  // empty cost becomes "0", and notes of nothing but spaces become null.
  expect(orderInput(draft, "mill")).toEqual({
    supplierId: "mill",
    poDate: "2026-06-10",
    shipTo: null,
    notesToSupplier: "Before noon",
    internalNotes: null,
    lines: [
      { itemId: "sugar", quantity: "1", requestedUnitCost: "38", unitCost: "40" },
      { quantity: "1", name: "Twine", unit: "pcs", gstRate: "18", unitCost: "0" },
    ],
  });
});
