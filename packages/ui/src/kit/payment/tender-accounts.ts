import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";

/** The chosen money account of each method; without one the shop's settings decide. */
export type TenderAccounts = Readonly<Partial<Record<MoneyMethod, string | null>>>;

/** The accounts that the payments of an issued document went to. */
export const tenderAccountMap = (
  tenders: readonly { method: MoneyMethod; moneyAccountId?: string | null }[],
): TenderAccounts =>
  Object.fromEntries(
    tenders.flatMap(({ method, moneyAccountId }) => (moneyAccountId ? [[method, moneyAccountId]] : [])),
  );

/** What a payment carries of the choice: `{ method, amount, ...moneyAccountField(accounts, method) }`. */
export function moneyAccountField(
  accounts: TenderAccounts,
  method: MoneyMethod,
): { moneyAccountId?: string } {
  const moneyAccountId = accounts[method];
  return moneyAccountId ? { moneyAccountId } : {};
}
