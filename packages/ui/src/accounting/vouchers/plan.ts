/*
 * Turns what stands in the voucher form into the one write to be made, or into null while
 * something is missing or refused. planVoucher sends the entry down the simple or the grid path.
 * Both end either in planLines, which gives a plain voucher, or in planPartyMoney, which gives a
 * receipt, a supplier payment or a commission payout. The grid takes the party route only where
 * gridShapeOf finds lines that amount to a simple payment. The api is imported as a type alone, so
 * nothing is sent from here.
 */
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import {
  SUPPLIER_PAYMENT_METHODS,
  SupplierPaymentInputSchema,
} from "#shared/accounting/supplier-payments.ts";
import {
  simplePaymentShape,
  tenderMethodForAccount,
  type VoucherRoleAccounts,
} from "#shared/accounting/voucher-grid.ts";
import { type VoucherFeeAccounts, voucherJournalLines } from "#shared/accounting/voucher-lines.ts";
import { type VoucherLineInput, type VoucherType, voucherBalanced } from "#shared/accounting/vouchers.ts";
import { CreateCommissionPayoutSchema } from "#shared/commerce/commission.ts";
import { PAYMENT_METHODS } from "#shared/commerce/fields.ts";
import { CreateReceiptSchema } from "#shared/commerce/receipts.ts";
import { paiseOrZero, toRupees } from "#shared/money/paise.ts";
import type { api } from "#ui/api/endpoints.ts";
import type { CommissionPayout } from "#ui/data/commission.ts";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import {
  type GridLine,
  gridLinesToSend,
  hasForbiddenAccount,
  lacksAccount,
  lacksParty,
  type VoucherChart,
} from "./lines.ts";
import type { VoucherMode } from "./mode.ts";
import type { PartyMode, SimpleForm } from "./simple-form.ts";

/**
 * The idempotency key belongs to the sending, not to the plan: it is added when the plan is
 * posted.
 */
type Receipt = Omit<Parameters<typeof api.receipts.create>[0], "idempotencyKey">;
type SupplierPayment = Omit<Parameters<typeof api.accounting.recordSupplierPayment>[1], "idempotencyKey">;

/**
 * What is written. Money from a customer, to a supplier or to a salesperson is recorded as that, so that it
 * settles what they owe or are owed; the rest is a plain voucher.
 */
export type VoucherPlan =
  | { kind: "receipt"; input: Receipt }
  | { kind: "supplierPayment"; supplierId: string; input: SupplierPayment }
  | { kind: "commission"; input: CommissionPayout }
  | { kind: "voucher"; lines: VoucherLineInput[] };

/**
 * Where a schema states no limit, 0 stands in, so a note of any length counts as too long instead
 * of slipping through.
 */
const NOTE_LIMITS = {
  receipt: textLimit(CreateReceiptSchema, "note") ?? 0,
  supplierPayment: textLimit(SupplierPaymentInputSchema, "memo") ?? 0,
  commission: textLimit(CreateCommissionPayoutSchema, "memo") ?? 0,
};

/** A payment keeps narration, reference and the notes of the lines in one note: the limit that they pass, if they do. */
export function passedNoteLimit(plan: VoucherPlan | null): number | undefined {
  if (!plan || plan.kind === "voucher") return undefined;
  const note = plan.kind === "receipt" ? plan.input.note : plan.input.memo;
  const limit = NOTE_LIMITS[plan.kind];
  // A note exactly as long as the limit still passes. With a limit of 500, 501 characters give
  // back 500 and 500 characters give undefined.
  return (note ?? "").length > limit ? limit : undefined;
}

export interface VoucherEntry {
  type: VoucherType;
  mode: VoucherMode;
  isEditing: boolean;
  simple: SimpleForm;
  lines: readonly GridLine[];
  date: string;
  narration: string;
}

export interface VoucherAccounts extends VoucherChart {
  fees: VoucherFeeAccounts;
  moneyAccounts: readonly MoneyAccountBundle[];
  /** Where the money of the simple form goes or comes from unless someone picks another. */
  routed: MoneyAccountBundle | null;
  /** Its id, where it fits the branch. */
  booked?: string | undefined;
}

/** Null while the voucher is incomplete. */
export function planVoucher(entry: VoucherEntry, accounts: VoucherAccounts): VoucherPlan | null {
  if (entry.date === "") return null;
  return entry.mode === "simple" ? planSimple(entry, accounts) : planGrid(entry, accounts);
}

interface PartyMoney {
  partyId: string;
  amount: string;
  method: string;
  /**
   * Undefined where nobody picked an account and none is booked; the input then goes out without
   * one.
   */
  accountId: string | undefined;
  reference: string;
  lineNotes: readonly string[];
}

/** Money that a party gives or gets, in whichever mode it was entered. */
function planPartyMoney(entry: VoucherEntry, to: PartyMode, money: PartyMoney): VoucherPlan {
  const { partyId, amount, accountId } = money;
  // Trims the texts, drops the blank ones and joins the rest: " Rent ", a blank and "May" become
  // "Rent · May". If nothing is left the result is undefined, so the field is absent from the
  // input.
  const joined = (...texts: string[]) =>
    texts
      .map((text) => text.trim())
      .filter(Boolean)
      .join(" · ") || undefined;
  // Who the money goes to matters for payments alone; a receipt takes its party as the customer,
  // so `to` is not read here.
  if (entry.type === "receipt") {
    // A method that receipts do not list is written as cash.
    const method = PAYMENT_METHODS.find((one) => one === money.method) ?? "cash";
    const note = joined(entry.narration, ...money.lineNotes);
    const reference = joined(money.reference);
    const input = { customerId: partyId, method, amount, receiptDate: entry.date, reference, note };
    return { kind: "receipt", input: { ...input, moneyAccountId: accountId } };
  }
  const paymentMethod = SUPPLIER_PAYMENT_METHODS.find((one) => one === money.method) ?? "cash";
  // Neither kind of payment has a field for the reference.
  const memo = joined(entry.narration, money.reference, ...money.lineNotes);
  const paid = { amount, paymentMethod, paidFromAccountId: accountId, memo };
  // Both payments share the fields in paid but name the date and the party differently. A supplier
  // payment is sent with allowAdvance, so that it may exceed what is owed.
  return to === "salesperson"
    ? { kind: "commission", input: { ...paid, salespersonId: partyId, paidAt: entry.date } }
    : {
        kind: "supplierPayment",
        supplierId: partyId,
        input: { ...paid, paymentDate: entry.date, allowAdvance: true },
      };
}

function planLines(type: VoucherType, lines: VoucherLineInput[], accounts: VoucherAccounts) {
  // The last check for every plain voucher. The simple path has not looked at its accounts before
  // this, so the forbidden ones must be refused here although the grid has done so already. A line
  // that needs a party and has none is caught here for both.
  const isRefused = hasForbiddenAccount({ type, lines }, accounts) || lacksParty(type, lines, accounts.roles);
  return isRefused ? null : { kind: "voucher" as const, lines };
}

function planSimple(entry: VoucherEntry, accounts: VoucherAccounts): VoucherPlan | null {
  const { type, simple } = entry;
  const amount = paiseOrZero(simple.amount);
  // partyMode counts for receipts and payments only. The blank form starts with "party" for other
  // types too, so without the check on the type a contra would be taken for party money.
  const hasParty = (type === "receipt" || type === "payment") && simple.partyMode !== "account";
  if (!hasParty) {
    const lines = voucherJournalLines(type, simple, accounts.fees);
    return lines && planLines(type, lines, accounts);
  }
  const accountId = simple.partyMoneyAccountId ?? accounts.booked;
  // The routed account is enough to let the plan through, but its id is not put into the input:
  // accountId stays undefined unless an account was picked or booked.
  if (amount <= 0n || !simple.partyId || !(accountId ?? accounts.routed)) return null;
  const { partyId, method, reference, partyMode } = simple;
  // The amount is written back from paise, so what is sent is the parsed sum and not the text as
  // typed.
  const money = { partyId, method, reference, accountId, amount: toRupees(amount), lineNotes: [] };
  return planPartyMoney(entry, partyMode, money);
}

/**
 * A voucher being edited has to stay a voucher, so its lines are not read as a payment. Null leads
 * planGrid to a plain voucher, while a shape that is not ok leaves it without a plan.
 */
export const gridShapeOf = ({ type, isEditing, lines }: VoucherEntry, roles: VoucherRoleAccounts) =>
  isEditing ? null : simplePaymentShape(type, lines, roles);

function planGrid(entry: VoucherEntry, accounts: VoucherAccounts): VoucherPlan | null {
  // A line without an account is not sent, and the rest may balance without it.
  if (entry.lines.some(lacksAccount) || hasForbiddenAccount(entry, accounts)) return null;
  const lines = gridLinesToSend(entry.lines);
  if (lines.length < 2 || !voucherBalanced(lines)) return null;
  const shape = gridShapeOf(entry, accounts.roles);
  if (!shape) return planLines(entry.type, lines, accounts);
  if (!shape.ok) return null;

  const { partyId, moneyAccountId, amount } = shape;
  // An account that is not among the money accounts counts as a bank when the method is chosen.
  const kind = accounts.moneyAccounts.find(({ id }) => id === moneyAccountId)?.kind ?? "bank";
  // The grid cannot name a salesperson, so a payment found in it becomes a supplier payment. The
  // notes of its lines would be lost with the lines, so they are carried over into the note of the
  // payment.
  return planPartyMoney(entry, "party", {
    partyId,
    amount,
    method: tenderMethodForAccount(entry.type === "receipt" ? "receipt" : "payment", kind),
    accountId: moneyAccountId,
    reference: "",
    lineNotes: lines.map(({ memo }) => memo ?? ""),
  });
}
