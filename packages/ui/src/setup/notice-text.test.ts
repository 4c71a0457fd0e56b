/*
 * Checks the sentences for missing numbers: ranges, singular and plural, and the wording for an
 * uncertain loss.
 */
import { expect, test } from "vitest";
import { noticeTexts } from "./notice-text.ts";

const missing = (isCertain: boolean, ...numbers: string[]) =>
  noticeTexts({
    kind: "missing numbers",
    isCertain,
    papers: numbers.map((number) => ({ number, kind: "invoice" })),
  });

test("missing numbers are named from one to the other", () => {
  // The first case arrives unsorted. In the third, 99 and 100 join because they are compared as
  // numbers, while the EST number has another head and stays apart.
  expect([
    missing(true, "I-A-26-000014", "I-A-26-000012", "I-A-26-000013"),
    missing(true, "I-A-26-000009"),
    missing(false, "I-A-26-000099", "I-A-26-000100", "EST-A-26-000002"),
  ]).toEqual([
    ["I-A-26-000012 to 14 were given here and are in nobody's books. Enter them again from their receipts."],
    ["I-A-26-000009 was given here and is in nobody's books. Enter it again from its receipt."],
    [
      "EST-A-26-000002, I-A-26-000099 to 100 may be missing. Compare them with the shop's bills when it is back.",
    ],
  ]);
});
