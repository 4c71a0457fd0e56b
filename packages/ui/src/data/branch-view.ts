import { useStore } from "zustand";
import { createStore } from "zustand/vanilla";
import { ALL_BRANCHES } from "#shared/server/headers.ts";
import { readStored, writeStored } from "#ui/lib/stored.ts";

/** Which branch the page looks at. */
export interface BranchViewState {
  /** A branch id, "all", or null while none is chosen. */
  readonly selection: string | null;
  /** The branch in which this counter is enrolled. */
  readonly deviceBranchId: string | null;
  /** Its name, in a shop with several. */
  readonly deviceBranchName: string | null;
  /** How many open screens hold the view at the counter's own branch. */
  readonly pinned: number;
}

const STORAGE_KEY = "tobrenk.branchView";

const store = createStore<BranchViewState>(() => ({
  selection: readStored(STORAGE_KEY),
  deviceBranchId: null,
  deviceBranchName: null,
  pinned: 0,
}));

function setSelection(selection: string | null) {
  if (selection === store.getState().selection) return;
  writeStored(STORAGE_KEY, selection);
  store.setState({ selection });
}

export const branchViewStore = {
  ...store,
  setSelection,
  clearSelection: () => setSelection(null),
  setDeviceBranch(deviceBranchId: string | null, deviceBranchName: string | null = null) {
    const now = store.getState();
    if (deviceBranchId === now.deviceBranchId && deviceBranchName === now.deviceBranchName) return;
    store.setState({ deviceBranchId, deviceBranchName });
  },
  /** Holds the view at the counter's own branch until the answer is called. */
  pin() {
    store.setState(({ pinned }) => ({ pinned: pinned + 1 }));
    return () => store.setState(({ pinned }) => ({ pinned: Math.max(pinned - 1, 0) }));
  },
};

export function effectiveBranchId({ selection, deviceBranchId, pinned }: BranchViewState): string | null {
  return deviceBranchId && pinned > 0 ? deviceBranchId : selection;
}

/** What is written on a counter belongs to the counter's branch, whatever is being looked at. */
export function branchForRequest(method: string): string | null {
  const state = store.getState();
  const writes = ["POST", "PUT", "PATCH", "DELETE"].includes(method.toUpperCase());
  return (writes && state.deviceBranchId) || effectiveBranchId(state);
}

/**
 * True while what is shown belongs to another branch than what would be written: a recount or the start
 * of a series would then save a wrong figure.
 */
export function writesToAnotherBranch(state: BranchViewState): boolean {
  const shown = effectiveBranchId(state);
  return Boolean(state.deviceBranchId && shown && shown !== state.deviceBranchId);
}

/** Where to look for what was just saved, when the next screen shows another branch. */
export function branchOutOfSight(): string | null {
  const { selection, deviceBranchId, deviceBranchName } = store.getState();
  const isInSight = !selection || selection === ALL_BRANCHES || selection === deviceBranchId;
  return isInSight ? null : deviceBranchName;
}

/** The name of the counter's own branch, in a shop with several. */
export const useOwnBranchName = () => useStore(branchViewStore, ({ deviceBranchName }) => deviceBranchName);

/** The name of the counter's own branch while a screen is held there, since the shop has others. */
export const useHeldBranchName = () =>
  useStore(branchViewStore, ({ pinned, deviceBranchName }) => (pinned > 0 ? deviceBranchName : null));

export const useEffectiveBranchId = () => useStore(branchViewStore, effectiveBranchId);
export const useViewsAllBranches = () => useEffectiveBranchId() === ALL_BRANCHES;
export const useWritesToAnotherBranch = () => useStore(branchViewStore, writesToAnotherBranch);
