/*
 * Covers the checks on number formats and first numbers, and which typed starts are sent. The
 * cases build on the default settings and change one document's format, so a change of those
 * defaults can move the expected lengths and texts.
 */
import { expect, test } from "vitest";
import { widestNumbersOverLimit } from "#shared/rules/number-limits.ts";
import {
  type DocumentNumberFormat,
  NUMBERING_SETTINGS_DEFAULTS,
  type NumberedDocument,
  type NumberingSettings,
  type SeriesState,
} from "#shared/rules/numbering.ts";
import { pendingStarts, statesByDocument } from "./changes.ts";
import { checkNumberFormat, checkSeriesStart } from "./checks.ts";

/**
 * Changes the format of a single document and leaves the others at their defaults; the separator
 * applies to all of them.
 */
const withFormat = (
  doc: NumberedDocument,
  changes: Partial<DocumentNumberFormat>,
  separator: NumberingSettings["separator"] = "-",
): NumberingSettings => ({
  ...NUMBERING_SETTINGS_DEFAULTS,
  separator,
  formats: {
    ...NUMBERING_SETTINGS_DEFAULTS.formats,
    [doc]: { ...NUMBERING_SETTINGS_DEFAULTS.formats[doc], ...changes },
  },
});

// A null means that the format is accepted. The two invoice cases over the limit show both ways
// out: at 17 characters a prefix one letter shorter is enough, while at 24 even dropping "INV-"
// leaves 20, so the suffix has to shrink.
test.each([
  ["invoice", { prefix: "" }, "-", null],
  ["estimate", { prefix: "" }, "-", "Only invoices may have no prefix"],
  ["invoice", { prefix: "बि" }, "-", "A prefix may use A–Z and 0–9."],
  ["estimate", { suffix: "A-" }, "-", /^A suffix may use/],
  ["estimate", { suffix: "1A" }, "none", /^With no separator/],
  ["estimate", { prefix: "EST", suffix: "ABCDE", sequencePadding: 8 }, "-", null],
  [
    "invoice",
    { prefix: "INV", suffix: "ABCDE", sequencePadding: 8 },
    "-",
    /24 characters.* Or shorten the suffix\.$/,
  ],
  ["invoice", { prefix: "INV", sequencePadding: 7 }, "-", /17 characters.* A prefix of IN fits\.$/],
  // A challan is made online only: no till's letter is in it.
  ["transfer", { prefix: "DCH", sequencePadding: 8 }, "-", null],
] as const)("%s with %o and %j between its parts", (doc, changes, separator, problem) => {
  // Without branches and their limits, only the rules of the format itself are tested.
  const found = checkNumberFormat(withFormat(doc, changes, separator), doc, [], []);
  if (problem === null) expect(found).toBeNull();
  else expect(found).toMatch(problem);
});

test("a branch's code can make numbers too long that fit elsewhere", () => {
  // IN-KBA-A-26-999999 has 18 characters, four of them from the branch's code and its separator.
  // The format passes the general length check first, which is why the message names the branch.
  const settings = withFormat("invoice", { prefix: "IN", sequencePadding: 6 });
  const branches = [{ invoiceCode: "KBA", numberMode: "counter_offline", counterCodeLength: 1 }] as const;
  const problem = checkNumberFormat(
    settings,
    "invoice",
    branches,
    widestNumbersOverLimit(settings, branches),
  );
  expect(problem).toBe(
    "At the branch coded KBA this prints IN-KBA-A-26-999999 - 18 characters. GST allows at most 16.",
  );
});

test.each([
  ["", null],
  ["0", "Enter a whole number, 1 or more."],
  ["41", "Numbers below 42 were already printed this year. Start at 42 or later."],
  ["999999", null],
  ["1000000", "That needs more digits than this format has. The most it can print is 999999."],
])("a series that begins at %j", (typed, problem) => {
  // The floor is 42, so 41 is refused. With a padding of 0 the expected maximum is 999999: that
  // number passes and 1000000 does not.
  expect(checkSeriesStart(withFormat("invoice", { sequencePadding: 0 }), "invoice", typed, 42)).toBe(problem);
});

test("only a start that moves a series which has issued nothing is sent", () => {
  const state = (docType: SeriesState["docType"], issued = false): SeriesState => ({
    docType,
    issued,
    nextSeq: 5,
    nextNumber: "",
    minStart: 1,
    maxStart: 999,
  });
  const states = statesByDocument([state("invoice"), state("estimate"), state("return", true)]);
  // One case for each reason to drop a start: the invoice stays at 5, the return has issued
  // already, and the expense has no state. Only the estimate moves, from 5 to 7.
  const typed = { invoice: "5", estimate: "7", return: "9", expense: "9" };
  expect(pendingStarts(states, typed)).toEqual([{ docType: "estimate", startAt: 7 }]);
});
