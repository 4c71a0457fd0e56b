import { useLayoutEffect } from "react";
import { branchViewStore } from "./branch-view.ts";

/**
 * What a counter writes belongs to its own branch, whichever one is being looked at: numbers, stock and money
 * accounts are then shown from there too.
 */
export function usePinBranchView(isOn = true): void {
  // Before anything is read: it would be read for the other branch first.
  useLayoutEffect(() => (isOn ? branchViewStore.pin() : undefined), [isOn]);
}
