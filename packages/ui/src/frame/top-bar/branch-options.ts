import { useStore } from "zustand";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { branchViewStore, effectiveBranchId } from "#ui/data/branch-view.ts";
import { useOpenBranches } from "#ui/data/current-branch.ts";
import { translate } from "#ui/i18n/translate.ts";
import { mayLeaveTyped } from "#ui/kit/record/departure.ts";

/** The branches that can be looked at, and the one that is. */
export function useBranchOptions() {
  const { branches: active, own: allowed } = useOpenBranches();
  const view = useStore(branchViewStore);
  const shown = effectiveBranchId(view);
  const pinned = view.deviceBranchId !== null && view.pinned > 0;

  const allLabel = translate("nav.branch.all");
  const shownBranch = active.find((branch) => branch.id === shown) ?? allowed[0];
  return {
    visible: active.length > 1,
    canSwitch: !pinned && allowed.length > 1,
    pinned,
    shown,
    label: shown === ALL_BRANCHES || !shownBranch ? allLabel : shownBranch.name,
    options: [
      { value: ALL_BRANCHES, label: allLabel },
      ...allowed.map(({ id, name }) => ({ value: id, label: name })),
    ],
    /** What is typed for one branch is not for another. */
    async choose(branch: string) {
      if (branch !== shown && (await mayLeaveTyped())) branchViewStore.setSelection(branch);
    },
  };
}
