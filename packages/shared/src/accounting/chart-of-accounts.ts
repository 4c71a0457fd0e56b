/*
 * Builds trees from a flat list of accounts linked by `parentId`. `byParent` indexes the children
 * for the walks down, which list the chart and the possible parent groups with their depth;
 * `pathUp` follows parents upwards, which ties groups to kinds of money account. Nothing is stored
 * between calls, and the lists passed in are not changed.
 */
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { AccountResponse, AccountType, BalanceDirection } from "./accounts.ts";
import {
  MONEY_ACCOUNT_KINDS,
  MONEY_ACCOUNT_PARENT_CODES,
  type MoneyAccountBundle,
  type MoneyAccountKind,
} from "./money-accounts.ts";

type TreeAccount = Pick<AccountResponse, "id" | "parentId" | "isGroup">;
type ChartAccount = TreeAccount &
  Pick<AccountResponse, "name" | "type"> & { balance: string; direction: BalanceDirection };

export interface ChartItem<Account> {
  account: Account;
  depth: number;
}

export interface ChartSection<Account> {
  key: string;
  /** Null for the accounts of a type that stand under no group. */
  group: Account | null;
  type: AccountType;
  total: string;
  direction: BalanceDirection;
  items: ChartItem<Account>[];
}

/** The accounts under each account's id, and those without a parent in the list under null. */
function byParent<Account extends TreeAccount>(accounts: readonly Account[]): Map<string | null, Account[]> {
  const ids = new Set(accounts.map((account) => account.id));
  const children = new Map<string | null, Account[]>();
  for (const account of accounts) {
    // A parent that is not in the list counts as none, so its accounts move to the top and are not
    // lost.
    const parentId = account.parentId && ids.has(account.parentId) ? account.parentId : null;
    children.set(parentId, [...(children.get(parentId) ?? []), account]);
  }
  return children;
}

export function chartOfAccountsSections<Account extends ChartAccount>(
  accounts: readonly Account[],
  typeOrder: readonly AccountType[],
): ChartSection<Account>[] {
  const children = byParent(accounts);
  const itemsUnder = (group: Account, depth: number): ChartItem<Account>[] =>
    (children.get(group.id) ?? []).flatMap((account) => {
      if (!account.isGroup) return [{ account, depth }];
      const [only, ...others] = children.get(account.id) ?? [];
      // A group whose one child is an ordinary account of the same name would show that name
      // twice; the account takes its place at the same depth.
      const isFolded = only && others.length === 0 && !only.isGroup && only.name === account.name;
      return isFolded ? [{ account: only, depth }] : [{ account, depth }, ...itemsUnder(account, depth + 1)];
    });

  const roots = children.get(null) ?? [];
  // Only types in `typeOrder` give sections. A root is filed by its own type, and what stands
  // under a group follows it whatever its type.
  return typeOrder.flatMap((type) => {
    const own = roots.filter((account) => account.type === type);
    const groups = own
      .filter((account) => account.isGroup)
      .map((group) => ({
        key: group.id,
        group,
        type,
        total: group.balance,
        direction: group.direction,
        items: itemsUnder(group, 0),
      }));
    const loose = own.filter((account) => !account.isGroup);
    const [first] = loose;
    if (!first) return groups;
    const items = loose.map((account) => ({ account, depth: 0 }));
    return [...groups, { key: `type:${type}`, group: null, type, ...netOf(loose, first.direction), items }];
  });
}

/**
 * Adds up in paise as bigint, so nothing is rounded. Amounts on `side` count as plus, the others
 * as minus, and a negative net changes sides: with debit as `side`, 5000.00 debit and 8000.00
 * credit give 3000.00 credit. A net of zero stays on `side`.
 */
function netOf(accounts: readonly ChartAccount[], side: BalanceDirection) {
  const net = accounts.reduce((sum, { balance, direction }) => {
    const paise = toPaiseSigned(balance);
    return direction === side ? sum + paise : sum - paise;
  }, 0n);
  const otherSide: BalanceDirection = side === "debit" ? "credit" : "debit";
  return net < 0n
    ? { total: toRupees(-net), direction: otherSide }
    : { total: toRupees(net), direction: side };
}

type ParentCandidate = TreeAccount & Pick<AccountResponse, "type" | "taxHead" | "isActive">;

/** The groups that an account may be filed under: none of its own, and only of its own kind. */
export function parentGroupChoices<Account extends ParentCandidate>(
  accounts: readonly Account[],
  editing: Pick<AccountResponse, "id" | "type" | "taxHead"> | null,
): ChartItem<Account>[] {
  // Filtering comes first, so an active group under an inactive one has no parent in the list and
  // starts at depth 0.
  const children = byParent(accounts.filter((account) => account.isGroup && account.isActive));
  const fits = (group: Account) =>
    !editing || (group.type === editing.type && group.taxHead === editing.taxHead);
  // The edited group is left out before the walk goes down, so its whole subtree goes with it and
  // no account can end up under itself. A group that does not fit is skipped, but those below it
  // may still be offered.
  const choicesUnder = (parentId: string | null, depth: number): ChartItem<Account>[] =>
    (children.get(parentId) ?? [])
      .filter((group) => group.id !== editing?.id)
      .flatMap((group) => [
        ...(fits(group) ? [{ account: group, depth }] : []),
        ...choicesUnder(group.id, depth + 1),
      ]);
  return choicesUnder(null, 0);
}

type PlacedAccount = Pick<AccountResponse, "id" | "parentId" | "code" | "isGroup" | "isSystem">;
type OwnMoneyAccount = Pick<MoneyAccountBundle, "id" | "kind" | "isSystem">;

/** The accounts above this one, itself first. */
function pathUp<Account extends PlacedAccount>(accounts: readonly Account[], id: string | null | undefined) {
  const unvisited = new Map(accounts.map((account) => [account.id, account]));
  const path: Account[] = [];
  let next = unvisited.get(id ?? "");
  while (next) {
    path.push(next);
    // Ends the walk when parents form a loop, since an account already passed is no longer found.
    unvisited.delete(next.id);
    next = unvisited.get(next.parentId ?? "");
  }
  return path;
}

/**
 * The standard group that a kind of money account is filed under: it stands above those that the shop has. Its code may be
 * another by now, and says something only while the shop has none of the kind.
 */
export function moneyGroupOf<Account extends PlacedAccount>(
  accounts: readonly Account[],
  moneyAccounts: readonly OwnMoneyAccount[],
  kind: MoneyAccountKind,
): Account | undefined {
  const standard = (id: string) => pathUp(accounts, id).find((group) => group.isGroup && group.isSystem);
  // Kinds that share a parent code are taken together. System accounts are sorted to the front, so
  // the group above them wins.
  const own = moneyAccounts
    .filter((account) => MONEY_ACCOUNT_PARENT_CODES[account.kind] === MONEY_ACCOUNT_PARENT_CODES[kind])
    .toSorted((one, other) => Number(other.isSystem) - Number(one.isSystem));
  const above = own.flatMap(({ id }) => standard(id) ?? [])[0];
  const isOfKind = ({ isGroup, isSystem, code }: Account) =>
    isGroup && isSystem && code === MONEY_ACCOUNT_PARENT_CODES[kind];
  // When the shop has such accounts but none stands under a standard group, the result is
  // undefined and the code is not tried.
  return above ?? (own.length === 0 ? accounts.find(isOfKind) : undefined);
}

/** The kinds of money account that a new account under this group is; none for an ordinary account. */
export function moneyKindsForGroup(
  accounts: readonly PlacedAccount[],
  moneyAccounts: readonly OwnMoneyAccount[],
  groupId: string | null | undefined,
): MoneyAccountKind[] {
  const groups = MONEY_ACCOUNT_KINDS.map((kind) => ({
    kind,
    id: moneyGroupOf(accounts, moneyAccounts, kind)?.id,
  }));
  // Goes upwards from the group itself and stops at the nearest match, so a group nested in a
  // standard one gets that one's kinds. Kinds that share a group are returned together.
  for (const { id } of pathUp(accounts, groupId)) {
    const kinds = groups.filter((group) => group.id === id).map(({ kind }) => kind);
    if (kinds.length > 0) return kinds;
  }
  return [];
}
