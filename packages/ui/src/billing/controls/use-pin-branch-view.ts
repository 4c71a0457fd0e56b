import { useEffect } from "react";
import { branchViewStore } from "#ui/data/branch-view.ts";

/** Bills are rung up in the counter's own branch, whichever one is being looked at. */
export const usePinBranchView = (): void => useEffect(() => branchViewStore.pin(), []);
