import { expect, test } from "vitest";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { blankVoucherLine, type GridLine } from "./lines.ts";
import { planVoucher, type VoucherAccounts, type VoucherEntry } from "./plan.ts";
import { SIMPLE_FORM_BLANK, type SimpleForm } from "./simple-form.ts";

const till: MoneyAccountBundle = {
  id: "cash",
  kind: "cash",
  code: "1101",
  name: "Till",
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
  isSystem: true,
};

const accounts: VoucherAccounts = {
  roles: {
    moneyIds: new Set(["cash", "gateway"]),
    clearingIds: new Set(["gateway"]),
    receivable: "debtors",
    payable: "creditors",
    commissionPayable: "commission",
  },
  fees: { bankCharges: "charges", inputIgst: "igst", inputCgst: null, inputSgst: null },
  moneyAccounts: [till, { ...till, id: "gateway", kind: "clearing" }],
  routed: till,
};

const entry = (more: Partial<VoucherEntry>): VoucherEntry => ({
  type: "receipt",
  mode: "accountant",
  isEditing: false,
  simple: SIMPLE_FORM_BLANK,
  lines: [],
  date: "2026-09-05",
  narration: " September ",
  idempotencyKey: "k1",
  ...more,
});

const grid = (...lines: Partial<GridLine>[]) =>
  lines.map((line, index) => ({ ...blankVoucherLine(String(index)), ...line }));
const fromCustomer = (partyId: string) =>
  grid({ accountId: "cash", debit: "500" }, { accountId: "debtors", credit: "500", partyId });

test("cash from a customer in the accountant's grid is a receipt, which settles invoices", () => {
  expect(planVoucher(entry({ lines: fromCustomer("c1") }), accounts)).toEqual({
    kind: "receipt",
    input: {
      customerId: "c1",
      method: "cash",
      amount: "500.00",
      receiptDate: "2026-09-05",
      idempotencyKey: "k1",
      moneyAccountId: "cash",
      note: "September",
    },
  });
  expect(planVoucher(entry({ lines: fromCustomer("") }), accounts)).toBeNull();
  // A voucher that was posted as one stays one.
  expect(planVoucher(entry({ lines: fromCustomer("c1"), isEditing: true }), accounts)).toMatchObject({
    kind: "voucher",
    lines: [{ accountId: "cash" }, { accountId: "debtors", customerId: "c1" }],
  });
});

test("lines that balance do not post beside an amount on no account", () => {
  const balanced = grid({ accountId: "cash", debit: "500" }, { accountId: "rent", credit: "500" });
  expect(planVoucher(entry({ lines: balanced }), accounts)).toMatchObject({ kind: "voucher" });
  const lines = [...balanced, { ...blankVoucherLine("2"), credit: "20" }];
  expect(planVoucher(entry({ lines }), accounts)).toBeNull();
});

const simple = (form: Partial<SimpleForm>): Partial<VoucherEntry> => ({
  mode: "simple",
  simple: { ...SIMPLE_FORM_BLANK, amount: "900", ...form },
});

test.each<[string, Partial<VoucherEntry>, object | null]>([
  [
    "a payment to a supplier may run into an advance",
    { type: "payment", ...simple({ partyId: "s1", method: "bank_transfer" }) },
    {
      kind: "supplierPayment",
      supplierId: "s1",
      input: { amount: "900.00", paymentMethod: "bank_transfer", allowAdvance: true, memo: "September" },
    },
  ],
  [
    "a salesperson gets a commission payout, with the reference where there is no narration",
    {
      type: "payment",
      narration: "",
      ...simple({ partyMode: "salesperson", partyId: "p1", reference: "CHQ 12" }),
    },
    { kind: "commission", input: { salespersonId: "p1", memo: "CHQ 12" } },
  ],
  [
    "what a gateway kept is booked beside what arrived",
    {
      type: "contra",
      ...simple({ fromAccountId: "gateway", moneyAccountId: "cash", fee: "10", feeGst: "1.80" }),
    },
    {
      kind: "voucher",
      lines: [
        { accountId: "cash", debit: "888.20" },
        { accountId: "charges", debit: "10.00" },
        { accountId: "igst", debit: "1.80" },
        { accountId: "gateway", credit: "900.00" },
      ],
    },
  ],
  ["without a party there is nothing to record", simple({}), null],
])("%s", (_, more, plan) => {
  const planned = planVoucher(entry(more), accounts);
  if (plan === null) expect(planned).toBeNull();
  else expect(planned).toMatchObject(plan);
});
