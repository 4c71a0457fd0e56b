import { expect, test } from "vitest";
import { exactFirst } from "./use-goods-search.ts";

const shelf = ["Toor dal 1 kg", "Toor dal 1 kg Annavelu", "Toor dal"].map((name, at) => ({
  name,
  itemCode: `ITM-${at}`,
  aliasCode: null,
  barcode: null,
  itemUnits: [],
}));

test.each([
  ["toor dal 1 kg a", "Toor dal 1 kg Annavelu"],
  ["toor dal", "Toor dal"],
  ["ITM-1", "Toor dal 1 kg Annavelu"],
  ["toor", "Toor dal 1 kg"],
])("whoever types %o and presses Enter means %o", (typed, meant) => {
  expect(exactFirst(shelf, typed)[0]?.name).toBe(meant);
});
