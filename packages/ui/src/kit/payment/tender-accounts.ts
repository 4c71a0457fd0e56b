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

/** What a payment carries of its account: `{ method, amount, ...moneyAccountField(id) }`. */
export const moneyAccountField = (moneyAccountId: string | null | undefined): { moneyAccountId?: string } =>
  moneyAccountId ? { moneyAccountId } : {};
