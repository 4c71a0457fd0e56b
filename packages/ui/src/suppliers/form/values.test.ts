/*
 * Pins down the two converters between a stored supplier and the form: the round trip, the tidying
 * of amounts and the dropping of blank rows.
 */
import { expect, test } from "vitest";
import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import { MILL } from "../supplier.fixture.ts";
import { SUPPLIER_FORM_DEFAULTS, supplierFormToInput, supplierToFormValues } from "./values.ts";

test("a supplier that is opened and saved keeps what it had", () => {
  const values = supplierToFormValues(MILL);
  expect(values).toMatchObject({ minimumOrderValue: "1500", tdsRate: "2.5", creditDays: "15" });
  // parse throws when the schema rejects the input, so the round trip must also yield a valid
  // request. Passing true marks an edit, which is why a status is expected.
  expect(CreateSupplierSchema.parse(supplierFormToInput(values, true))).toMatchObject({
    name: MILL.name,
    code: MILL.code,
    category: "fmcg",
    tags: ["Flour"],
    contactPersons: [],
    email: null,
    creditDays: 15,
    country: "India",
    defaultPaymentMode: "neft",
    status: "active",
  });
});

test("an amount that was saved while it was being typed goes along as a whole one", () => {
  const input = supplierFormToInput(
    { ...SUPPLIER_FORM_DEFAULTS, minimumOrderValue: "500.", tdsRate: ".5" },
    false,
  );
  expect(input).toMatchObject({ minimumOrderValue: "500", tdsRate: "0.5" });
});

test("rows in which nothing was typed are left out, and the first of the others is the primary contact", () => {
  // The single space matters: isTyped trims before it compares, so this row still counts as empty.
  const blank = { firstName: " ", lastName: "", role: "", contact: "" };
  const ravi = { firstName: " Ravi ", lastName: "", role: "Sales", contact: "" };
  const input = supplierFormToInput(
    {
      ...SUPPLIER_FORM_DEFAULTS,
      contactPersons: [blank, ravi],
      customFields: [
        { label: " ", value: "" },
        { label: "Licence ", value: "" },
      ],
    },
    false,
  );
  // Ravi stands second in the form but first after the blank row is dropped, and isPrimary follows
  // the position after filtering.
  expect(input.contactPersons).toEqual([
    { isPrimary: true, firstName: "Ravi", lastName: null, role: "Sales", contact: null },
  ]);
  expect(input.customFields).toEqual([{ label: "Licence", value: null }]);
  // The server gives the code, and a new supplier its status.
  expect(input).toMatchObject({ code: null, category: null });
  // For a new supplier the key is absent, not merely undefined.
  expect(input).not.toHaveProperty("status");
});
