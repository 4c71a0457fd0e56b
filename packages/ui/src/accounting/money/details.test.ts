/*
 * Checks the rules between typed details and what is sent, and how a single route is written into
 * the routing. The cases lean on one set of bank details that is then read under different kinds,
 * because the form keeps typed text when the kind changes.
 */
import { expect, test } from "vitest";
import { bankDetailFaults, bankDetailsComplete, bankDetailsFrom, moneyAccountPayload } from "./details.ts";
import { withRoute } from "./routing.ts";

/**
 * The spaces around the bank name test the trimming. `isInvoiceDefault` is true while
 * `showOnInvoice` keeps its false, a pair that must not be sent as it stands.
 */
const typed = {
  ...bankDetailsFrom(),
  bankName: " Practice Bank ",
  accountNumber: "12345678",
  ifsc: "PRAC0000001",
  upiId: "shop@prac",
  isInvoiceDefault: true,
};

test("an account is sent with what its kind has, whatever was typed before the kind changed", () => {
  const nothing = { bankName: null, accountName: null, ifsc: null, bankAccountType: null, branchId: null };
  const unprinted = { showOnInvoice: false, isInvoiceDefault: false };
  expect(moneyAccountPayload("cash", typed)).toEqual({
    ...nothing,
    ...unprinted,
    accountNumber: null,
    upiId: null,
  });
  expect(moneyAccountPayload("wallet", typed)).toMatchObject({
    ...nothing,
    accountNumber: "12345678",
    upiId: "shop@prac",
  });
  // Only a bank account on invoices can be the usual one there.
  expect(moneyAccountPayload("bank", typed)).toMatchObject({ bankName: "Practice Bank", ...unprinted });
});

test("an account on invoices needs its number", () => {
  // Not shown on invoices, so an empty number becomes null and is accepted.
  expect(bankDetailsComplete("bank", { ...typed, accountNumber: "" })).toBe(true);
  // Trimmed this is "123", which is present but shorter than four characters: the refusal comes
  // from the field's fault, not from a missing number.
  const printed = { ...typed, showOnInvoice: true, accountNumber: "  123 " };
  expect(bankDetailsComplete("bank", printed)).toBe(false);
  // Ticked before the kind was changed.
  expect(bankDetailsComplete("cash", printed)).toBe(true);
});

test("what no bank has is told in its field", () => {
  const wrong = { ...typed, accountNumber: "123", ifsc: "PRAC1", upiId: "shop" };
  expect(bankDetailFaults("bank", wrong)).toEqual({
    accountNumber: "At least 4 characters",
    ifsc: "Must be an 11-character IFSC",
    upiId: "Must look like name@bank",
  });
  expect(bankDetailsComplete("bank", wrong)).toBe(false);
  // For cash all three wrong values become null before they are checked, so nothing is left to
  // refuse.
  expect(bankDetailsComplete("cash", wrong)).toBe(true);
});

test("a route of one branch leaves the shop's and the other branches' as they are", () => {
  const routing = { shop: { in: { upi: "a" } }, branches: { b1: { out: { cash: "b" } } } };
  // Null is written out as the branch's entry instead of the key being left away, and the entry
  // for "b2" is made on the way.
  expect(withRoute(routing, "b2", "in", "upi", null)).toEqual({
    shop: { in: { upi: "a" } },
    branches: { b1: { out: { cash: "b" } }, b2: { in: { upi: null } } },
  });
});
