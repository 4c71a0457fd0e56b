import type { AccountResponse } from "#shared/accounting/accounts.ts";
import type { MoneyAccountKind } from "#shared/accounting/money-accounts.ts";
import type { PostingRole } from "#shared/accounting/posting-rules.ts";
import type { NewAccountKind } from "#ui/paths/accounting.ts";

/** The account that collects what each kind of party owes or is owed. */
export const PARTY_CONTROL_ROLES = {
  customer: "accounts_receivable",
  supplier: "accounts_payable",
  salesperson: "commission_payable",
} as const satisfies Partial<Record<NewAccountKind, PostingRole>>;
type PartyKind = keyof typeof PARTY_CONTROL_ROLES;
export type LedgerKind = Exclude<NewAccountKind, PartyKind>;

export const isPartyKind = (kind: NewAccountKind): kind is PartyKind => kind in PARTY_CONTROL_ROLES;

export interface GroupRule {
  /** By the kinds of money account that stand under the group. */
  accepts: (kinds: readonly MoneyAccountKind[]) => boolean;
  isUsual: (group: Pick<AccountResponse, "type" | "isSystem">) => boolean;
}

const holds = (kind: MoneyAccountKind): GroupRule => ({
  accepts: (kinds) => kinds.includes(kind),
  isUsual: ({ isSystem }) => isSystem,
});

/** Where an account of each kind may be filed, and where it is filed unless someone says otherwise. */
export const NEW_ACCOUNT_GROUP_RULES: Readonly<Record<LedgerKind, GroupRule>> = {
  bank: holds("bank"),
  cash: holds("cash"),
  other: {
    accepts: (kinds) => !kinds.includes("bank") && !kinds.includes("cash"),
    isUsual: ({ type }) => type === "indirect_expense",
  },
};
