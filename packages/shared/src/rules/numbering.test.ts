/*
 * Covers document numbers from the layout of one number to the limit on its length: period keys,
 * the check of the settings, stored settings laid over the defaults, and the samples. Most cases
 * start from the default settings and change one thing, so an expected text shows the effect of
 * that change. The widest numbers matter most, since the length limit is judged by them and not by
 * the numbers issued so far.
 */
import { expect, test } from "vitest";
import { fittingPrefix, widestNumbersOverLimit } from "./number-limits.ts";
import {
  numberFormatFor,
  numberShowsYear,
  previewDocumentNumber,
  widestInvoiceNumber,
} from "./number-preview.ts";
import {
  type DocumentNumberParts,
  formatDocumentNumber,
  hiddenYearFinancialYear,
  maxSequenceOf,
  NUMBERING_SETTINGS_DEFAULTS,
  type NumberingReset,
  type NumberingSettings,
  NumberingSettingsSchema,
  numberingSettingsFrom,
  printedPeriodYear,
  STARTABLE_DOCUMENTS,
  seriesPeriodKey,
  widestDocumentNumber,
} from "./numbering.ts";

const defaults = NUMBERING_SETTINGS_DEFAULTS;

// With separator "none" the parts run together only for a one-letter counter without a branch
// code. A longer counter code, a branch code or `forceSeparator` brings the dashes back. Padding
// is a minimum, so 12345678 isn't cut to four digits, and an empty prefix leaves no dash in front.
test.each<[Partial<DocumentNumberParts>, string]>([
  [{}, "I-26-000001"],
  [{ counterCode: "A" }, "I-A-26-000001"],
  [{ counterCode: "A", separator: "none" }, "IA26000001"],
  [{ counterCode: "AB", separator: "none" }, "I-AB-26-000001"],
  [{ branchCode: "BLR", separator: "none" }, "I-BLR-26-000001"],
  [{ counterCode: "A", separator: "none", forceSeparator: true }, "I-A-26-000001"],
  [
    { prefix: "EST", periodKey: "N:EST", counterCode: "A", seq: 42, sequencePadding: 0, separator: "/" },
    "EST/A/42",
  ],
  [{ periodKey: "H2627", counterCode: "A", seq: 7, sequencePadding: 4, suffix: "X" }, "I-A-0007-X"],
  [{ seq: 12_345_678, sequencePadding: 4 }, "I-26-12345678"],
  [{ prefix: "", periodKey: "CY2026" }, "26-000001"],
])("%j prints %s", (parts, number) => {
  // `parts` is spread last so that each case overrides just what it names.
  expect(
    formatDocumentNumber({
      prefix: "I",
      counterCode: "",
      periodKey: "2627",
      seq: 1,
      sequencePadding: 6,
      separator: "-",
      ...parts,
    }),
  ).toBe(number);
});

test.each<[NumberingReset, boolean, string, string]>([
  ["never", true, "N:EST", ""],
  ["calendarYear", true, "CY2027", "27"],
  ["financialYear", true, "2627", "26"],
  ["financialYear", false, "H2627", ""],
])("a series that restarts %s (year shown: %s) counts by %s and prints %j", (reset, showYear, key, year) => {
  // 18:30 UTC on 31 December is midnight of 1 January 2027 at +05:30. The calendar year has
  // therefore moved on to 2027, while the financial year is still 2627 and prints 26.
  const periodKey = seriesPeriodKey(reset, "2026-12-31T18:30:00Z", "EST", showYear);
  expect([periodKey, printedPeriodYear(periodKey)]).toEqual([key, year]);
  // Only a key with H carries a financial year that the number itself doesn't print.
  expect(hiddenYearFinancialYear(periodKey)).toBe(key === "H2627" ? "2627" : null);
});

/**
 * `change` replaces single properties of one document's format, and `more` replaces settings at
 * the top level, such as `separator`.
 */
const withFormat = (doc: keyof NumberingSettings["formats"], change: object, more: object = {}) => ({
  ...defaults,
  ...more,
  formats: { ...defaults.formats, [doc]: { ...defaults.formats[doc], ...change } },
});

// The return cases sit on both sides of the limit: "RET-AA-26-999999" has exactly 16 characters
// and passes, while padding 8 makes it 18. Each problem is a path and a message, and an empty list
// means that the settings are accepted.
test.each<[string, object, [string, string][]]>([
  ["return padding 6", withFormat("return", { sequencePadding: 6 }), []],
  [
    "return padding 8",
    withFormat("return", { sequencePadding: 8 }),
    [["formats.return.prefix", '"RET-AA-26-99999999" is 18 characters; GST allows at most 16.']],
  ],
  [
    "a digit after a number without separator",
    withFormat("estimate", { suffix: "1A" }, { separator: "none" }),
    [
      [
        "formats.estimate.suffix",
        "With no separator, a suffix must start with a letter — otherwise it runs into the number",
      ],
    ],
  ],
  ["the same with a separator", withFormat("estimate", { suffix: "1A" }), []],
  [
    "January restart without year",
    { ...defaults, showYear: false, reset: "calendarYear" },
    [
      [
        "showYear",
        "The year can be left out only when numbering restarts each financial year — a January restart would repeat numbers inside one financial year.",
      ],
    ],
  ],
  ["no restart without year", { ...defaults, showYear: false, reset: "never" }, []],
  [
    "estimate without prefix",
    withFormat("estimate", { prefix: "" }),
    [["formats.estimate.prefix", "Only invoices may have an empty prefix"]],
  ],
  ["invoice without prefix", withFormat("invoice", { prefix: "" }), []],
  [
    "padding 3",
    withFormat("draft", { sequencePadding: 3 }),
    [["formats.draft.sequencePadding", "Padding must be 0 (no padding) or between 4 and 8"]],
  ],
])("the settings check %s", (_, settings, problems) => {
  // The whole list is compared, so a second message for the same mistake would fail the case too.
  const issues = NumberingSettingsSchema.safeParse(settings).error?.issues ?? [];
  expect(issues.map((issue) => [issue.path.join("."), issue.message])).toEqual(problems);
});

test("a padding out of range is refused, not laid out", () => {
  expect(NumberingSettingsSchema.safeParse(withFormat("invoice", { sequencePadding: -1 })).success).toBe(
    false,
  );
  expect(NumberingSettingsSchema.safeParse(withFormat("invoice", { sequencePadding: 1e12 })).success).toBe(
    false,
  );
});

test("stored settings are laid over the defaults, type by type, or count for nothing", () => {
  const estimate = { prefix: "Q", sequencePadding: 4 };
  // `estimate` lacks a suffix and gets the default one, while the unknown type `rocket` is
  // dropped.
  expect(numberingSettingsFrom({ separator: "/", formats: { estimate, rocket: {} } })).toEqual({
    ...defaults,
    separator: "/",
    formats: { ...defaults.formats, estimate: { ...estimate, suffix: "" } },
  });
  // The last case has a good separator and one bad padding of 2. The defaults come back whole, so
  // the "/" is lost with it.
  for (const broken of [
    null,
    "x",
    { separator: "/", formats: { estimate: { ...estimate, sequencePadding: 2 } } },
  ]) {
    expect(numberingSettingsFrom(broken)).toEqual(defaults);
  }
});

test("the widest number takes every part at its longest", () => {
  // Without a given length the counter code is taken as two letters.
  expect(widestDocumentNumber(defaults.formats.invoice, "-")).toBe("I-AA-26-999999");
  // The dashes stay in spite of "none", because a two-letter counter code needs them.
  expect(widestDocumentNumber(defaults.formats.invoice, "none")).toBe("I-AA-26-999999");
  // Length 0 removes the counter's part together with its separator.
  expect(widestDocumentNumber(defaults.formats.transfer, "-", { counterCodeLength: 0 })).toBe("DC-26-999999");
  // Numbers without padding have no width of their own and are measured with six digits.
  expect(maxSequenceOf({ sequencePadding: 0 })).toBe(999_999);
  expect(STARTABLE_DOCUMENTS).not.toContain("draft");
});

test("a branch's code can push a number past the limit, and a shorter prefix bring it back", () => {
  const settings = numberingSettingsFrom(withFormat("invoice", { prefix: "ABC" }));
  const at = (invoiceCode: string, more: object = {}) => [
    { invoiceCode, numberMode: "counter_offline" as const, counterCodeLength: 1, ...more },
  ];
  // Without branches the widest is "ABC-AA-26-999999", which is exactly 16 characters and so fits.
  expect(widestNumbersOverLimit(settings, [])).toEqual([]);
  // The branch code adds two characters and the one-letter counter saves one, which makes 17. The
  // return is over the limit too, since its prefix also has three letters.
  expect(widestNumbersOverLimit(settings, at("K"))).toEqual([
    { doc: "invoice", widest: "ABC-K-A-26-999999", branchCode: "K" },
    { doc: "return", widest: "RET-K-A-26-999999", branchCode: "K" },
  ]);
  expect(fittingPrefix(settings, "invoice", at("K"))).toBe("AB");
  // Even one letter is too much here: "A-KKKK-A-26-999999" has 18 characters.
  expect(fittingPrefix(settings, "invoice", at("KKKK"))).toBeNull();
  // Null for the other reason: nothing is over the limit, so no cut is needed.
  expect(fittingPrefix(settings, "invoice", [])).toBeNull();
  // The invoice's own prefix fits; it is the series "WHOLE" that reaches 17 characters, even with
  // no counter part.
  expect(
    widestNumbersOverLimit(defaults, at("K", { numberMode: "off", invoiceSeriesPrefixes: ["WHOLE"] })),
  ).toEqual([{ doc: "invoice", widest: "WHOLE-K-26-999999", branchCode: "K" }]);
});

test("a sample is laid out like the number that will be issued", () => {
  const settings = numberingSettingsFrom(withFormat("draft", { sequencePadding: 4 }, { reset: "never" }));
  // The draft's own padding of 4 gives way to the invoice's 6, and `reset: "never"` leaves the
  // year out.
  expect(previewDocumentNumber(settings, "draft", { seq: 5, counterCode: "A" })).toBe("D-A-000005");
  // `toBe` compares identity: a format other than the draft's is handed back as the same object,
  // not as a copy.
  expect(numberFormatFor(settings, "estimate")).toBe(settings.formats.estimate);
  expect(widestInvoiceNumber(defaults, { invoiceCode: "BLR", numberMode: "off" })).toBe("I-BLR-26-999999");
  // No branch means a one-letter counter here, whereas `widestDocumentNumber` on its own assumes
  // two.
  expect(widestInvoiceNumber(defaults)).toBe("I-A-26-999999");
  expect([
    numberShowsYear({ reset: "never", showYear: true }),
    numberShowsYear({ reset: "calendarYear", showYear: false }),
    numberShowsYear({ reset: "financialYear" }),
  ]).toEqual([false, true, true]);
});
