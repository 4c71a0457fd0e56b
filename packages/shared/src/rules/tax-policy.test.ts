/*
 * Checks which policy a registration has on a date, how tax is divided among the GST heads, and
 * what fixes the tax type of a purchase. Dates are passed in, so no case depends on the clock.
 */
import { expect, test } from "vitest";
import {
  companyTaxPolicy,
  effectivePurchaseTaxType,
  resolveTaxPolicy,
  splitGstHeads,
  sumGstHeads,
} from "./tax-policy.ts";

const gstin = "29ABCDE1234F1Z5";
// `gstFrom` counts from its own day on: the same day is already composition, a day later is still
// none. A GSTIN of blanks counts as missing, whatever the scheme.
test.each([
  [{ gstin: " ", scheme: "regular" }, "none"],
  [{ gstin, scheme: "unregistered" }, "none"],
  [{ gstin, scheme: "sez" }, "regular"],
  [{ gstin }, "regular"],
  [{ gstin, scheme: "composition", gstFrom: "2026-07-01" }, "composition"],
  [{ gstin, scheme: "composition", gstFrom: "2026-07-02" }, "none"],
])("on 2026-07-01 the registration %j is taxed as %s", (registration, policy) => {
  expect(resolveTaxPolicy(registration, "2026-07-01")).toBe(policy);
});

test("a shop without company settings charges no GST", () => {
  expect(companyTaxPolicy({}, "2026-07-01")).toBe("none");
  expect(companyTaxPolicy({ gstin, gstRegistrationType: "composition" }, "2026-07-01")).toBe("composition");
});

// 101 paise split into 51 and 50. Two amounts of one paisa each give CGST both; splitting their
// sum of 2 would give 1 and 1 instead.
test("an odd paisa goes to CGST, of each amount by itself", () => {
  expect(splitGstHeads("1.01", "intra")).toEqual({ cgst: "0.51", sgst: "0.50", igst: "0.00" });
  expect(splitGstHeads("1.01", "inter")).toEqual({ cgst: "0.00", sgst: "0.00", igst: "1.01" });
  expect(sumGstHeads(["0.01", "0.01"], "intra")).toEqual({ cgst: "0.02", sgst: "0.00", igst: "0.00" });
});

test("what decides the tax type of a purchase", () => {
  const purchase = {
    policy: "regular",
    supplier: { gstin },
    showTaxType: true,
    chosen: "gst_no_itc",
    shopDefault: "gst_itc",
  } as const;
  expect(effectivePurchaseTaxType(purchase)).toEqual({ taxType: "gst_no_itc", forcedBy: null });
  expect(effectivePurchaseTaxType({ ...purchase, showTaxType: false })).toEqual({
    taxType: "gst_itc",
    forcedBy: null,
  });
  expect(effectivePurchaseTaxType({ ...purchase, supplier: {} })).toEqual({
    taxType: "no_gst",
    forcedBy: "supplier",
  });
  // Both reasons apply here, and the policy is named because it is tested before the supplier.
  expect(effectivePurchaseTaxType({ ...purchase, supplier: {}, policy: "composition" })).toEqual({
    taxType: "no_gst",
    forcedBy: "policy",
  });
});
