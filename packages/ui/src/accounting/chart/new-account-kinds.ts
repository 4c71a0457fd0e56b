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

const BANK_GROUP = "1200";
const CASH_GROUP = "1100";
const EXPENSE_GROUP = "7000";

interface TreeGroup {
  id: string;
  code: string;
  parentId: string | null;
}

/** Whether a group is the one with this code, or stands below it. */
function isUnderCode(group: TreeGroup, code: string, accounts: readonly TreeGroup[]): boolean {
  if (group.code === code) return true;
  const others = accounts.filter(({ id }) => id !== group.id);
  const parent = others.find(({ id }) => id === group.parentId);
  return parent !== undefined && isUnderCode(parent, code, others);
}

export interface GroupRule {
  accepts: (group: TreeGroup, accounts: readonly TreeGroup[]) => boolean;
  /** The code of a group. */
  usual: string;
}

/** Where an account of each kind may be filed, and where it is filed unless someone says otherwise. */
export const NEW_ACCOUNT_GROUP_RULES: Readonly<Record<LedgerKind, GroupRule>> = {
  bank: { accepts: (group, accounts) => isUnderCode(group, BANK_GROUP, accounts), usual: BANK_GROUP },
  cash: { accepts: (group, accounts) => isUnderCode(group, CASH_GROUP, accounts), usual: CASH_GROUP },
  other: {
    accepts: (group, accounts) =>
      ![BANK_GROUP, CASH_GROUP].some((code) => isUnderCode(group, code, accounts)),
    usual: EXPENSE_GROUP,
  },
};
