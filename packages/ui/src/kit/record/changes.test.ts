import { expect, test } from "vitest";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { changedFields, faultsOf } from "./changes.ts";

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

test("faults stand in words under their fields", () => {
  const typed = { name: "x".repeat(121), phone: "9876543210", pincode: "1", email: "a" };
  expect(faultsOf(CreateCustomerSchema, typed)).toEqual({
    name: "At most 120 characters",
    pincode: "Must be a 6-digit pincode",
    email: "Must be a valid email",
  });
  expect(faultsOf(CreateCustomerSchema, {})).toHaveProperty("name", "Required");
});
