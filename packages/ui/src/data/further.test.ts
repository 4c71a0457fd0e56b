/*
 * Pins the wording of `furtherGoods`: a bare figure for one and the same thing, and at most three
 * names otherwise.
 */
import { expect, test } from "vitest";
import { furtherGoods } from "./further.ts";

const line = (id: string, quantity: string, name?: string) => ({ id, quantity, name });
const many = (tea: string) => [
  line("rice", "2", "Rice"),
  line("salt", "1", "Salt"),
  line("soap", "4", "Soap"),
  line("tea", tea, "Tea"),
];

// In the last case tea went from 1 to 24, so it leads; soap falls past the third name and joins
// the new line as "2 other items".
test.each([
  [[line("a", "1.000", "coffee")], [line("a", "2")], "Saved: 1 coffee. Take back 2 more?"],
  [[line("a", "1", "coffee")], [line("b", "2")], "Saved: 1 coffee. Take back 1 other item more?"],
  [
    many("1"),
    [...many("24").map(({ id, quantity }) => line(id, quantity)), line("new", "1")],
    "Saved: 1 Tea, 2 Rice, 1 Salt, 1 other item. Take back 24 Tea, 2 Rice, 1 Salt, 2 other items more?",
  ],
])("what is saved and what would come on top is said in figures", (saved, again, told) => {
  expect(furtherGoods("takeBack", saved, again)).toBe(told);
});
