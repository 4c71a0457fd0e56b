/*
 * Tests matching typed codes to an item or its pack.
 */
import { expect, test } from "vitest";
import { matchCode } from "./item-codes.ts";

const box = { id: "box", barcode: "12345678905" };
const salt = { barcode: "0089012345678", itemCode: "ITM-0008", aliasCode: "12", itemUnits: [box] };

// "00000012" keeps its zeros, as fewer than 6 digits would remain, and so misses "12".
test.each([
  ["8901234567", null],
  ["89012345678", { packId: null }],
  ["012345678905", { packId: "box" }],
  ["12", { packId: null }],
  ["00000012", null],
  ["itm-0008", null],
  ["", null],
])("%s is a code of the item: %o", (typed, found) => {
  expect(matchCode(salt, typed)).toEqual(found);
});
