import type { BranchSharing } from "#shared/commerce/branches.ts";
import type { Call } from "../call.ts";
import { conflict } from "../refusal.ts";
import type { Shop } from "../store.ts";

export interface Owned {
  ownerBranchId?: string | null | undefined;
}

/** Whose a record made at this branch is: null where the branches share one list. */
export const ownerOf = (
  { shop }: Call,
  list: keyof Pick<BranchSharing, "items" | "customers" | "suppliers">,
  branchId: string,
) => ({ ownerBranchId: shop.sharing[list] === "separate" ? branchId : null });

/** What the branches share, and what one of these keeps for itself. */
export const isListedAt = (branches: readonly string[], { ownerBranchId }: Owned) =>
  !ownerBranchId || branches.includes(ownerBranchId);

export const listedHere = <Row extends Owned>({ viewedBranches }: Call, rows: readonly Row[]): Row[] =>
  rows.filter((row) => isListedAt(viewedBranches, row));

/** Two records that nobody ever sees on one list may be called alike. */
export const shareList = (one: Owned, other: Owned) =>
  !one.ownerBranchId || !other.ownerBranchId || one.ownerBranchId === other.ownerBranchId;

export function refuseUnlisted({ branches }: Shop, branchId: string, record: Owned & { name: string }): void {
  if (!isListedAt([branchId], record))
    throw conflict(`${record.name} is not on the list of ${branches.find(branchId).name}`);
}
