/*
 * Pins the colours and initials worked out from names, including empty names, emoji, quotes and
 * scripts other than Latin.
 */
import { expect, test } from "vitest";
import { AVATAR_COLOURS, avatarColor, customerListAvatarColor, initialsOf, nameInitials } from "./avatar.ts";

test("a name gives the same colour as on every other counter", () => {
  // 5381 × 33 ^ 65 = 177636, and 177636 mod 15 = 6; 65 mod 15 = 5
  expect(avatarColor("A")).toBe(AVATAR_COLOURS[6]);
  expect(customerListAvatarColor("A")).toBe(AVATAR_COLOURS[5]);
  // An empty name leaves the hash at its start, so 5381 mod 15 gives colour 11 and 0 gives colour
  // 0. The long name overflows 32 bits, where a negative hash must still give a valid index.
  for (const name of ["", "Shri Lakshmi Venkateswara Provision Stores", "लक्ष्मी 🛒"]) {
    expect(AVATAR_COLOURS).toContain(avatarColor(name));
    expect(AVATAR_COLOURS).toContain(customerListAvatarColor(name));
  }
});

test.each([
  ["Asha Kumari Devi", "AK"],
  ["  ravi ", "RA"],
  ["Q", "Q"],
  ['अनिता "Anu" D\'Souza', "अA"],
  ["🛒 Rao & Sons", "RS"],
  ["", ""],
])("the initials of %j are %j", (name, initials) => expect(nameInitials(name)).toBe(initials));

test("a badge for one letter a word", () => {
  expect(["  Asha  Kumari Rao ", "ravi", ""].map(initialsOf)).toEqual(["AK", "R", ""]);
});
