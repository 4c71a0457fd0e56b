/*
 * Runs the accounting input schemas against one table of sample values and compares the refusals.
 * A row pairs a schema and a value with the messages expected, and an empty list means that the
 * value is accepted. The small builders above the table supply valid parts, so a row shows mainly
 * what is wrong with it. Two tests after the table look at parsed results, which refusals can't
 * show.
 */
import { expect, test } from "vitest";
import type { z } from "zod";
import { ID, refusals } from "#shared/commerce/refusals.fixture.ts";
import { LedgerQuerySchema } from "./account-ledgers.ts";
import { AccountCreateInputSchema, AccountListQuerySchema, AccountUpdateInputSchema } from "./accounts.ts";
import { GstPeriodSchema } from "./gst-periods.ts";
import { CreateGstSettlementSchema, VoidGstSettlementSchema } from "./gst-settlements.ts";
import { JournalEntryListQuerySchema, ManualJournalEntryInputSchema } from "./journals.ts";
import { SupplierPaymentInputSchema } from "./supplier-payments.ts";
import { VoucherCreateInputSchema, VoucherEditInputSchema, VoucherVoidInputSchema } from "./vouchers.ts";

/**
 * Given for a line of "0" and for one with "5" on both sides. A debit of "5" beside a credit of
 * "0.00" passes, since a zero counts as an empty side.
 */
const ONE_SIDE = "a line is either a debit or a credit, never both and never neither";
/**
 * The "record:" prefix marks a refusal of the whole value and not of one field. A voucher whose
 * two lines are both zero gets it too, so equal totals alone are not enough.
 */
const UNBALANCED = "record: debits and credits must balance (C5)";
/**
 * Journal lines, set-offs and late fees share this wording. Where it refuses the lines of an
 * entry, no balance message follows, as amounts that can't be read can't be compared.
 */
const AMOUNT = "must be a non-negative rupee amount like 1250.00";
/**
 * Covers a rate without a kind, an exempt line with a rate, and "intra" without a rate. All three
 * are reported on `gstRate`, even where that field is the missing one.
 */
const TAG = "a rate needs Local or Interstate; nil-rated, exempt and non-GST lines carry no rate";

/**
 * Leaves the credit out entirely. `more` can add one, or a rate and a kind of supply.
 */
const debit = (amount: string, more = {}) => ({ accountId: ID, debit: amount, ...more });
const credit = (amount: string, more = {}) => ({ accountId: ID, credit: amount, ...more });
const entry = (...lines: object[]) => ({ entryDate: "2026-04-01", lines });
const voucher = (...lines: object[]) => ({ type: "journal", voucherDate: "2026-04-01", lines });
/**
 * A single decimal is deliberate input: "5000.5" is accepted as it stands.
 */
const payment = { amount: "5000.5", paymentMethod: "cheque", paymentDate: "2026-04-01" };
const settlement = { registrationId: ID, period: "2026-09", paymentDate: "2026-10-20" };

const cases: [name: string, record: z.ZodType, value: unknown, refused: string[]][] = [
  ["an account", AccountCreateInputSchema, { name: "Petrol", parentId: ID }, []],
  [
    "an account with a short code and no group",
    AccountCreateInputSchema,
    { code: "712", name: " " },
    ["code: must be a numeric account code of 4 to 8 digits", "name", "parentId"],
  ],
  ["an account's emptied description", AccountUpdateInputSchema, { description: null }, []],
  ["201 accounts", AccountListQuerySchema, { limit: "201" }, ["limit"]],

  ["an entry", ManualJournalEntryInputSchema, entry(debit("5", { credit: "0.00" }), credit("5.00")), []],
  [
    "an entry of one line",
    ManualJournalEntryInputSchema,
    entry(debit("5")),
    ["lines: a journal entry needs at least two lines", UNBALANCED],
  ],
  [
    "lines without and with both sides",
    ManualJournalEntryInputSchema,
    entry(debit("0"), debit("5", { credit: "5" })),
    [`lines.0: ${ONE_SIDE}`, `lines.1: ${ONE_SIDE}`],
  ],
  [
    "an amount that can't be summed",
    ManualJournalEntryInputSchema,
    entry(debit("-5"), credit("1,000")),
    [`lines.0.debit: ${AMOUNT}`, `lines.1.credit: ${AMOUNT}`],
  ],
  ["entries of a series", JournalEntryListQuerySchema, { invoiceSeries: "standard", origin: "auto" }, []],

  ["a ledger", LedgerQuerySchema, { kinds: "sale,,receipt", rates: "18|intra,|exempt" }, []],
  ["a ledger of an unknown kind", LedgerQuerySchema, { kinds: "sale,gift" }, ["kinds.1"]],
  ["rates that are none", LedgerQuerySchema, { rates: ["18|nil", "180|intra"] }, ["rates.0", "rates.1"]],

  ["a supplier payment", SupplierPaymentInputSchema, { ...payment, allocations: [] }, []],
  ...["-5", "5,000"].map((amount): [string, z.ZodType, unknown, string[]] => [
    `a supplier payment of ${amount}`,
    SupplierPaymentInputSchema,
    { ...payment, amount },
    ["amount: must be a rupee amount like 5000 or 5000.50"],
  ]),

  ["a voucher", VoucherCreateInputSchema, voucher(debit("5"), credit("5")), []],
  [
    "a voucher of nothing",
    VoucherCreateInputSchema,
    voucher(debit("0"), credit("0")),
    [`lines.0: ${ONE_SIDE}`, `lines.1: ${ONE_SIDE}`, UNBALANCED],
  ],
  [
    "an edit that leaves a voucher unbalanced",
    VoucherEditInputSchema,
    { lines: [debit("5"), credit("4")] },
    [UNBALANCED],
  ],
  [
    "a voucher of 51 lines",
    VoucherCreateInputSchema,
    voucher(debit("50"), ...Array(50).fill(credit("1"))),
    ["lines"],
  ],
  [
    "rates without their supply",
    VoucherCreateInputSchema,
    voucher(
      debit("5", { gstRate: "18" }),
      credit("2", { gstRate: "5", supplyKind: "exempt" }),
      credit("2", { supplyKind: "intra" }),
      credit("1", { gstRate: "18", supplyKind: "intra" }),
    ),
    [0, 1, 2].map((line) => `lines.${line}.gstRate: ${TAG}`),
  ],
  [
    "a voucher voided without a reason",
    VoucherVoidInputSchema,
    { reason: " no " },
    ["reason: A reason is required to void a voucher"],
  ],

  ["a settlement", CreateGstSettlementSchema, settlement, []],
  [
    "a settlement of a quarter that pays less than nothing",
    CreateGstSettlementSchema,
    { ...settlement, period: "2026-Q2", setoff: { igst_cgst: "-1" }, lateFee: "₹50" },
    ["period: a month like 2026-09", `setoff.igst_cgst: ${AMOUNT}`, `lateFee: ${AMOUNT}`],
  ],
  [
    "a settlement voided without a reason",
    VoidGstSettlementSchema,
    {},
    ["reason: A reason is required to void a settlement"],
  ],
  ["a return period", GstPeriodSchema, "FY2026-28", ["record: Not a GST return period"]],
];

test.each(cases)("%s", (_name, record, value, refused) => {
  // The whole list is compared in order, so an extra refusal fails the test as much as a missing
  // one.
  expect(refusals(record, value)).toEqual(refused);
});

test("a settlement that sets nothing off says so for each pair", () => {
  // The sample settlement has no `setoff`, so what is read here comes from the schema's defaults.
  const { setoff } = CreateGstSettlementSchema.parse(settlement);
  expect(Object.keys(setoff)).toHaveLength(7);
  // The set folds equal values together: a single "0" left means that all seven pairs hold it.
  expect(new Set(Object.values(setoff))).toEqual(new Set(["0"]));
});

test("inactive accounts are never asked for by a no", () => {
  // The two flags treat "false" differently: one becomes undefined, the other a real false.
  // `toEqual` ignores undefined keys, so this holds whether `includeInactive` is present without a
  // value or absent.
  expect(AccountListQuerySchema.parse({ includeInactive: "false", includeGroups: "false" })).toEqual({
    includeInactive: undefined,
    includeGroups: false,
  });
});
