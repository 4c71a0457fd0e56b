import { beforeEach, expect, test } from "vitest";
import { fittingScale, readUiScale, useUiScaleStore } from "./ui-scale.ts";

const { getState } = useUiScaleStore;
beforeEach(() => getState().reset());

test.each([
  [null, 1],
  ["", 1],
  ["large", 1],
  ["0.9", 0.9],
  ["3", 1.5],
  ["0.1", 0.75],
])("stored %j opens at %s", (stored, scale) => {
  expect(readUiScale(stored)).toBe(scale);
});

test.each([
  ["a large interface on a small screen", 1.5, 1366, 1.5],
  ["the system's own 200 per cent", 1, 688, 0.8],
  ["a sliver of a window", 1, 200, 0.75],
])("%s fits", (_, scale, width, shown) => {
  expect(fittingScale(scale, width)).toBe(shown);
});

test.each([
  [1.23, 1.25],
  [1.1, 1.1],
  [9, 1.5],
  [Number.NaN, 1],
])("set to %s it is %s", (wanted, scale) => {
  getState().setScale(wanted);
  expect(getState().scale).toBe(scale);
});

test("steps go from preset to preset and stay within the bounds", () => {
  const stepped = (from: number, direction: 1 | -1) => {
    getState().setScale(from);
    getState().step(direction);
    return getState().scale;
  };
  expect([stepped(1.05, 1), stepped(1.5, 1), stepped(0.8, -1), stepped(0.75, -1)]).toEqual([
    1.1, 1.5, 0.75, 0.75,
  ]);
  getState().stepFine(-1);
  expect(getState().scale).toBe(0.75);
});
