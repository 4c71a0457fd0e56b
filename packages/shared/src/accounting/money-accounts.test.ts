/*
 * Exercises the choice of accounts for payments and invoices, and the schemas that check account
 * records. One shared list of accounts feeds the eligibility, routing and invoice checks, so
 * adding an account to it or reordering it can change the expected lists in several tests.
 * Expected accounts are compared by id, which the helper also uses as the name.
 */
import { expect, test } from "vitest";
import {
  CreateMoneyAccountSchema,
  eligibleMoneyAccounts,
  invoiceBankAccount,
  type MoneyAccountBundle,
  type MoneyAccountKind,
  MoneyOpeningBalanceSchema,
  resolveMoneyAccount,
} from "./money-accounts.ts";

/**
 * Builds an active, shop-wide account with no bank details. `more` is spread last, so a test
 * states only what differs from that.
 */
const account = (
  id: string,
  kind: MoneyAccountKind,
  more: Partial<MoneyAccountBundle> = {},
): MoneyAccountBundle => ({
  id,
  kind,
  code: "1201",
  name: id,
  bankName: null,
  accountName: null,
  accountNumber: null,
  ifsc: null,
  bankAccountType: null,
  upiId: null,
  showOnInvoice: false,
  isInvoiceDefault: false,
  branchId: null,
  isActive: true,
  isSystem: false,
  ...more,
});

/**
 * Each entry differs in one thing that the filters look at: "old bank" is inactive, "card machine"
 * can only receive, and "north bank" belongs to one branch.
 */
const accounts = [
  account("till", "cash", { isSystem: true }),
  account("main bank", "bank", { isSystem: true }),
  account("old bank", "bank", { isActive: false }),
  account("card machine", "clearing"),
  account("wallet", "wallet"),
  account("north bank", "bank", { branchId: "north" }),
];

test("which accounts may carry a payment", () => {
  const names = (...payment: [string | null, "in" | "out", "cash" | "upi"]) =>
    eligibleMoneyAccounts(accounts, ...payment).map((one) => one.id);
  expect(names("south", "in", "cash")).toEqual(["till"]);
  // South loses "north bank" to its branch and "old bank" to its inactive flag.
  expect(names("south", "in", "upi")).toEqual(["main bank", "card machine", "wallet"]);
  expect(names("north", "out", "upi")).toEqual(["main bank", "wallet", "north bank"]);
  // Without a branch the branch check falls away, so "north bank" is listed too.
  expect(names(null, "out", "upi")).toEqual(["main bank", "wallet", "north bank"]);
});

test("a payment follows its branch's route, then the shop's, and never into what another branch keeps for itself", () => {
  // South's own UPI route names an account kept by north. It is not eligible for south, so the
  // shop's "wallet" is taken instead.
  const routing = {
    shop: { in: { upi: "wallet", card: "north bank" } },
    branches: { north: { in: { upi: "north bank" } }, south: { in: { upi: "north bank" } } },
  };
  const goesTo = (branch: string | null, method: "cash" | "upi" | "card", of = accounts) =>
    resolveMoneyAccount(of, routing, branch, "in", method)?.id;
  // South's card payment finds the shop's route closed to it as well and ends at the system bank
  // account, while north may follow that same route.
  expect([
    goesTo("north", "upi"),
    goesTo("south", "upi"),
    goesTo("south", "card"),
    goesTo("north", "card"),
    goesTo("north", "cash"),
  ]).toEqual(["north bank", "wallet", "main bank", "north bank", "till"]);

  const tills = [
    account("till", "cash", { isSystem: true, branchId: "north" }),
    account("south till", "cash", { branchId: "south" }),
  ];
  // East has no eligible till. The last fallback ignores the branch and takes the system cash
  // account, though north keeps it.
  expect(["north", "south", "east"].map((branch) => goesTo(branch, "cash", tills))).toEqual([
    "till",
    "south till",
    // Where none fits, the money is booked all the same.
    "till",
  ]);
  expect(resolveMoneyAccount([], routing, null, "in", "cash")).toBeNull();
});

test("an invoice prints the default bank account that has a number and that its branch may use", () => {
  const shown = { showOnInvoice: true, accountNumber: "123456" };
  // "numberless" is flagged as the default but has no number, so the flag alone must not win.
  const printable = [
    account("numberless", "bank", { showOnInvoice: true, isInvoiceDefault: true }),
    account("first", "bank", shown),
    account("chosen", "bank", { ...shown, branchId: "north", isInvoiceDefault: true }),
  ];
  const named = (branch: string | null, of = printable) => invoiceBankAccount(of, branch)?.id;
  expect([named("north"), named("south"), named(null)]).toEqual(["chosen", "first", "chosen"]);
  // Only "chosen" is left after the slice, and it is north's.
  expect(named("south", printable.slice(2))).toBeUndefined();
  expect(named(null, accounts)).toBeUndefined();
});

test("account records", () => {
  const create = (fields: object) =>
    CreateMoneyAccountSchema.safeParse({ kind: "bank", name: "Main", ...fields });
  expect(create({ ifsc: " hdfc0001234 " }).data?.ifsc).toBe("HDFC0001234");
  // The fifth character of an IFSC has to be a zero, and here it is a 1.
  expect(create({ ifsc: "HDFC1001234" }).error?.issues[0]?.message).toBe("must be an 11-character IFSC");
  expect(create({ upiId: "shop@b" }).error?.issues[0]?.message).toBe("must look like name@bank");
  const opening = (amount: string) =>
    MoneyOpeningBalanceSchema.safeParse({ amount, asOf: "2026-04-01" }).success;
  expect([opening("-1200.50"), opening("1200.505")]).toEqual([true, false]);
});
