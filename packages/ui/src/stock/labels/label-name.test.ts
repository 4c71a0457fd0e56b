/*
 * Checks where labelName cuts a name: the pack size or model must be in the end, together with the
 * space before it, so that both parts joined give the whole text.
 */
import { expect, test } from "vitest";
import { labelName } from "./label-name.ts";

test.each([
  ["Chana dal", " 500 g"],
  ["Bath Soap", " 100 g"],
  ["Bath Soap", " 4 x 100 g"],
  ["Detergent", " 1 kg + 200 g free"],
  ["Floor cleaner", " 2 L 3 pcs"],
  ["24 Carat gold leaf 3 in one", " 50 g"],
  ["Cotton", " kurti"],
])("of “%s%s” the end stays", (start, end) => {
  expect(labelName(start + end)).toEqual([start, end]);
});

test("goods of one name are told apart by their model", () => {
  expect(labelName("Cotton kurti", "XL · Blue")).toEqual(["Cotton kurti", " XL · Blue"]);
  expect(labelName("Cotton kurti XL", "XL")).toEqual(["Cotton kurti", " XL"]);
});
