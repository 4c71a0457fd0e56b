/*
 * Shows an account's net movement as a debit or credit balance, and a voucher's amount as its
 * debit total.
 */
import type { AccountResponse, AccountType } from "#shared/accounting/accounts.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { Shop, Voucher } from "../store.ts";
import { type Moved, net } from "./account-sums.ts";

export const isCreditNormal = (type: AccountType) => ["liability", "equity", "income"].includes(type);

export function withBalance(shop: Shop, account: AccountResponse, moved: Moved): AccountWithBalance {
  const paise = net(moved(account.id));
  const balance = toRupees(paise < 0n ? -paise : paise);
  // The sign picks the side: -500 paise shows as a credit of 5.00. A zero balance goes to the side
  // that is normal for the account's type, so an untouched income account reads as credit.
  const isDebit = paise === 0n ? !isCreditNormal(account.type) : paise > 0n;
  return {
    ...account,
    debit: isDebit ? balance : "0.00",
    credit: isDebit ? "0.00" : balance,
    balance,
    direction: isDebit ? "debit" : "credit",
    roles: [...shop.postingRules].flatMap(([role, id]) => (id === account.id ? role : [])),
  };
}

/**
 * Adding the credits too would count a balanced voucher twice.
 */
export const voucherAmount = (voucher: Voucher) =>
  toRupees(voucher.lines.reduce((sum, line) => sum + toPaise(line.debit), 0n));
