import { useState } from "react";
import { useEffectiveBranchId } from "#ui/data/branch-view.ts";

/** What was read last: it stays in view while something else is being read, but never under another branch's name. */
export function useLastKnown<Value>(value: Value | undefined, isPending: boolean): Value | undefined {
  const branch = useEffectiveBranchId();
  const [known, setKnown] = useState({ value, branch });
  if (value !== undefined && value !== known.value) setKnown({ value, branch });
  if (!isPending) return value;
  return known.branch === branch ? known.value : undefined;
}
