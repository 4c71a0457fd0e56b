import { type Query, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useLayoutEffect } from "react";
import { Outlet } from "react-router";
import { useStore } from "zustand";
import type { Branch } from "#shared/commerce/branches.ts";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { branchViewStore, effectiveBranchId } from "#ui/data/branch-view.ts";
import { useBranches } from "#ui/data/branches.ts";
import { useDevice } from "#ui/data/device-state.ts";
import { PRICE_TIER_QUERY_KEYS } from "#ui/data/price-tiers.ts";
import { LEFT_STATE } from "#ui/data/query-client.ts";
import { SETTINGS_QUERY_KEYS } from "#ui/data/settings.ts";
import { meQueryKey } from "#ui/session/keys.ts";
import { useMe } from "#ui/session/me.ts";

/** Of the counter or the person, whichever branch is looked at. */
export const BRANCH_KEPT_QUERY_FAMILIES = ["device", "first-run", "counter", "account", LEFT_STATE];

/** Read again, but kept on the screen: the choice of branches and every bill rest on them. */
const REREAD_QUERY_KEYS = [["branches"], meQueryKey, SETTINGS_QUERY_KEYS.bundle, PRICE_TIER_QUERY_KEYS.all];

const keptFamilies: readonly unknown[] = [...BRANCH_KEPT_QUERY_FAMILIES, ...REREAD_QUERY_KEYS.flat()];

const isOfBranch = ({ queryKey }: Query) => !keptFamilies.includes(queryKey[0]);

/** What was read for another branch must not stay on the screen. */
function forgetOtherBranch(queryClient: QueryClient): void {
  for (const query of queryClient.getQueryCache().findAll({ predicate: isOfBranch })) query.reset();
  for (const queryKey of REREAD_QUERY_KEYS) void queryClient.invalidateQueries({ queryKey });
  // With the branch the screen may change too: the one that is left goes first, and asks nothing more.
  setTimeout(() => {
    const isUnasked = ({ state }: Query) => state.status === "pending" && state.fetchStatus === "idle";
    void queryClient.refetchQueries({
      type: "active",
      predicate: (query) => isOfBranch(query) && isUnasked(query),
    });
  });
}

/** The branch to look at when the chosen one cannot be; null leaves the choice as it is. */
function replacementBranch(
  allowed: readonly Branch[],
  { selection, deviceBranchId }: { selection: string | null; deviceBranchId: string | null },
): string | null {
  const isKept =
    selection === ALL_BRANCHES ? allowed.length > 1 : allowed.some((branch) => branch.id === selection);
  if (isKept) return null;
  const own = allowed.find((branch) => branch.id === deviceBranchId);
  return (own ?? allowed.find((branch) => branch.isTrading) ?? allowed[0])?.id ?? null;
}

/** Keeps the viewed branch among those that the person may see, and what was read with it. */
function useBranchSelectionSync(): void {
  const queryClient = useQueryClient();
  const branches = useBranches().data?.branches;
  const branchIds = useMe().data?.branchIds;
  const selection = useStore(branchViewStore, (state) => state.selection);
  const deviceBranchId = useDevice(({ branchId }) => branchId) ?? null;

  useEffect(() => {
    let known = effectiveBranchId(branchViewStore.getState());
    return branchViewStore.subscribe((state) => {
      const shown = effectiveBranchId(state);
      if (shown === known) return;
      known = shown;
      forgetOtherBranch(queryClient);
    });
  }, [queryClient]);

  const isOneOfSeveral = (branches?.filter((branch) => branch.isActive).length ?? 0) > 1;
  const ownName = isOneOfSeveral ? branches?.find(({ id }) => id === deviceBranchId)?.name : null;

  // Before anything is read: it may be for the branch that is written to.
  useLayoutEffect(() => branchViewStore.setDeviceBranch(deviceBranchId, ownName), [deviceBranchId, ownName]);

  useEffect(() => {
    if (!branches || !branchIds) return;
    const active = branches.filter((branch) => branch.isActive);
    if (active.length < 2) return branchViewStore.clearSelection();
    const allowed = active.filter((branch) => branchIds.includes(branch.id));
    const replacement = replacementBranch(allowed, { selection, deviceBranchId });
    if (replacement) branchViewStore.setSelection(replacement);
  }, [branches, branchIds, selection, deviceBranchId]);
}

/**
 * Around all frames, not in one of them: who leaves a billing screen for the settings changes frame and branch
 * at once, and nobody would notice the second.
 */
export function BranchView() {
  useBranchSelectionSync();
  return <Outlet />;
}
