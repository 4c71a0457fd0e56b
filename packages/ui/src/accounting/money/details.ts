/*
 * Turns a stored account into form text, and form text into what is sent. The faults and the
 * completeness check both run on that payload, never on the raw text, so they judge exactly what
 * would be saved.
 */
import {
  type CreateMoneyAccount,
  type MoneyAccountBundle,
  type MoneyAccountKind,
  type MoneyBankAccountType,
  UpdateMoneyAccountSchema,
} from "#shared/accounting/money-accounts.ts";
import { faultsOf } from "#ui/kit/record/changes.ts";

/** What is typed of a money account; an empty text stands for nothing. */
export interface MoneyDetails {
  bankName: string;
  accountName: string;
  accountNumber: string;
  ifsc: string;
  /**
   * Has no empty choice: it starts as "current" and is sent only for a bank.
   */
  bankAccountType: MoneyBankAccountType;
  upiId: string;
  showOnInvoice: boolean;
  isInvoiceDefault: boolean;
  /**
   * Empty means the account belongs to every branch.
   */
  branchId: string;
}

export const bankDetailsFrom = (account?: MoneyAccountBundle): MoneyDetails => ({
  bankName: account?.bankName ?? "",
  accountName: account?.accountName ?? "",
  accountNumber: account?.accountNumber ?? "",
  ifsc: account?.ifsc ?? "",
  bankAccountType: account?.bankAccountType ?? "current",
  upiId: account?.upiId ?? "",
  showOnInvoice: account?.showOnInvoice ?? false,
  isInvoiceDefault: account?.isInvoiceDefault ?? false,
  branchId: account?.branchId ?? "",
});

/** What is sent of the details: only what this kind of account has. */
export function moneyAccountPayload(kind: MoneyAccountKind, details: MoneyDetails) {
  const isBank = kind === "bank";
  // Trims, and makes null of blank text or a field the kind lacks: " Practice Bank " gives
  // "Practice Bank", "   " gives null.
  const textIf = (applies: boolean, text: string) => (applies && text.trim()) || null;
  // Worked out first because the invoice default hangs on it: a default that was ticked is sent as
  // false when the account isn't on invoices.
  const showOnInvoice = isBank && details.showOnInvoice;
  return {
    bankName: textIf(isBank, details.bankName),
    accountName: textIf(isBank, details.accountName),
    accountNumber: textIf(kind !== "cash", details.accountNumber),
    ifsc: textIf(isBank, details.ifsc),
    bankAccountType: isBank ? details.bankAccountType : null,
    upiId: textIf(kind !== "cash", details.upiId),
    showOnInvoice,
    isInvoiceDefault: showOnInvoice && details.isInvoiceDefault,
    branchId: details.branchId || null,
  } satisfies Partial<CreateMoneyAccount>;
}

/** What is wrong with them, by field. */
export const bankDetailFaults = (kind: MoneyAccountKind, details: MoneyDetails) =>
  faultsOf(UpdateMoneyAccountSchema, moneyAccountPayload(kind, details));

/** An invoice can't say where to pay without the number. */
export function bankDetailsComplete(kind: MoneyAccountKind, details: MoneyDetails): boolean {
  const { showOnInvoice, accountNumber } = moneyAccountPayload(kind, details);
  // Asked beside the schema's faults, since a null number is fine for an account that isn't on
  // invoices.
  const isNamed = !showOnInvoice || accountNumber !== null;
  return isNamed && Object.keys(bankDetailFaults(kind, details)).length === 0;
}
