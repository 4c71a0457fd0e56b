import { expect, test } from "vitest";
import { drawnRows } from "./drawn-rows.ts";

test.each([
  ["a short grid whole", [3, 0, 1], [0, 1, 2]],
  ["an empty grid", [0, 0, -1], []],
  ["a row with the keys above the view", [2000, 100, 4], [4, 90, 149]],
  ["a row with the keys below it", [2000, 0, 1999], [0, 49, 1999]],
  ["a view that lost its rows to a filter", [5, 1900, -1], []],
])("%s", (_, [count = 0, first = 0, kept = 0], expected) => {
  const drawn = drawnRows(count, first, kept);
  expect(
    drawn.length > 3
      ? drawn.filter((place, index) => drawn[index - 1] !== place - 1 || drawn[index + 1] !== place + 1)
      : drawn,
  ).toEqual(expected);
});
