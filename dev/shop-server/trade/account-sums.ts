import type { AccountResponse, AccountType } from "#shared/accounting/accounts.ts";
import { type Paise, toPaise } from "#shared/money/paise.ts";
import type { StatementComputedLine, StatementNode } from "#shared/reports/statements.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import { type BookEntry, fullJournal } from "./full-journal.ts";

/** The books of the branches in view. */
export const entriesOf = ({ shop, viewedBranches }: Call) =>
  fullJournal(shop).filter(({ branchId }) => viewedBranches.includes(branchId));

export const between = (entries: BookEntry[], from: string, to: string) =>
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
  entries: BookEntry[],
  computedLine: (account: AccountResponse, entry: BookEntry) => StatementComputedLine | null = () => null,
): Moved {
  const sums = new Map<string, Sides>();
  for (const entry of entries) {
    for (const line of entry.lines) {
      const account = shop.accounts.find(line.accountId);
      const first = computedLine(account, entry) ?? account.id;
      for (let key: string | null = first; key; key = shop.accounts.get(key)?.parentId ?? null) {
        const { debit, credit } = sums.get(key) ?? NOTHING;
        sums.set(key, { debit: debit + toPaise(line.debit), credit: credit + toPaise(line.credit) });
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
