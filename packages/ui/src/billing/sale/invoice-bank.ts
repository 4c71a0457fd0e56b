import { invoiceBankAccount, invoiceBankAccounts } from "#shared/accounting/money-accounts.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import type { OpenBill } from "./open-bill.ts";

type BankChoice = Pick<OpenBill, "showBankDetails" | "bankAccountId" | "bankAccountNumber">;

const USUAL: BankChoice = { showBankDetails: null, bankAccountId: null, bankAccountNumber: null };

/** The bank account that an invoice names: the one chosen for it, else that of the saved bill, else the shop's usual. */
export function invoiceBankOf(bill: BankChoice, settings: SettingsBundle) {
  const accounts = invoiceBankAccounts(settings.moneyAccounts);
  const account =
    accounts.find(({ id }) => id === bill.bankAccountId) ??
    accounts.find(({ accountNumber }) => accountNumber === bill.bankAccountNumber) ??
    invoiceBankAccount(accounts);
  const show = bill.showBankDetails ?? settings.bank.showOnInvoiceByDefault;
  return { accounts, account, show };
}

/**
 * Whether the invoice is to say something else about the bank than the counter's own books can, which print the shop's
 * usual account. An estimate may keep the account to itself without anybody having said so.
 */
export function hasOwnBank(
  bill: BankChoice & Pick<OpenBill, "estimateId">,
  settings: SettingsBundle,
): boolean {
  const [own, usual] = [invoiceBankOf(bill, settings), invoiceBankOf(USUAL, settings)];
  if (own.show) return own.account !== usual.account;
  return usual.show && usual.account !== null && !bill.estimateId;
}
