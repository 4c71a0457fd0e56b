/*
 * Checks how stored settings become a full bundle and which values the section schemas take. The
 * first two tests call settingsBundleFrom, once with nothing stored and once with good and bad
 * sections mixed; the table after them asks the schemas directly. The remaining tests cover error
 * messages, the editing rule when nothing is stored and the cutting of default notes.
 */
import { expect, test } from "vitest";
import { documentEditRuleFor, notesForNewDocument } from "./billing.ts";
import { SETTINGS_DEFAULTS, SETTINGS_SCHEMAS, type SettingsSection, settingsBundleFrom } from "./registry.ts";

test("nothing stored gives every section at its defaults, and the defaults pass their own checks", () => {
  // The two values that are not sections are taken off first, so that the rest can be compared
  // with SETTINGS_DEFAULTS as a whole.
  const { publicSlug, moneyAccounts, ...sections } = settingsBundleFrom({}, "my-shop");
  expect({ publicSlug, moneyAccounts }).toEqual({ publicSlug: "my-shop", moneyAccounts: [] });
  expect(sections).toEqual(SETTINGS_DEFAULTS);
  for (const [section, schema] of Object.entries(SETTINGS_SCHEMAS)) {
    // Comparing the parsed data, not just the success flag, also catches a default that its schema
    // would drop as unknown or alter, for instance by trimming.
    expect(schema.safeParse(sections[section as SettingsSection]).data).toEqual(
      sections[section as SettingsSection],
    );
  }
});

test("stored values lie over the defaults at the top level; one bad field loses its section", () => {
  const bundle = settingsBundleFrom(
    {
      billing: { enableRoundOff: false, unheardOf: 1 },
      inventory: { outOfStockPolicy: "block", batchPickPolicy: "oldst" },
      security: { idleTimeoutMinutes: 30 },
      accounting: { rateLedgers: { on: true } },
      loyalty: null,
      company: { businessName: " Asha Stores " },
    },
    "",
  );
  // Inventory falls back whole: the bad batchPickPolicy costs it outOfStockPolicy as well.
  // Security has one good field, but its schema requires them all, so it reads as defaults too.
  // Null counts as nothing stored, and unheardOf is dropped without harm to the rest of billing.
  expect(bundle).toEqual({
    ...SETTINGS_DEFAULTS,
    publicSlug: "",
    moneyAccounts: [],
    billing: { ...SETTINGS_DEFAULTS.billing, enableRoundOff: false },
    accounting: { rateLedgers: { on: true }, moneyRouting: {} },
    company: { ...SETTINGS_DEFAULTS.company, businessName: "Asha Stores" },
  });
});

const id = "5b0a4f0e-51a1-4d22-9a06-0d7a4b6f1c11";
/**
 * Base for the charge preset rows: 12 copies pass, 13 do not, and the amount "1.234" is refused
 * for its third decimal.
 */
const preset = { id, label: "Delivery", amount: "40", gstRate: "18" };

// The security rows spread the defaults because that schema has no optional fields. Without the
// spread, the pinLength row would be refused for its missing fields and prove nothing about the
// length 5.
test.each<[SettingsSection, object, boolean]>([
  ["company", { businessName: "  " }, false],
  ["company", { primaryPhone: "", businessEmail: "", gstFrom: "", compositionRate: "" }, true],
  [
    "company",
    { primaryPhone: " 9876543210 ", businessEmail: " shop@example.in ", compositionRate: " 1.5 " },
    true,
  ],
  ["company", { primaryPhone: "5876543210" }, false],
  ["company", { gstFrom: "2026-13-01" }, false],
  ["company", { city: null }, false],
  ["billing", { documentEditing: { estimate: { allowEdit: true } } }, true],
  ["billing", { documentEditing: { invoice: { allowEdit: true } } }, false],
  ["billing", { cartColumns: { order: ["hsn", "cf:serial_no"], visible: [] } }, true],
  ["billing", { cartColumns: { order: ["hsn"] } }, false],
  ["billing", { cartColumns: { order: ["cf:Serial"], visible: [] } }, false],
  ["billing", { cartColumns: { order: ["cf:"], visible: [] } }, false],
  ["billing", { chargePresets: Array(12).fill(preset), defaultPriceTierId: null }, true],
  ["billing", { chargePresets: Array(13).fill(preset) }, false],
  ["billing", { chargePresets: [{ ...preset, amount: "1.234" }] }, false],
  ["billing", { maxItemDiscountPercent: 12.5, returnWindowDays: 3650 }, true],
  ["billing", { maxItemDiscountPercent: 100.5 }, false],
  ["inventory", { globalLowStockQty: "0", itemCodePrefix: " ABCDEFG- ", defaultMarginPct: 0 }, true],
  ["inventory", { globalLowStockQty: 10 }, false],
  ["inventory", { itemCodeDigits: 7 }, false],
  ["security", { ...SETTINGS_DEFAULTS.security, idleTimeoutMinutes: 480 }, true],
  ["security", { ...SETTINGS_DEFAULTS.security, pinLength: 5 }, false],
  ["sharing", { invoiceExpiry: "6m" }, true],
  ["sharing", { estimateExpiry: "6m" }, false],
  ["loyalty", { earnPercent: 0.5, maxRedeemPercent: 0 }, true],
  ["loyalty", { earnPercent: 0.4 }, false],
  ["notifications", { expiryWindowDays: 366 }, false],
])("the %s section with %j is accepted: %s", (section, value, accepted) => {
  expect(SETTINGS_SCHEMAS[section].safeParse(value).success).toBe(accepted);
});

test("a field that may also be empty still says what is wrong with it", () => {
  const company = { primaryPhone: "5876543210", compositionRate: "100" };
  // A successful parse has no error, so the empty list turns an unexpected acceptance into a
  // failed comparison instead of a thrown TypeError.
  const issues = SETTINGS_SCHEMAS.company.safeParse(company).error?.issues ?? [];
  expect(issues.map((issue) => issue.message)).toEqual([
    "must be a 10-digit Indian mobile number",
    "Enter a rate like 1 or 0.5",
  ]);
});

test("an issued document may be changed only where the shop has said so", () => {
  // The rule comes back complete even with nothing stored: the permissions are false, yet window
  // still has a value.
  expect(documentEditRuleFor(undefined, "estimate")).toEqual({
    allowEdit: false,
    window: "today",
    allowEditPaid: false,
    allowDelete: false,
  });
});

test("default notes longer than a document allows are cut, not refused", () => {
  expect(notesForNewDocument("n".repeat(2000))).toHaveLength(1000);
  expect(notesForNewDocument("Thank you")).toBe("Thank you");
});
