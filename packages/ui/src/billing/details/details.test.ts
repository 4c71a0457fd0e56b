/*
 * Checks the plain functions behind the details of a bill, without drawing anything: the rows of
 * an address, the required fields that are missing, and the count on the button. The last two
 * tests share one set of field rules.
 */
import { expect, test } from "vitest";
import type { CustomFieldDefResponse } from "#shared/rules/custom-fields.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { blankBillParty } from "../sale/buyer.ts";
import { blankBillExtras } from "../sale/extras.ts";
import { billExtraFieldSpecs, missingBillFields } from "../sale/field-specs.ts";
import { addressRows } from "./address-rows.ts";
import { countFilledDetails } from "./filled-details.ts";

/**
 * One field is hidden and three are required, so the tests can tell apart hidden, required and
 * optional fields.
 */
const config = {
  hiddenFields: ["lrNumber"],
  hiddenSections: [],
  requiredFields: ["shippingAddress", "vehicleNumber", "notes"],
  coreRequiredFields: [],
};
const rules = fieldRules(config);

const customField = (
  key: string,
  fieldType: CustomFieldDefResponse["fieldType"],
): CustomFieldDefResponse => ({
  id: key,
  entity: "bill",
  key,
  label: key,
  fieldType,
  options: null,
  isRequired: false,
  sortOrder: 0,
  isActive: true,
});

test("city, state and PIN stand side by side where the first of them is", () => {
  expect(addressRows(["line1", "city", "phone", "pincode"])).toEqual([
    ["line1"],
    ["city", "pincode"],
    ["phone"],
  ]);
});

// A lone space counts as empty, so the shipping address is missed. The vehicle number is filled,
// the email is empty but not required, and `notes` is required but has no entry in `values`.
test("only required fields that the screen has are missed", () => {
  const values = { shippingAddress: " ", vehicleNumber: "KA 01", customerEmail: "" };
  expect(missingBillFields(rules, values)).toEqual([{ key: "shippingAddress", label: "Shipping address" }]);
});

test("the count takes all addresses as one, and a yes or no as none", () => {
  const specs = billExtraFieldSpecs(rules, [customField("gift", "boolean"), customField("route", "text")]);
  const details = {
    party: { ...blankBillParty, gstin: "29AABCT1332L1ZU", city: "Bengaluru" },
    extras: {
      dispatch: { ...blankBillExtras.dispatch, vehicleNumber: "KA 01", lrNumber: "hidden" },
      custom: { gift: true, route: "North" },
    },
  };
  // Vehicle number and route make 2. The gift tick adds nothing, nor does the hidden LR number
  // despite its text. GSTIN and city together add 1 when addresses are counted, hence 3 and 2.
  expect([countFilledDetails(details, specs, true), countFilledDetails(details, specs, false)]).toEqual([
    3, 2,
  ]);
});
