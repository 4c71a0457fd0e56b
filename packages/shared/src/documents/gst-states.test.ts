/*
 * Checks how free-form state texts and GSTINs are turned into one state, and what follows from it
 * for a sale. The tables feed `stateOf` and `classifySupply` with spellings found in records; the
 * last test covers union territories and the options of a form.
 */
import { expect, test } from "vitest";
import { classifySupply, gstStateName, isUnionTerritory, stateOf, stateOptions } from "./gst-states.ts";

// "28" gives Andhra Pradesh, the same state as code 37, and 25 lands on the merged territory 26.
// "27-Karnataka" holds the code of Maharashtra beside another state's name, so it gives nothing.
test.each([
  ["Karnataka", "Karnataka"],
  [" karnataka ", "Karnataka"],
  ["KA", "Karnataka"],
  ["29", "Karnataka"],
  ["29-Karnataka", "Karnataka"],
  ["Karnataka (29)", "Karnataka"],
  ["Karnataka - 560001", "Karnataka"],
  ["9", "Uttar Pradesh"],
  ["Tamilnadu", "Tamil Nadu"],
  ["Jammu and Kashmir", "Jammu & Kashmir"],
  ["Orissa", "Odisha"],
  ["28", "Andhra Pradesh"],
  ["25-Daman & Diu", "Dadra & Nagar Haveli and Daman & Diu"],
  ["Karnatka", undefined],
  ["27-Karnataka", undefined],
  ["560001", undefined],
])("%j names the state %j", (state, name) => {
  // The GSTIN here is Tamil Nadu's in each row: an unreadable text must give undefined and not
  // fall back to 33.
  expect(stateOf({ state, gstin: "33AAAAA0000A1Z5" })?.name).toBe(name);
});

// A blank state counts as none given, and the GSTIN is trimmed before its first two characters are
// read.
test("a GSTIN names the state of a record that gives none", () => {
  expect(stateOf({ state: " ", gstin: " 33ABCDE" })?.name).toBe("Tamil Nadu");
  expect([gstStateName("99"), gstStateName(null), stateOf({ gstin: "99" })]).toEqual([null, null, null]);
});

// A readable state beats the GSTIN, so a buyer with 27 and "Karnataka" is still "intra". If either
// side is empty, the answer is "intra" too.
test.each([
  [{ state: "Karnataka" }, { state: "KA" }, "intra"],
  [{ gstin: "29AAAAA0000A1Z5" }, { state: "29-Karnataka" }, "intra"],
  [{ state: "Karnataka" }, { gstin: "27AAPFU0939F1ZV", state: null }, "inter"],
  [{ state: "Karnataka" }, { gstin: "27AAPFU0939F1ZV", state: "Karnataka" }, "intra"],
  [{ state: "Karnataka" }, {}, "intra"],
  [{}, { state: "Kerala" }, "intra"],
  // What nobody can read is compared as it is written.
  [{ state: "Karnataka" }, { state: "Karnatka" }, "inter"],
  [{ state: "Free  Zone" }, { state: "free zone " }, "intra"],
])("from %j to %j the supply is %s", (shop, buyer, kind) => {
  expect(classifySupply(shop, buyer)).toBe(kind);
});

test("a union territory is known by its GSTIN before its name", () => {
  expect(isUnionTerritory({ gstin: "33ABCDE", state: "Ladakh" })).toBe(false);
  expect(isUnionTerritory({ gstin: "", state: "ladakh" })).toBe(true);
  expect(stateOptions(" Delhi ").at(-1)).toBe("Delhi");
});
