import type { QueryClient } from "@tanstack/react-query";
import { useStore } from "zustand";
import type { Branch } from "#shared/commerce/branches.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import type { MeResponse } from "#shared/session/session.ts";
import { api } from "#ui/api/endpoints.ts";
import { meQueryKey } from "#ui/session/keys.ts";
import { useMe } from "#ui/session/me.ts";
import { type BranchViewState, branchViewStore } from "./branch-view.ts";
import { useBranches } from "./branches.ts";
import { readOf } from "./reads.ts";

/** The branches that are open, and those of them in which this person works. */
interface OpenBranches {
  branches: readonly Branch[];
  own: readonly Branch[];
}

function openBranches(all: readonly Branch[] = [], allowed: readonly string[] = []): OpenBranches {
  const branches = all.filter((branch) => branch.isActive);
  return { branches, own: branches.filter((branch) => allowed.includes(branch.id)) };
}

export const useOpenBranches = () =>
  openBranches(useBranches().data?.branches, useMe().data?.branchIds ?? undefined);

/** The branch that this counter or person works in: where documents are made and money is received. */
export function useCurrentBranch(): { here: Branch | null; branches: readonly Branch[] } {
  const view = useStore(branchViewStore);
  const open = useOpenBranches();
  return { here: branchHere(view, open), branches: open.branches };
}

function branchHere({ deviceBranchId, selection }: BranchViewState, { branches, own }: OpenBranches) {
  // A counter never stands in for another branch, not even when its own is closed.
  if (deviceBranchId) return branches.find(({ id }) => id === deviceBranchId) ?? null;
  const chosen = selection === ALL_BRANCHES ? undefined : own.find((branch) => branch.id === selection);
  const only = own.length === 1 ? own[0] : undefined;
  return chosen ?? only ?? null;
}

/** Its id. A counter knows its own by itself, also before the branches are read and while they cannot be. */
export function useCurrentBranchId(): string | undefined {
  const { deviceBranchId } = useStore(branchViewStore);
  const { here } = useCurrentBranch();
  return deviceBranchId ?? here?.id;
}

/** The same where nothing is drawn. */
export function currentBranchIdNow(queryClient: QueryClient): string | undefined {
  const view = branchViewStore.getState();
  const all = queryClient.getQueryData(readOf(api.branches.list).queryKey);
  const me = queryClient.getQueryData<MeResponse | null>(meQueryKey);
  return view.deviceBranchId ?? branchHere(view, openBranches(all?.branches, me?.branchIds ?? undefined))?.id;
}
