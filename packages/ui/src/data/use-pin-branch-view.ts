import { useEffect } from "react";
import { branchViewStore } from "./branch-view.ts";

/**
 * What a counter writes belongs to its own branch, whichever one is being looked at: numbers, stock and money
 * accounts are then shown from there too.
 */
export function usePinBranchView(isOn = true): void {
  useEffect(() => (isOn ? branchViewStore.pin() : undefined), [isOn]);
}
