import { invoiceBankAccount, invoiceBankAccounts } from "#shared/accounting/money-accounts.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { branchViewStore } from "#ui/data/branch-view.ts";
import { issuedOf, type OpenBill } from "./open-bill.ts";

type BankChoice = Pick<OpenBill, "showBankDetails" | "bankAccountId" | "bankAccountNumber">;

const USUAL: BankChoice = { showBankDetails: null, bankAccountId: null, bankAccountNumber: null };

/** The bank account that an invoice names: the one chosen for it, else that of the saved bill, else the branch's usual. */
export function invoiceBankOf(
  bill: BankChoice,
  settings: Pick<SettingsBundle, "moneyAccounts" | "bank">,
  branchId: string | undefined,
) {
  const accounts = invoiceBankAccounts(settings.moneyAccounts, branchId);
  const account =
    accounts.find(({ id }) => id === bill.bankAccountId) ??
    accounts.find(({ accountNumber }) => accountNumber === bill.bankAccountNumber) ??
    invoiceBankAccount(accounts, branchId);
  const show = bill.showBankDetails ?? settings.bank.showOnInvoiceByDefault;
  return { accounts, account, show };
}

/**
 * What a new invoice says of the bank. The server knows one usual account, which another branch may keep for itself: then this
 * one names its own, or none.
 */
export function bankToSend(
  bill: BankChoice & Pick<OpenBill, "docType" | "saved">,
  settings: SettingsBundle,
  branchId: string | undefined,
): Partial<BankChoice> {
  if (bill.docType !== "invoice" || issuedOf(bill)) return {};
  const { account, show } = invoiceBankOf(bill, settings, branchId);
  if (!show) return {};
  if (account) return { bankAccountId: account.id };
  return invoiceBankAccounts(settings.moneyAccounts, null).length > 0 ? { showBankDetails: false } : {};
}

/**
 * Whether the invoice is to say something else about the bank than the counter's own books can, which print the branch's
 * usual account. An estimate may keep the account to itself without anybody having said so.
 */
export function hasOwnBank(
  bill: BankChoice & Pick<OpenBill, "estimateId">,
  settings: SettingsBundle,
): boolean {
  const { deviceBranchId } = branchViewStore.getState();
  const [own, usual] = [bill, USUAL].map((one) => invoiceBankOf(one, settings, deviceBranchId ?? undefined));
  if (!own || !usual) return false;
  if (own.show) return own.account !== usual.account;
  return usual.show && usual.account !== null && !bill.estimateId;
}
