import { expect, test } from "vitest";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { changedFields, faultsOf, withRowChanges } from "./changes.ts";

interface Item {
  name?: string;
  note?: string | null;
  unit?: string;
  price?: string;
  tags?: readonly string[];
}

test.each<[string, Item, Item, Partial<Record<keyof Item, unknown>>]>([
  ["nothing", { name: "Rice", note: null }, { name: "Rice" }, {}],
  ["one field", { name: "Rice", note: "a" }, { name: "Rice", note: "b" }, { note: "b" }],
  ["an emptied field", { name: "Rice", note: "a" }, { name: "Rice" }, { note: null }],
  ["a list, whole", { tags: ["a", "b"] }, { tags: ["a"] }, { tags: ["a"] }],
  [
    "what is quoted in the unit goes with it",
    { unit: "pcs", price: "40" },
    { unit: "dzn", price: "40" },
    { unit: "dzn", price: "40" },
  ],
])("sends %s", (_, before, now, sent) => {
  expect(changedFields(before, now, [["unit", "price"]])).toEqual(sent);
});

test("rows changed by two people keep the changes of both", () => {
  const row = (id: string, quantity: string, cost = "40") => ({ id, quantity, cost });
  const before = [row("rice", "12"), row("salt", "5"), row("soap", "3"), row("tea", "1")];
  const stored = [row("rice", "12", "42"), row("salt", "4"), row("tea", "1"), row("oil", "9")];
  const now = [row("rice", "10"), row("salt", "5"), row("soap", "3"), row("dal", "7")];
  expect(withRowChanges("id", stored, before, now)).toEqual([
    row("rice", "10", "42"),
    row("salt", "4"),
    row("oil", "9"),
    row("dal", "7"),
  ]);
});

test("faults stand in words under their fields", () => {
  const typed = { name: "x".repeat(121), phone: "9876543210", pincode: "1", email: "a" };
  expect(faultsOf(CreateCustomerSchema, typed)).toEqual({
    name: "At most 120 characters",
    pincode: "Must be a 6-digit pincode",
    email: "Must be a valid email",
  });
  expect(faultsOf(CreateCustomerSchema, {})).toHaveProperty("name", "Required");
});
