/*
 * Checks how stored filters are laid over a list's defaults, and which state the save toggle takes
 * from them.
 */
import { expect, test } from "vitest";
import { filterSaveState, overlaySavedFilter } from "./saved-filters.ts";

/**
 * One field for each kind of value that is compared: text, null, list, record and boolean.
 */
const RESTING = {
  status: "all",
  since: null as string | null,
  brandIds: [] as string[],
  custom: {},
  inStock: false,
};

test("stored filters keep what still has its form, and take the rest from the list", () => {
  // `status` is a number instead of a text, `brandIds` a text instead of a list, and `gone` is not
  // among the defaults, so these three are dropped.
  const stored = { status: 3, since: "2026-04-01", brandIds: "b1", custom: { size: "L" }, gone: true };
  expect(overlaySavedFilter(stored, RESTING)).toEqual({
    ...RESTING,
    since: "2026-04-01",
    custom: { size: "L" },
  });
  // Whatever isn't a record gives null rather than the defaults, which keeps "nothing saved" apart
  // from "saved".
  expect([null, ["all"], "all", undefined].map((text) => overlaySavedFilter(text, RESTING))).toEqual([
    null,
    null,
    null,
    null,
  ]);
});

test("the save toggle compares with the user's own filters, or else with the list's", () => {
  const stateOf = (value: typeof RESTING | null, current: typeof RESTING) =>
    filterSaveState({ value, resting: RESTING, save: () => {} }, current).state;
  const sized = { ...RESTING, custom: { size: "L", colour: "red" } };
  expect(stateOf(null, RESTING)).toBe("none");
  expect(stateOf(null, sized)).toBe("dirty");
  // Once users have filters of their own, even the list's defaults count as a change.
  expect(stateOf(sized, RESTING)).toBe("dirty");
  expect(stateOf(sized, { ...sized, custom: { colour: "red", size: "L" } })).toBe("saved");
});
