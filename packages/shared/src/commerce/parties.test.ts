/*
 * Checks what the customer, supplier and salesperson schemas accept and which refusals they
 * report. Most rows spread one valid party and alter a single field, so only that field should
 * appear in the result. Together the tables pin down where the schemas differ: a customer's GSTIN
 * must have the full form in capitals, while a supplier's is held only to its length.
 */
import { expect, test } from "vitest";
import { CreateCustomerSchema, UpdateCustomerSchema } from "./customers.ts";
import { ID, refusals } from "./refusals.fixture.ts";
import { CreateSalespersonSchema } from "./salespersons.ts";
import { CreateSupplierSchema } from "./suppliers.ts";

const party = { name: "Meera", phone: "9876543210" };
const PHONE = "phone: must be a 10-digit Indian mobile number";
const GSTIN = "gstin: must be a valid 15-character GSTIN";
const PINCODE = "pincode: must be a 6-digit pincode";

// Outer blanks are trimmed before the GSTIN and pincode are checked, but a blank inside or small
// letters are refused. Null is the way to give no e-mail; an empty text is not. Too many tags are
// reported at `tags`, a bad one at its index.
test.each([
  ["name and phone are enough", party, []],
  ["both are needed", { name: "  " }, ["name: Name is required", PHONE]],
  ["a GSTIN in capitals", { ...party, gstin: " 33ABCDE1234F1Z5 " }, []],
  ["a GSTIN is not corrected", { ...party, gstin: "33abcde1234f1z5" }, [GSTIN]],
  ["its last letter but one is Z", { ...party, gstin: "33ABCDE1234F1Y5" }, [GSTIN]],
  ["a pincode", { ...party, pincode: " 636001 " }, []],
  ["a pincode with a blank", { ...party, pincode: "636 01" }, [PINCODE]],
  ["an emptied e-mail is none", { ...party, email: "" }, ["email: must be a valid email"]],
  ["no e-mail", { ...party, email: null }, []],
  ["21 tags", { ...party, tags: Array(21).fill("vip") }, ["tags"]],
  ["a blank tag", { ...party, tags: [" "] }, ["tags.0"]],
  ["a debt in grouped digits", { ...party, openingBalance: "1,000" }, [expect.stringContaining("rupee")]],
])("customer: %s", (_name, customer, expected) => {
  expect(refusals(CreateCustomerSchema, customer)).toEqual(expected);
});

// Null empties an optional field such as `city`, while the name may be left out but not set to
// null.
test("a customer's name can be changed, not taken away", () => {
  expect(refusals(UpdateCustomerSchema, {})).toEqual([]);
  expect(refusals(UpdateCustomerSchema, { city: null })).toEqual([]);
  expect(refusals(UpdateCustomerSchema, { name: null })).toEqual(["name"]);
});

/**
 * Reported when the text does not have the form of a percentage; a well-formed one that is too
 * high gets another message.
 */
const PERCENT = "tdsRate: must be a percentage like 0, 3 or 18.5";

// 100.5 has the right form and fails on range, whereas 1000 already fails on form. Credit days may
// come as text, yet an empty text must be refused, because plain number conversion would turn it
// into 0. The limit is 3650, ten times 365, so 3651 is one too many.
test.each([
  ["both are needed", { name: " " }, ["name: Supplier name is required", PHONE]],
  ["a GSTIN as it stands on paper", { ...party, gstin: "33abcde1234f1z5" }, []],
  ["no longer than one", { ...party, gstin: "33ABCDE1234F1Z55" }, ["gstin"]],
  ["credit days as typed", { ...party, creditDays: "30" }, []],
  ["ten years of credit at most", { ...party, creditDays: 3651 }, ["creditDays"]],
  ["whole days", { ...party, creditDays: 1.5 }, ["creditDays"]],
  ["emptied days are not 0 days", { ...party, creditDays: "" }, ["creditDays"]],
  ["the whole amount as tax", { ...party, tdsRate: "100" }, []],
  ["more than the whole", { ...party, tdsRate: "100.5" }, ["tdsRate: must be 0-100"]],
  ["four digits", { ...party, tdsRate: "1000" }, [PERCENT]],
  ["three decimals", { ...party, tdsRate: "12.345" }, [PERCENT]],
  ["a nameless contact", { ...party, contactPersons: [{ role: "Sales" }] }, ["contactPersons.0.firstName"]],
  [
    "eleven contacts",
    { ...party, contactPersons: Array(11).fill({ firstName: "Ravi" }) },
    ["contactPersons"],
  ],
])("supplier: %s", (_name, supplier, expected) => {
  expect(refusals(CreateSupplierSchema, supplier)).toEqual(expected);
});

// The first record lacks a phone and has a code of 41 characters; both refusals must be reported,
// not just the first.
test("a salesperson needs a phone; the code is short", () => {
  expect(refusals(CreateSalespersonSchema, { name: "Ravi", code: "x".repeat(41) })).toEqual(["code", PHONE]);
  expect(refusals(CreateSalespersonSchema, { ...party, commissionPlanId: ID })).toEqual([]);
});
