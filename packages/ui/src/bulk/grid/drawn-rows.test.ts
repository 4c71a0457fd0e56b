/*
 * Checks which row places are drawn for a given length, scroll position and row with the keys.
 */
import { expect, test } from "vitest";
import { drawnRows } from "./drawn-rows.ts";

// For 2000 rows seen from 100, drawing starts at 90, so the kept row 4 comes before it.
test.each([
  ["a short grid whole", drawnRows(3, 0, 1), [0, 1, 2]],
  ["an empty grid", drawnRows(0, 0, -1), []],
  ["a grid that a filter made short", drawnRows(2, 1900, -1), [0, 1]],
  ["a row with the keys above the view", drawnRows(2000, 100, 4).slice(0, 3), [4, 90, 91]],
  ["a row with the keys below it", drawnRows(2000, 0, 1999).slice(-2), [49, 1999]],
  ["where the keys lead from there", drawnRows(2000, 0, 900, 1).slice(-4), [49, 899, 900, 901]],
  ["a row at the edge of the view once", drawnRows(2000, 0, 49, 1).slice(-3), [48, 49, 50]],
])("%s is drawn", (_, drawn, expected) => {
  expect(drawn).toEqual(expected);
});
