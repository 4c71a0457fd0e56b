import {
  eligibleMoneyAccounts,
  type MoneyDirection,
  type MoneyMethod,
  resolveMoneyAccount,
} from "#shared/accounting/money-accounts.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { useCurrentBranchId } from "#ui/data/current-branch.ts";
import { useSettings } from "#ui/data/settings.ts";

type Accounts = Pick<SettingsBundle, "moneyAccounts" | "accounting">;

/**
 * The account that a payment names: the one chosen for it, else the one that the window says it goes to. Where no account
 * fits the branch, the server books the money as it does without being told.
 */
export function bookedAccount(
  { moneyAccounts, accounting }: Accounts,
  branchId: string | undefined,
  direction: MoneyDirection,
  method: MoneyMethod,
  chosen: string | null | undefined,
): string | undefined {
  if (moneyAccounts.some(({ id, isActive }) => id === chosen && isActive)) return chosen ?? undefined;
  const usual = resolveMoneyAccount(moneyAccounts, accounting.moneyRouting, branchId, direction, method);
  const fits = eligibleMoneyAccounts(moneyAccounts, branchId, direction, method).some((one) => one === usual);
  // Whoever works for several branches has not said whose money it is.
  const isOfUnknownBranch = !branchId && usual?.branchId;
  return fits && !isOfUnknownBranch ? usual?.id : undefined;
}

export function useBookedAccount(direction: MoneyDirection) {
  const settings = useSettings();
  const branchId = useCurrentBranchId();
  return (method: MoneyMethod, chosen: string | null | undefined) =>
    bookedAccount(settings, branchId, direction, method, chosen);
}
