/*
 * Pins down which ledger lines the simple voucher forms produce and which inputs produce none.
 * Most cases go through one helper that fills in a blank form, checks the balance and shortens
 * each line to text such as "Dr till 1000.00". The journal and party payment tests compare whole
 * objects instead, because that short text would drop the party fields.
 */
import { expect, test } from "vitest";
import { partyPaymentLines, SIMPLE_VOUCHER_BLANK, voucherJournalLines } from "./voucher-lines.ts";
import { type VoucherType, voucherBalanced } from "./vouchers.ts";

const fees = { bankCharges: "charges", inputIgst: "igst", inputCgst: "cgst", inputSgst: "sgst" };

/**
 * The amount is 1000 unless the fields replace it. A null result comes back as undefined through
 * the optional call, which is why the refusal cases expect undefined.
 */
function posted(type: VoucherType, fields: Partial<typeof SIMPLE_VOUCHER_BLANK>, known = fees) {
  const lines = voucherJournalLines(type, { ...SIMPLE_VOUCHER_BLANK, amount: "1000", ...fields }, known);
  if (lines) expect(voucherBalanced(lines)).toBe(true);
  return lines?.map((line) =>
    line.debit === "0" ? `Cr ${line.accountId} ${line.credit}` : `Dr ${line.accountId} ${line.debit}`,
  );
}

const gateway = { moneyAccountId: "bank", fromAccountId: "card machine", fee: "20.00", feeGst: "3.61" };

test("what the simple form posts", () => {
  const sides = { moneyAccountId: "till", counterAccountId: "rent" };
  expect(posted("receipt", sides)).toEqual(["Dr till 1000.00", "Cr rent 1000.00"]);
  expect(posted("payment", sides)).toEqual(["Dr rent 1000.00", "Cr till 1000.00"]);
  // The bank gets what is left after both deductions: 1000.00 - 20.00 - 3.61 = 976.39. The card
  // machine account is still credited with the full 1000.00.
  expect(posted("contra", gateway)).toEqual([
    ...["Dr bank 976.39", "Dr charges 20.00", "Dr igst 3.61", "Cr card machine 1000.00"],
  ]);
  // 361 paise do not halve evenly, so CGST takes 180 and SGST the remaining 181.
  expect(posted("contra", { ...gateway, feeGstHead: "cgst_sgst" })).toEqual([
    ...["Dr bank 976.39", "Dr charges 20.00", "Dr cgst 1.80", "Dr sgst 1.81", "Cr card machine 1000.00"],
  ]);
});

// The fee case hits the limit exactly: 996.39 plus the GST of 3.61 is 1000.00, so nothing would
// reach the bank.
test.each<[string, VoucherType, Partial<typeof SIMPLE_VOUCHER_BLANK>]>([
  ["an amount still being typed", "receipt", { amount: "x", moneyAccountId: "a", counterAccountId: "b" }],
  ["a receipt without its other account", "receipt", { moneyAccountId: "till" }],
  ["a fee that eats the amount", "contra", { ...gateway, fee: "996.39" }],
  ["money moved to where it is", "contra", { moneyAccountId: "bank", fromAccountId: "bank" }],
  ["a journal on one account", "journal", { debitAccountId: "a", creditAccountId: "a" }],
])("%s posts nothing", (_name, type, fields) => {
  expect(posted(type, fields)).toBeUndefined();
});

test("a gateway fee needs its account", () => {
  const withoutCharges = { ...fees, bankCharges: "" };
  expect(posted("contra", gateway, withoutCharges)).toBeUndefined();
  // Without a fee the missing charges account no longer matters. The GST of 3.61 still posts,
  // which leaves three lines: bank, IGST and card machine.
  expect(posted("contra", { ...gateway, fee: "" }, withoutCharges)).toHaveLength(3);
});

test("a journal names the parties of its sides", () => {
  const form = {
    ...SIMPLE_VOUCHER_BLANK,
    ...{ amount: "5", debitAccountId: "payable", creditAccountId: "receivable" },
    ...{
      debitParty: { kind: "supplier" as const, id: "mill" },
      creditParty: { kind: "customer" as const, id: "asha" },
    },
  };
  // The kind of party decides the key, so each line carries either supplierId or customerId.
  expect(voucherJournalLines("journal", form, fees)).toEqual([
    { accountId: "payable", debit: "5.00", credit: "0", supplierId: "mill" },
    { accountId: "receivable", debit: "0", credit: "5.00", customerId: "asha" },
  ]);
});

test("a party's payment before it is saved", () => {
  const names = { money: "Cash", receivable: "Sundry Debtors", payable: "Sundry Creditors" };
  const form = { amount: "500.", partyId: "asha", partyName: "Asha" };
  // The trailing point of "500." is accepted and the amount is written as 500.00. Only the
  // receivable line names the party, not the cash line.
  expect(partyPaymentLines("receipt", form, names)).toEqual([
    { accountName: "Cash", debit: "500.00", credit: "0" },
    { accountName: "Sundry Debtors", partyName: "Asha", debit: "0", credit: "500.00" },
  ]);
  expect(partyPaymentLines("payment", { ...form, partyId: "" }, names)).toBeNull();
});
