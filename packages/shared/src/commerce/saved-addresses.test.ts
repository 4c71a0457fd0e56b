/*
 * Tests saved addresses from both ends: which lists of parts the create schema refuses, and what
 * the helpers make of an accepted address. The table compares exact refusals, while the last test
 * sends one address through cleaning, both text forms and copying into a form.
 */
import { expect, test } from "vitest";
import { refusals } from "./refusals.fixture.ts";
import {
  applySavedAddressParts,
  CreateSavedAddressSchema,
  cleanSavedAddressParts,
  savedAddressListText,
  savedAddressText,
} from "./saved-addresses.ts";

/**
 * Turns pairs into part objects and keeps their order, which the duplicate paths and the joined
 * texts depend on.
 */
const parts = (...pairs: [key: string, value: string][]) => pairs.map(([key, value]) => ({ key, value }));

// "Gate  Pass" and "gate pass" both reduce to "gate pass", so the second, at index 1, is the one
// reported.
test.each([
  [
    "two spellings of one part",
    parts(["Gate  Pass", "7"], ["gate pass", "8"]),
    ["parts.1.key: duplicate part"],
  ],
  [
    "a spelling of a built-in part",
    parts(["city", "Salem"], ["City", "Erode"]),
    ["parts.1.key: duplicate part"],
  ],
  ["an empty phone", parts(["phone", ""]), []],
  [
    "a short phone",
    parts(["phone", "987654321"]),
    ["parts.0.value: must be a 10-digit Indian mobile number"],
  ],
  ["21 parts", Array.from({ length: 21 }, (_, index) => ({ key: `part ${index}`, value: "" })), ["parts"]],
])("%s", (_name, addressParts, expected) => {
  expect(refusals(CreateSavedAddressSchema, { name: "Godown", parts: addressParts })).toEqual(expected);
});

test("an address is cleaned, copied into a form and written in one line", () => {
  const address = {
    parts: cleanSavedAddressParts(
      parts(
        ["city", " Salem "],
        ["line1", "4 Main St"],
        ["gstin", "33abcde1234f1z5"],
        ["state", "  "],
        ["phone", "9876543210"],
      ),
    ),
  };
  // The blank state went in cleaning, and the order is that of the parts, city first.
  expect(savedAddressText(address)).toBe("Salem, 4 Main St");
  expect(savedAddressListText(address)).toBe("Salem, 4 Main St, 33ABCDE1234F1Z5");
  // `line1` stays empty although the address has one, because it is not among the requested
  // fields; `pincode` keeps its value because the address has none.
  expect(
    applySavedAddressParts(address, ["city", "pincode"], { city: "Erode", pincode: "636001", line1: "" }),
  ).toEqual({ city: "Salem", pincode: "636001", line1: "" });
});
