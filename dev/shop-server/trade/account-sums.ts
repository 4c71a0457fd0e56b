import type { AccountResponse, AccountType } from "#shared/accounting/accounts.ts";
import { accountSplitsByRate, type RateRow } from "#shared/accounting/rate-ledgers.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { StatementComputedLine, StatementNode } from "#shared/reports/statements.ts";
import { businessDate, financialYearStartYear } from "#shared/rules/business-date.ts";
import type { Entry, Line } from "../books.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import type { Shop } from "../store.ts";

/** The books of the branches in view, oldest first. */
export const entriesOf = (call: Call): Entry[] => call.inView(call.shop.books.all());

export const between = (entries: readonly Entry[], from: string, to: string) =>
  entries.filter(({ date }) => date >= from && date <= to);

interface Sides {
  debit: Paise;
  credit: Paise;
}
const NOTHING: Sides = { debit: 0n, credit: 0n };
export const net = ({ debit, credit }: Sides) => debit - credit;

/** What an account, a group or a computed line moved. */
export type Moved = (key: string) => Sides;

/** The row below its account that a line sums into; a tax account of one half names half the rate. */
function rateRowOf(account: AccountResponse, { source }: Entry, line: Line): RateRow {
  const { taxHead } = account;
  const rate = Number(line.gstRate ?? 0) / (taxHead && !taxHead.endsWith("_igst") ? 2 : 1);
  return {
    rate: rate > 0 ? String(rate) : null,
    kind: taxHead ? null : (line.supplyKind ?? null),
    returns: !taxHead && source.type.startsWith("sales_return"),
    untagged: !line.supplyKind,
  };
}

const rateKey = (accountId: string, { rate, kind, returns }: RateRow) =>
  [accountId, rate ?? "", kind ?? "", returns ? "r" : "s"].join(":");

/** A computed line takes its part out of the account and the groups above it. */
export function sumUp(
  { shop }: Call,
  entries: Entry[],
  computedLine: (account: AccountResponse, entry: Entry) => StatementComputedLine | null = () => null,
): Moved {
  const sums = new Map<string, Sides>();
  for (const entry of entries) {
    for (const line of entry.lines) {
      const account = shop.accounts.find(line.accountId);
      const add = (key: string) => {
        const sides = sums.get(key) ?? { debit: 0n, credit: 0n };
        sums.set(key, sides);
        if (line.paise > 0n) sides.debit += line.paise;
        else sides.credit -= line.paise;
      };
      const first = computedLine(account, entry) ?? account.id;
      for (let key: string | null = first; key; key = shop.accounts.get(key)?.parentId ?? null) add(key);
      if (first === account.id && accountSplitsByRate(account))
        add(rateKey(account.id, rateRowOf(account, entry, line)));
    }
  }
  return (key) => sums.get(key) ?? NOTHING;
}

export const isResult = ({ type }: AccountResponse) => !["asset", "liability", "equity"].includes(type);
export const yearStartOf = (day: string) => `${financialYearStartYear(day)}-04-01`;

/** The balances at the end of a day, today's at first: what earlier years earned is no account's any more. */
export function balancesOf(call: Call, asOf = businessDate(call.now)): Moved {
  const start = yearStartOf(asOf);
  return sumUp(call, between(entriesOf(call), "", asOf), (account, { date }) =>
    isResult(account) && date < start ? "profitEarlier" : null,
  );
}

/** The groups at the top of the chart. */
export const topGroups = ({ shop }: Call, ...types: AccountType[]) =>
  types.flatMap((type) => shop.accounts.all().filter((group) => !group.parentId && group.type === type));

const node = {
  accountId: null,
  code: null,
  name: null,
  computed: null,
  parentKey: null,
  depth: 0,
  rate: null,
};

/** What an account comes to at each rate, where the shop shows its ledgers so and the account has any rate. */
function rateLines(call: Call, account: AccountResponse, carries: (key: string) => boolean, depth: number) {
  if (!call.settings.accounting.rateLedgers?.on || !accountSplitsByRate(account)) return [];
  const rows = new Map<string, RateRow>();
  for (const entry of entriesOf(call)) {
    for (const line of entry.lines) {
      if (line.accountId !== account.id) continue;
      const row = rateRowOf(account, entry, line);
      rows.set(rateKey(account.id, row), row);
    }
  }
  if ([...rows.values()].every(({ untagged }) => untagged)) return [];
  const { id: accountId, code, name } = account;
  const shown = [...rows].filter(([key]) => carries(key));
  return sortedBy(shown, ([, { rate }]) => Number(rate ?? 0)).map(
    ([key, rate]): StatementNode => ({
      ...{ ...node, key, kind: "rate", accountId, code, name, rate, parentKey: accountId, depth },
    }),
  );
}

/** What stands below a group, as far as it carries something; groups come before their members. */
export function linesBelow(
  call: Call,
  groupId: string,
  carries: (key: string) => boolean,
  depth = 0,
): StatementNode[] {
  const members = call.shop.accounts.all().filter(({ id, parentId }) => parentId === groupId && carries(id));
  return sortedBy(members, ({ code }) => code).flatMap((account) => {
    const { id, code, name, isGroup } = account;
    return [
      {
        ...{ ...node, key: id, kind: isGroup ? "group" : "account", accountId: id },
        ...{ code, name, parentKey: depth === 0 ? null : groupId, depth },
      },
      ...linesBelow(call, id, carries, depth + 1),
      ...rateLines(call, account, carries, depth + 1),
    ];
  });
}

export const computedNode = (computed: StatementComputedLine): StatementNode => ({
  ...node,
  key: computed,
  kind: "computed",
  computed,
});

/** What a section comes to: its outermost lines, since a group already holds its members. */
export const sectionSum = (lines: StatementNode[], paiseOf: (line: StatementNode) => Paise) =>
  lines.reduce((sum, line) => (line.depth === 0 ? sum + paiseOf(line) : sum), 0n);

export const isCreditNormal = (type: AccountType) => ["liability", "equity", "income"].includes(type);

export function withBalance(shop: Shop, account: AccountResponse, moved: Moved): AccountWithBalance {
  const paise = net(moved(account.id));
  const balance = toRupees(paise < 0n ? -paise : paise);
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
