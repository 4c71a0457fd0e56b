import { useStore } from "zustand";
import type { Branch } from "#shared/commerce/branches.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { useMe } from "#ui/session/me.ts";
import { branchViewStore } from "./branch-view.ts";
import { useBranches } from "./branches.ts";

/** The branches that are open, and those of them in which this person works. */
export function useOpenBranches(): { branches: readonly Branch[]; own: readonly Branch[] } {
  const branches = (useBranches().data?.branches ?? []).filter((branch) => branch.isActive);
  const allowed = useMe().data?.branchIds ?? [];
  return { branches, own: branches.filter((branch) => allowed.includes(branch.id)) };
}

/** The branch that this counter or person works in: where documents are made and money is received. */
export function useCurrentBranch(): { here: Branch | null; branches: readonly Branch[] } {
  const { deviceBranchId, selection } = useStore(branchViewStore);
  const { branches, own: open } = useOpenBranches();

  // A counter never stands in for another branch, not even when its own is closed.
  if (deviceBranchId) return { here: branches.find(({ id }) => id === deviceBranchId) ?? null, branches };
  const chosen = selection === ALL_BRANCHES ? undefined : open.find((branch) => branch.id === selection);
  const only = open.length === 1 ? open[0] : undefined;
  return { here: chosen ?? only ?? null, branches };
}

/** Its id. A counter knows its own by itself, also before the branches are read and while they cannot be. */
export function useCurrentBranchId(): string | undefined {
  const { deviceBranchId } = useStore(branchViewStore);
  const { here } = useCurrentBranch();
  return deviceBranchId ?? here?.id;
}
