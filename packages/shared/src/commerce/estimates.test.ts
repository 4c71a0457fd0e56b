/*
 * Pins down whom an estimate must name and that only creation fills in missing lines.
 */
import { expect, test } from "vitest";
import { CreateEstimateSchema, UpdateEstimateSchema } from "./estimates.ts";
import { ID, refusals } from "./refusals.fixture.ts";

const NOBODY = "customerName: Either customerId or customerName is required";

// Blanks are trimmed before the customer check, so "  " names nobody, while an empty phone is
// accepted.
test.each([
  ["for a customer", { customerId: ID }, []],
  ["for a walk-in", { customerName: "Meera", customerPhone: "" }, []],
  ["for nobody", { customerName: "  " }, [NOBODY]],
  [
    "for a wrong number",
    { customerId: ID, customerPhone: "987654321" },
    ["customerPhone: must be a 10-digit Indian mobile number"],
  ],
])("an estimate %s", (_name, estimate, expected) => {
  expect(refusals(CreateEstimateSchema, estimate)).toEqual(expected);
});

test("only a new estimate gets an empty list of lines", () => {
  expect(CreateEstimateSchema.parse({ customerId: ID })).toEqual({ customerId: ID, lines: [] });
  // A default here would turn a change of notes into an empty list of lines.
  expect(UpdateEstimateSchema.parse({ notes: "Valid a week" })).toEqual({ notes: "Valid a week" });
  expect(UpdateEstimateSchema.parse({ lines: [] })).toEqual({ lines: [] });
});
