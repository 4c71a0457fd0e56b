import type { AccountResponse, AccountType } from "#shared/accounting/accounts.ts";
import { type Paise, toRupees } from "#shared/money/paise.ts";
import type { AccountWithBalance } from "#shared/reports/accounting-overview.ts";
import type { StatementComputedLine, StatementNode } from "#shared/reports/statements.ts";
import type { Entry } from "../books.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import type { Shop } from "../store.ts";

/** The books of the branches in view, oldest first. */
export function entriesOf({ shop, viewedBranches }: Call): Entry[] {
  return shop.books.all().filter(({ branchId }) => viewedBranches.includes(branchId));
}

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
      const first = computedLine(account, entry) ?? account.id;
      for (let key: string | null = first; key; key = shop.accounts.get(key)?.parentId ?? null) {
        const sides = sums.get(key) ?? { debit: 0n, credit: 0n };
        sums.set(key, sides);
        if (line.paise > 0n) sides.debit += line.paise;
        else sides.credit -= line.paise;
      }
    }
  }
  return (key) => sums.get(key) ?? NOTHING;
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

/** What stands below a group, as far as it carries something; groups come before their members. */
export function linesBelow(
  call: Call,
  groupId: string,
  carries: (key: string) => boolean,
  depth = 0,
): StatementNode[] {
  const members = call.shop.accounts.all().filter(({ id, parentId }) => parentId === groupId && carries(id));
  return sortedBy(members, ({ code }) => code).flatMap(({ id, code, name, isGroup }) => [
    {
      ...{ ...node, key: id, kind: isGroup ? "group" : "account", accountId: id },
      ...{ code, name, parentKey: depth === 0 ? null : groupId, depth },
    },
    ...linesBelow(call, id, carries, depth + 1),
  ]);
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
