import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import { SUPPLIER_PAYMENT_METHODS } from "#shared/accounting/supplier-payments.ts";
import {
  simplePaymentShape,
  tenderMethodForAccount,
  type VoucherRoleAccounts,
} from "#shared/accounting/voucher-grid.ts";
import { type VoucherFeeAccounts, voucherJournalLines } from "#shared/accounting/voucher-lines.ts";
import { type VoucherLineInput, type VoucherType, voucherBalanced } from "#shared/accounting/vouchers.ts";
import { PAYMENT_METHODS } from "#shared/commerce/fields.ts";
import { paiseOrZero, toRupees } from "#shared/money/paise.ts";
import type { api } from "#ui/api/endpoints.ts";
import { type GridLine, gridLinesToSend, lacksAccount } from "./lines.ts";
import type { VoucherMode } from "./mode.ts";
import type { SimpleForm } from "./simple-form.ts";

type Receipt = Parameters<typeof api.receipts.create>[0];
type SupplierPayment = Parameters<typeof api.accounting.recordSupplierPayment>[1];
type CommissionPayout = Parameters<typeof api.commission.pay>[0];

/**
 * What is written. Money from a customer, to a supplier or to a salesperson is recorded as that, so that it
 * settles what they owe or are owed; the rest is a plain voucher.
 */
export type VoucherPlan =
  | { kind: "receipt"; input: Receipt }
  | { kind: "supplierPayment"; supplierId: string; input: SupplierPayment }
  | { kind: "commission"; input: CommissionPayout }
  | { kind: "voucher"; lines: VoucherLineInput[] };

export interface VoucherEntry {
  type: VoucherType;
  mode: VoucherMode;
  isEditing: boolean;
  simple: SimpleForm;
  lines: readonly GridLine[];
  date: string;
  narration: string;
  idempotencyKey: string;
}

export interface VoucherAccounts {
  roles: VoucherRoleAccounts;
  fees: VoucherFeeAccounts;
  moneyAccounts: readonly MoneyAccountBundle[];
  /** Where the money of the simple form goes or comes from unless someone picks another. */
  routed: MoneyAccountBundle | null;
}

/** Null while the voucher is incomplete. */
export function planVoucher(entry: VoucherEntry, accounts: VoucherAccounts): VoucherPlan | null {
  if (entry.date === "") return null;
  return entry.mode === "simple" ? planSimple(entry, accounts) : planGrid(entry, accounts);
}

function planSimple(entry: VoucherEntry, { fees, routed }: VoucherAccounts): VoucherPlan | null {
  const { type, simple, date, idempotencyKey } = entry;
  const amount = paiseOrZero(simple.amount);
  const hasParty = (type === "receipt" || type === "payment") && simple.partyMode !== "account";
  if (!hasParty) {
    const lines = voucherJournalLines(type, simple, fees);
    return lines && { kind: "voucher", lines };
  }

  const accountId = simple.partyMoneyAccountId ?? undefined;
  if (amount <= 0n || !simple.partyId || !(accountId ?? routed)) return null;
  const narration = entry.narration.trim() || undefined;
  const reference = simple.reference.trim() || undefined;
  const shared = { amount: toRupees(amount), idempotencyKey };

  if (type === "receipt") {
    const method = PAYMENT_METHODS.find((one) => one === simple.method) ?? "cash";
    const input = { ...shared, customerId: simple.partyId, method, receiptDate: date };
    return {
      kind: "receipt",
      input: { ...input, moneyAccountId: accountId, reference, note: narration },
    };
  }
  const paymentMethod = SUPPLIER_PAYMENT_METHODS.find((one) => one === simple.method) ?? "cash";
  const paid = { ...shared, paymentMethod, paidFromAccountId: accountId };
  if (simple.partyMode === "salesperson") {
    const memo = narration ?? reference;
    return {
      kind: "commission",
      input: { ...paid, salespersonId: simple.partyId, paidAt: date, memo },
    };
  }
  return {
    kind: "supplierPayment",
    supplierId: simple.partyId,
    input: {
      ...paid,
      paymentDate: date,
      allowAdvance: true,
      // The payment has no field for the reference.
      memo: [narration, reference].filter(Boolean).join(" · ") || undefined,
    },
  };
}

export const gridShapeOf = ({ type, isEditing, lines }: VoucherEntry, roles: VoucherRoleAccounts) =>
  isEditing ? null : simplePaymentShape(type, lines, roles);

function planGrid(entry: VoucherEntry, { roles, moneyAccounts }: VoucherAccounts): VoucherPlan | null {
  // Such a line is not sent, and the rest may balance without it.
  if (entry.lines.some(lacksAccount)) return null;
  const lines = gridLinesToSend(entry.lines, roles);
  if (lines.length < 2 || !voucherBalanced(lines)) return null;
  const shape = gridShapeOf(entry, roles);
  if (!shape) return { kind: "voucher", lines };
  if (!shape.ok) return null;

  const { date, idempotencyKey } = entry;
  const { partyId, moneyAccountId, amount } = shape;
  const narration = entry.narration.trim() || undefined;
  const kind = moneyAccounts.find(({ id }) => id === moneyAccountId)?.kind ?? "bank";
  if (entry.type === "receipt") {
    const method = tenderMethodForAccount("receipt", kind) === "cash" ? "cash" : "upi";
    const input = { customerId: partyId, method, amount, receiptDate: date, idempotencyKey } as const;
    return { kind: "receipt", input: { ...input, moneyAccountId, note: narration } };
  }
  return {
    kind: "supplierPayment",
    supplierId: partyId,
    input: {
      amount,
      paymentMethod: tenderMethodForAccount("payment", kind),
      paymentDate: date,
      idempotencyKey,
      allowAdvance: true,
      paidFromAccountId: moneyAccountId,
      memo: narration,
    },
  };
}
