/*
 * Runs one merge in which fields, record entries and list names were changed on both sides.
 */
import { expect, test } from "vitest";
import { mergeEdits } from "./merged-edits.ts";

test("values that are read again change only what nobody touched", () => {
  const baseline = { name: "Sugar", mrp: "50", tags: ["a"], prices: { retail: "45", bulk: "42", old: "1" } };
  const typed = {
    ...baseline,
    name: "Sugar 1 kg",
    tags: ["a", "mine"],
    prices: { ...baseline.prices, bulk: "43" },
  };
  // `prices.old` is gone here and nobody edited it, so it must not come back.
  const fresh = {
    name: "Sugar loose",
    mrp: "52",
    tags: ["a", "theirs"],
    prices: { retail: "46", bulk: "41" },
  };
  expect(mergeEdits<object>(typed, baseline, fresh)).toEqual({
    name: "Sugar 1 kg",
    mrp: "52",
    tags: ["a", "theirs", "mine"],
    prices: { retail: "46", bulk: "43" },
  });
});
