import { expect, test } from "vitest";
import type { SavedAddressResponse } from "#shared/commerce/saved-addresses.ts";
import { addressDraftFrom, checkAddressDraft, withOwnPart } from "./address-draft.ts";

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
  const draft = withOwnPart(addressDraftFrom(depot));
  const typed = { ...draft, name: " North depot ", parts: { ...draft.parts, gstin: " 33aabcu9603r1zm " } };
  expect(checkAddressDraft(typed)).toMatchObject({
    isReady: true,
    address: {
      name: "North depot",
      parts: [
        { key: "line1", value: "4 Canal Road" },
        { key: "phone", value: "9840012345" },
        { key: "gstin", value: "33AABCU9603R1ZM" },
        { key: "Transporter ID", value: "TR-9" },
      ],
    },
  });
});

test("a name alone is no address, a value without a name is dropped, and a phone is a mobile number", () => {
  const empty = addressDraftFrom(null);
  const nameless = { id: 0, key: " ", value: "TR-9" };
  expect(checkAddressDraft({ ...empty, name: "Depot", ownParts: [nameless] }).problems).toEqual({
    name: false,
    empty: true,
    phone: false,
    twin: undefined,
  });
  const shortPhone = { ...empty, parts: { ...empty.parts, phone: "98400" } };
  expect(checkAddressDraft(shortPhone).problems).toMatchObject({ name: true, empty: false, phone: true });
});

test("a field of the shop's own is named like no other part that is filled", () => {
  const start = addressDraftFrom(depot);
  const own = (key: string) => ({ id: 7, key, value: "x" });
  const twin = (...keys: string[]) => checkAddressDraft({ ...start, ownParts: keys.map(own) }).problems.twin;
  expect([twin("Phone"), twin("City"), twin("Gate", " gate ")]).toEqual(["Phone", undefined, "gate"]);
});
