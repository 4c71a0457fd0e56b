/*
 * Checks how voucher lines are recognised as a simple payment and how they change when the voucher
 * type is switched. Both tests share one set of role accounts, made by the real builder from a few
 * rules and two money accounts. Ids are plain words, so a failed comparison shows which account is
 * meant.
 */
import { expect, test } from "vitest";
import type { AccountType } from "./accounts.ts";
import { refitVoucherLines, simplePaymentShape, voucherRoleAccounts } from "./voucher-grid.ts";
import type { VoucherType } from "./vouchers.ts";

/**
 * "card machine" counts both as a money account and as a clearing account, and the contra cases
 * below rely on that.
 */
const roles = voucherRoleAccounts(
  [
    { role: "accounts_receivable", accountId: "debtors" },
    { role: "accounts_payable", accountId: "creditors" },
    { role: "commission_payable", accountId: "commission" },
  ],
  [
    { id: "till", kind: "cash" },
    { id: "card machine", kind: "clearing" },
  ],
);
const line = (accountId: string, debit: string, credit: string, partyId = "") => ({
  ...{ accountId, debit, credit, partyId },
});

// The third-line case balances, 500 against 400 + 100, and is still refused for its shape. The
// blank line in the case without a customer is ignored, so that one fails only for the missing
// party.
test.each([
  ["with its customer", [line("till", "500", ""), line("debtors", "", "500", "asha")], { ok: true }],
  [
    "with a third line",
    [line("till", "500", ""), line("debtors", "", "400", "asha"), line("rent", "", "100")],
    { ok: false, reason: "shape" },
  ],
  [
    "for another amount",
    [line("till", "500", ""), line("debtors", "", "400", "asha")],
    { ok: false, reason: "shape" },
  ],
  [
    "without a customer",
    [line("till", "500", ""), line("debtors", "", "500"), line("", "", "")],
    { ok: false, reason: "party" },
  ],
  ["of something else", [line("till", "500", ""), line("rent", "", "500")], null],
])("a receipt %s", (_name, lines, shape) => {
  const found = simplePaymentShape("receipt", lines, roles);
  if (shape?.ok) {
    // The typed "500" comes back in rupee form with two decimals.
    expect(found).toEqual({ ok: true, partyId: "asha", moneyAccountId: "till", amount: "500.00" });
  } else expect(found).toEqual(shape);
  expect(simplePaymentShape("journal", lines, roles)).toBeNull();
});

test("lines after a switch of the voucher type", () => {
  // "gone" is left out of this chart on purpose, to stand for an account that can't be looked up.
  const chart = ["till", "card machine", "debtors", "creditors", "rent", "commission"].map((id) => ({
    id,
    type: (id === "rent" ? "indirect_expense" : "asset") as AccountType,
    taxHead: null,
  }));
  const refit = (type: VoucherType, ...lines: ReturnType<typeof line>[]) =>
    refitVoucherLines(type, lines, chart, roles);

  // Rent may stay but moves to the credit side. The payable account is not allowed on a receipt,
  // so it loses account and party while the 90 remains.
  expect(refit("receipt", line("rent", "90", ""), line("creditors", "", "90", "mill"))).toEqual([
    line("rent", "", "90"),
    line("", "", "90"),
  ]);
  expect(refit("contra", line("till", "9", ""), line("rent", "", "9"))).toEqual([
    line("till", "9", ""),
    line("", "", "9"),
  ]);
  // The clearing line is what lets rent stay here, as a fee. In the contra above there is none,
  // and rent is cleared.
  expect(refit("contra", line("card machine", "", "9"), line("rent", "9", ""))).toEqual([
    line("card machine", "", "9"),
    line("rent", "9", ""),
  ]);
  // A journal takes neither money accounts nor the commission account. The unknown one is left
  // untouched.
  expect(refit("journal", line("till", "9", ""), line("commission", "9", ""), line("gone", "9", ""))).toEqual(
    [...[line("", "9", ""), line("", "9", ""), line("gone", "9", "")]],
  );
});
