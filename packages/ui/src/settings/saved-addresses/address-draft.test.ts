/*
 * Checks the way from a stored address to an editable draft and back to what is sent, along with
 * the faults found on that way. The tests start from a filled address or from null and alter
 * single fields of the draft.
 */
import { expect, test } from "vitest";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import { addressDraftFrom, addressFaults, addressOf, withOwnPart } from "./address-draft.ts";

/**
 * The shop's own part comes first here and phone before line1, so the expected order below cannot
 * come about by merely keeping the stored one.
 */
const depot: SavedAddressResponse = {
  id: "a1",
  name: "North depot",
  phone: "9840012345",
  parts: [
    { key: "Transporter ID", value: "TR-9" },
    { key: "phone", value: "9840012345" },
    { key: "line1", value: "4 Canal Road" },
  ],
  createdAt: "",
  updatedAt: "",
};

test("an address comes back with its known parts first and the shop's own after them", () => {
  const { parts, ownParts } = addressDraftFrom(depot);
  // Spaces to trim, a GSTIN in small letters and a blank own row: the first two must come back
  // tidied, and the row must vanish without counting as a fault.
  const typed = {
    name: " North depot ",
    parts: { ...parts, gstin: " 33aabcu9603r1zm " },
    ownParts: withOwnPart(ownParts),
  };
  expect(addressFaults(typed)).toEqual({});
  expect(addressOf(typed)).toEqual({
    name: "North depot",
    parts: [
      { key: "line1", value: "4 Canal Road" },
      { key: "phone", value: "9840012345" },
      { key: "gstin", value: "33AABCU9603R1ZM" },
      { key: "Transporter ID", value: "TR-9" },
    ],
  });
});

test("a name alone is no address, a value without a name is dropped, and a phone is a mobile number", () => {
  const empty = addressDraftFrom(null);
  const nameless = { id: 0, key: " ", value: "TR-9" };
  expect(addressFaults({ ...empty, name: "Depot", ownParts: [nameless] })).toEqual({
    parts: "Fill in at least one field besides the name.",
  });
  // The name is still empty, so two faults are expected at once.
  const shortPhone = { ...empty, parts: { ...empty.parts, phone: "98400" } };
  expect(addressFaults(shortPhone)).toEqual({ name: expect.any(String), phone: expect.any(String) });
});

test("a field of the shop's own is named like no other part that is filled", () => {
  const start = addressDraftFrom(depot);
  const own = (key: string) => ({ id: 7, key, value: "x" });
  const fault = (...keys: string[]) => addressFaults({ ...start, ownParts: keys.map(own) }).parts;
  // "Phone" clashes with the filled phone. "City" is free, because the depot's own city is blank
  // and drops out. Of "Gate" and " gate " the second is reported, hence the small g.
  expect([fault("Phone"), fault("City"), fault("Gate", " gate ")]).toEqual([
    expect.stringContaining("Phone"),
    undefined,
    expect.stringContaining("gate"),
  ]);
});
