/*
 * Checks how a counter's numbers run on when the rules, the series or the server's knowledge
 * change under it. The tests work on a small shop in a temporary mirror, pull changed settings or
 * rows into it as a sync would, and compare the printed numbers. State builds up within a test, so
 * the order of its calls decides the numbers expected.
 */
import { expect, test } from "vitest";
import { temporaryMirror } from "#main/mirror/temporary-mirror.fixture.ts";
import { NUMBERING_SETTINGS_DEFAULTS, type NumberingSettings } from "#shared/rules/numbering.ts";
import { pulledBranch, pulledSetting } from "#shared/sync/pulled-rows.fixture.ts";
import {
  currentSeries,
  giveBackSeq,
  issueNextNumber,
  type OfflineDocument,
  resolveOfflineSeries,
  serverKnowsNumbers,
  takeNextSeq,
} from "./numbering.ts";
import { BRANCH, openSmallShop, pull } from "./small-shop.fixture.ts";

const JULY_26 = new Date("2026-07-14T09:00:00Z");
/**
 * Lies in the financial year that began in 2026 but in calendar year 2027, which tells the two
 * reset rules apart.
 */
const FEBRUARY_27 = new Date("2027-02-01T09:00:00Z");
const MAY_27 = new Date("2027-05-01T09:00:00Z");

function openCounter() {
  const db = openSmallShop(temporaryMirror());
  return {
    db,
    // Starts from the defaults at each call, so changes do not add up: an empty object restores
    // the first rules, and a hidden year has to be asked for again.
    number: (changes: Partial<NumberingSettings>) =>
      pull(db, "settings", pulledSetting("n", "numbering", { ...NUMBERING_SETTINGS_DEFAULTS, ...changes })),
    issue: (at = JULY_26, document: OfflineDocument = "invoice") =>
      issueNextNumber(db, "A", document, at).number,
  };
}

test("each kind of document counts by itself, and a draft is as wide as an invoice", () => {
  const { issue, number } = openCounter();
  const { formats } = NUMBERING_SETTINGS_DEFAULTS;
  // Only the invoice's padding is set, yet the draft below follows it to four digits while the
  // estimate keeps six.
  number({ formats: { ...formats, invoice: { ...formats.invoice, sequencePadding: 4 } } });
  expect([issue(), issue(), issue(JULY_26, "estimate"), issue(JULY_26, "draft")]).toEqual([
    "I-A-26-0001",
    "I-A-26-0002",
    "EST-A-26-000001",
    "D-A-26-0001",
  ]);
});

test("the year is that of the shop's date, half past midnight in India", () => {
  const { issue } = openCounter();
  // 19:00 UTC on 31 March is 00:30 on 1 April in India, where the next financial year has begun.
  expect(issue(new Date("2027-03-31T19:00:00Z"))).toBe("I-A-27-000001");
});

test("no change of the reset rule prints a number twice", () => {
  const { issue, number } = openCounter();
  const printed = [issue(), issue()];
  // The calendar year is another period with no count of its own yet, but it prints 26 as well.
  // Since 2 was the last number printed there, this one goes on at 3.
  number({ reset: "calendarYear" });
  printed.push(issue());
  number({});
  printed.push(issue());
  number({ reset: "calendarYear" });
  printed.push(issue(), issue(FEBRUARY_27));
  number({ showYear: false });
  printed.push(issue(), issue(MAY_27));
  // Both hidden years have printed 1 and stand at 2, so the endless series starts at 2.
  number({ showYear: false, reset: "never" });
  printed.push(issue(MAY_27));
  // The endless series has printed 2, and its numbers look like those of a hidden year, so May
  // 2028 begins at 3 instead of 1.
  number({ showYear: false });
  printed.push(issue(new Date("2028-05-01T09:00:00Z")));
  expect(printed).toEqual([
    "I-A-26-000001",
    "I-A-26-000002",
    "I-A-26-000003",
    // Back to the first rule, and forth once more.
    "I-A-26-000004",
    "I-A-26-000005",
    "I-A-27-000001",
    // Without the year a new financial year begins at one again, and the endless series goes on after all of them.
    "I-A-000001",
    "I-A-000001",
    "I-A-000002",
    "I-A-000003",
  ]);
});

test("a bill takes the series that was asked for, the branch's default, or the standard one", () => {
  const { db, number } = openCounter();
  // Shows that only the standard series obeys this setting: a named series is printed with its
  // separators regardless.
  number({ separator: "none" });
  const series = (id: string, prefix: string, more = {}) => ({
    id,
    branchId: BRANCH,
    prefix,
    name: prefix,
    isDefault: false,
    retired: false,
    updatedAt: "2026-07-14",
    ...more,
  });
  pull(
    db,
    "invoiceSeries",
    series("sales", "S", { isDefault: true }),
    series("web", "W"),
    series("old", "O", { retired: true }),
    series("other", "X", { branchId: "elsewhere" }),
  );
  const issued = (requested?: string | null) =>
    issueNextNumber(db, "A", "invoice", JULY_26, resolveOfflineSeries(db, requested)).number;
  // Undefined takes the branch's default S, while null takes the standard series. Each counts by
  // itself, so the last call gives S its second number.
  expect([issued(), issued("web"), issued(null), issued()]).toEqual([
    "S-A-26-000001",
    "W-A-26-000001",
    "IA26000001",
    "S-A-26-000002",
  ]);
  const refusal = "That invoice series is not available at this counter. Choose another.";
  // Retired, of another branch, and unknown: all three are refused before a number is taken, so no
  // count moves.
  for (const gone of ["old", "other", "nowhere"]) expect(() => issued(gone)).toThrow(refusal);
  // With series turned off the request is not even looked up: the retired one gets the standard
  // series, which goes on from 1 to 2.
  pull(db, "settings", pulledSetting("billing", "billing", { invoiceSeriesEnabled: false }));
  expect(issued("old")).toBe("IA26000002");
});

test("two series with one prefix count on together, and none begins anew when one of them gets another", () => {
  const { db, number } = openCounter();
  // Has the prefix of the standard series, so both would print the same numbers if they counted
  // apart.
  const twin = { id: "twin", branchId: BRANCH, prefix: "I", name: "Retail", updatedAt: "2026-07-14" };
  pull(db, "invoiceSeries", { ...twin, isDefault: false, retired: false });
  const issued = (requested: string | null) =>
    issueNextNumber(db, "A", "invoice", JULY_26, resolveOfflineSeries(db, requested)).number;
  expect([issued(null), issued("twin"), issued(null)]).toEqual([
    "I-A-26-000001",
    "I-A-26-000002",
    "I-A-26-000003",
  ]);
  const series = currentSeries(db, "A", "invoice", JULY_26, { id: "twin", prefix: "I" });
  // The server would begin this one with a number that the other has.
  expect(serverKnowsNumbers(db, series)).toBe(false);
  // The inner call runs first and takes 4 under both keys; giving it back must lower both counts
  // again.
  giveBackSeq(db, series, takeNextSeq(db, series));
  const { seriesCode, docKey: docType, periodKey } = series;
  // The server's count is for the twin alone. Its next number 9 means that 8 may be held, so the
  // standard series has to go on at 9 too.
  pull(db, "series", { id: "s", updatedAt: "", seriesCode, docType, periodKey, nextSeq: 9 });
  expect(issued(null)).toBe("I-A-26-000009");
  const { formats } = NUMBERING_SETTINGS_DEFAULTS;
  // Now the twin prints alone. The 9 was counted under its key as well, so it goes on at 10.
  number({ formats: { ...formats, invoice: { ...formats.invoice, prefix: "N" } } });
  expect(issued("twin")).toBe("I-A-26-000010");
});

test("the branch's code stands in its numbers", () => {
  const { db, issue } = openCounter();
  pull(db, "branches", pulledBranch({ id: BRANCH, invoiceCode: "KO" }));
  expect(issue()).toBe("I-KO-A-26-000001");
});

test("the server may number only when it knows of every number that was printed here", () => {
  const { db, issue, number } = openCounter();
  // A function, because the period key changes with the reset rule and must be worked out anew.
  const series = () => currentSeries(db, "A", "invoice", JULY_26);
  const told = (nextSeq: number) =>
    pull(db, "series", { ...series(), docType: "invoice", id: "s", updatedAt: "", nextSeq });
  // Nothing is held yet, and 0 lies below the first number, so the server may begin.
  const known = [serverKnowsNumbers(db, series())];
  issue();
  known.push(serverKnowsNumbers(db, series()));
  // Another reset rule prints the same numbers.
  number({ reset: "calendarYear" });
  known.push(serverKnowsNumbers(db, series()));
  number({});
  // The server will give 2 next and the last number printed is 1, so it would number behind all of
  // them.
  told(2);
  known.push(serverKnowsNumbers(db, series()));
  expect(known).toEqual([true, false, false, true]);

  // The second goes with a request to the server: refused, it comes back, unless another was taken since.
  const seq = takeNextSeq(db, series());
  // Taking a number does not mark it as printed; issueNextNumber does that. The last held number
  // therefore stays 1.
  expect(serverKnowsNumbers(db, series())).toBe(true);
  giveBackSeq(db, series(), seq);
  expect(issue()).toBe("I-A-26-000002");
  // Has no effect: 1 can come back only while the count stands at 2, and it stands at 3.
  giveBackSeq(db, series(), 1);
  expect(issue()).toBe("I-A-26-000003");
});
