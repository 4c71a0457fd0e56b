import type { LedgerRow } from "#shared/accounting/account-ledgers.ts";
import type { AccountType } from "#shared/accounting/accounts.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import { translate } from "#ui/i18n/translate.ts";

export const isDebitNormal = (type: AccountType) =>
  type === "asset" || type === "cogs" || type.endsWith("expense");

/** What was earned and spent is no account's any more once its year is over. */
export const beginsEachYear = (type: AccountType) => !["asset", "liability", "equity"].includes(type);

/** The side that a balance stands on; below zero it is the other than the account's own. */
export const balanceSide = (balance: string, type: AccountType) =>
  isDebitNormal(type) === toPaiseSigned(balance) >= 0n ? "Dr" : "Cr";

interface LedgerItem {
  row: LedgerRow;
  /** The lines as they came, when one posting was split by rate. */
  parts: readonly LedgerRow[];
}

const sideOf = (row: LedgerRow) => (toPaiseSigned(row.debit) > 0n ? "dr" : "cr");
const sum = (a: string, b: string) => toRupees(toPaiseSigned(a) + toPaiseSigned(b));

/** An account that splits by rate receives one posting as several lines: they are shown as one. */
export function mergeRateSplitRows(rows: readonly LedgerRow[]): LedgerItem[] {
  const items: LedgerItem[] = [];
  for (const row of rows) {
    const item = items.at(-1);
    const last = item?.parts.at(-1) ?? item?.row;
    const isSplit =
      last?.entryId === row.entryId && sideOf(last) === sideOf(row) && (last.rate ?? row.rate) !== null;
    if (!item || !isSplit) {
      items.push({ row, parts: [] });
      continue;
    }
    items[items.length - 1] = {
      row: {
        ...item.row,
        debit: sum(item.row.debit, row.debit),
        credit: sum(item.row.credit, row.credit),
        runningBalance: row.runningBalance,
        rate: null,
      },
      parts: [...(item.parts.length > 0 ? item.parts : [item.row]), row],
    };
  }
  return items;
}

type GroupedAccount = Pick<AccountWithBalance, "roles" | "type">;

/** The accounts as people look for them; each stands in the first group that it fits. */
export function groupLedgerAccounts<Account extends GroupedAccount>(accounts: readonly Account[]) {
  const groups = [
    translate("accounting.ledger.groupBankCash"),
    translate("accounting.ledger.groupReceivablePayable"),
    translate("accounting.ledger.groupIncome"),
    translate("accounting.ledger.groupExpenses"),
    translate("accounting.ledger.groupOther"),
  ].map((label) => ({ label, rows: [] as Account[] }));
  for (const account of accounts) groups[ledgerGroupOf(account)]?.rows.push(account);
  return groups.filter(({ rows }) => rows.length > 0);
}

function ledgerGroupOf({ roles, type }: GroupedAccount): number {
  if (roles.includes("cash") || roles.includes("bank")) return 0;
  if (roles.includes("accounts_receivable") || roles.includes("accounts_payable")) return 1;
  if (type === "income") return 2;
  return type === "cogs" || type.endsWith("expense") ? 3 : 4;
}
