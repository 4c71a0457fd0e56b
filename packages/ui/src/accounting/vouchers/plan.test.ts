/*
 * Tests how planVoucher turns an entry from the accountant's grid or the simple form into what
 * will be posted, or into null when it cannot be posted. The helpers build an entry from defaults,
 * and each case overrides only what matters to it; grid makes typed lines and simple makes a
 * filled form. The calls to planVoucher share one fixed set of accounts. Where toMatchObject is
 * used, fields that the expected plan leaves out are not checked.
 */
import { expect, test } from "vitest";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { blankVoucherLine, type GridLine, gridLinesToSend, voucherToGridLines } from "./lines.ts";
import { passedNoteLimit, planVoucher, type VoucherAccounts, type VoucherEntry } from "./plan.ts";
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

/**
 * The chart holds only cash and commission, so ids such as "rent" and "discount" stand for
 * accounts it does not know. The gateway is a money account and a clearing account at once. Of the
 * GST accounts only igst is set, which is where the tax on a fee goes in the contra case.
 */
const accounts: VoucherAccounts = {
  chart: ["cash", "commission"].map((id) => ({ id, type: "asset" as const, taxHead: null })),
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

/**
 * The spaces around the narration are there on purpose: the expected notes have "September"
 * without them.
 */
const entry = (more: Partial<VoucherEntry>): VoucherEntry => ({
  type: "receipt",
  mode: "accountant",
  isEditing: false,
  simple: SIMPLE_FORM_BLANK,
  lines: [],
  date: "2026-09-05",
  narration: " September ",
  ...more,
});

/**
 * The index serves as key, and fields that are not given stay blank.
 */
const grid = (...lines: Partial<GridLine>[]) =>
  lines.map((line, index) => ({ ...blankVoucherLine(String(index)), ...line }));
const fromCustomer = (partyId: string) =>
  grid(
    { accountId: "cash", debit: "500" },
    { accountId: "debtors", credit: "500", partyId, partyKind: "customer", memo: "Diwali bill" },
  );

test("cash from a customer in the accountant's grid is a receipt, which settles invoices", () => {
  // The whole plan is compared here: 500 becomes "500.00", and the note joins the narration with
  // the memo of the customer's line.
  expect(planVoucher(entry({ lines: fromCustomer("c1") }), accounts)).toEqual({
    kind: "receipt",
    input: {
      customerId: "c1",
      method: "cash",
      amount: "500.00",
      receiptDate: "2026-09-05",
      moneyAccountId: "cash",
      note: "September · Diwali bill",
    },
  });
  // Without the customer the same lines give no plan at all, not a plain voucher.
  expect(planVoucher(entry({ lines: fromCustomer("") }), accounts)).toBeNull();
  // A voucher that was posted as one stays one.
  expect(planVoucher(entry({ lines: fromCustomer("c1"), isEditing: true }), accounts)).toMatchObject({
    kind: "voucher",
    lines: [{ accountId: "cash" }, { accountId: "debtors", customerId: "c1" }],
  });
});

test.each([
  ["payment", { partyId: "s1" }, 300],
  ["receipt", { partyId: "c1" }, 500],
  ["payment", { partyMode: "salesperson", partyId: "p1" }, 500],
] as const)("a %s of %j has a shorter note than a voucher", (type, form, limit) => {
  // The narration alone makes up the note here, so its length is the length of the note.
  const noteOf = (length: number) =>
    planVoucher(entry({ type, ...simple(form), narration: "n".repeat(length) }), accounts);
  // The limit itself still fits, and one character more reports the limit: for 300 the pair is
  // undefined, then 300.
  expect([limit, limit + 1].map((length) => passedNoteLimit(noteOf(length)))).toEqual([undefined, limit]);
});

test("a loaded line keeps its customer, whatever the posting rules have become", () => {
  const line = { memo: null, supplierId: null, gstRate: null, supplyKind: null, partyName: "Ravi" };
  // This account is not the receivable one in the roles, so the customer can only come from the
  // line itself. The zero debit also makes the round trip, from "0.00" to an empty cell and back.
  const stored = { ...line, accountId: "old-debtors", accountCode: "1200", accountName: "Debtors" };
  const voucher = { id: "v1", lines: [{ ...stored, customerId: "c1", debit: "0.00", credit: "5.00" }] };
  expect(gridLinesToSend(voucherToGridLines(voucher))).toEqual([
    { accountId: "old-debtors", debit: "0.00", credit: "5.00", customerId: "c1" },
  ]);
});

test("an account that the type does not move keeps the voucher from posting", () => {
  // Both sides are 500, so the null does not come from a difference. It comes from cash, a money
  // account, standing in a journal.
  const lines = grid({ accountId: "cash", debit: "500" }, { accountId: "rent", credit: "500" });
  expect(planVoucher(entry({ type: "journal", lines }), accounts)).toBeNull();
});

test("a debt that is written off says whose it is", () => {
  const writtenOff = (partyId: string) =>
    grid(
      { accountId: "discount", debit: "100" },
      { accountId: "debtors", credit: "100", partyId, partyKind: "customer" },
    );
  // The two runs differ only in the party: none gives null, and "c1" is kept on the second line.
  const plans = ["", "c1"].map((partyId) =>
    planVoucher(entry({ type: "journal", lines: writtenOff(partyId) }), accounts),
  );
  expect(plans).toMatchObject([null, { kind: "voucher", lines: [{}, { customerId: "c1" }] }]);
});

test("lines that balance do not post beside an amount on no account", () => {
  const balanced = grid({ accountId: "cash", debit: "500" }, { accountId: "rent", credit: "500" });
  // Shows first that these lines do post, so the null below is due to the added line alone.
  expect(planVoucher(entry({ lines: balanced }), accounts)).toMatchObject({ kind: "voucher" });
  const lines = [...balanced, { ...blankVoucherLine("2"), credit: "20" }];
  expect(planVoucher(entry({ lines }), accounts)).toBeNull();
});

/**
 * Has to stand above the next table, which calls it while the module loads. The earlier note test
 * calls it only when it runs, so it may come first.
 */
const simple = (form: Partial<SimpleForm>): Partial<VoucherEntry> => ({
  mode: "simple",
  simple: { ...SIMPLE_FORM_BLANK, amount: "900", ...form },
});

// Each row holds a title, the changes to the entry and the expected plan. In the gateway case the
// 900.00 that leaves the gateway is split into 888.20 that arrived, a fee of 10.00 and GST of
// 1.80, so both sides stay equal.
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
    "a salesperson gets a commission payout, with narration and reference in its note",
    {
      type: "payment",
      ...simple({ partyMode: "salesperson", partyId: "p1", reference: "CHQ 12" }),
    },
    { kind: "commission", input: { salespersonId: "p1", memo: "September · CHQ 12" } },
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
  [
    "a journal on creditors needs the supplier",
    { type: "journal", ...simple({ debitAccountId: "creditors", creditAccountId: "discount" }) },
    null,
  ],
  [
    "commission is paid to a salesperson, not to its account",
    {
      type: "payment",
      ...simple({ partyMode: "account", moneyAccountId: "cash", counterAccountId: "commission" }),
    },
    null,
  ],
])("%s", (_, more, plan) => {
  const planned = planVoucher(entry(more), accounts);
  // Null gets its own check, as toMatchObject needs an object to compare with.
  if (plan === null) expect(planned).toBeNull();
  else expect(planned).toMatchObject(plan);
});
