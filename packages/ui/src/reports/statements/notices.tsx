/*
 * Two small notices for a statement: a warning that its figures cover one branch only, and a chip
 * coloured by whether the sides agree. The chip compares nothing itself; its caller hands it the
 * verdict and the label.
 */
import { useEffectiveBranchId, useViewsAllBranches } from "#ui/data/branch-view.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/** The books of one branch are not the whole business's. */
export function BranchScopeNote({ guide }: { guide: string }) {
  const viewsAll = useViewsAllBranches();
  const branch = useEffectiveBranchId();
  // The hook stands first in the condition so that it runs on every render; behind one of the
  // other operands it could be skipped, which React does not allow.
  if (!useHasMultipleBranches() || !branch || viewsAll) return null;
  return (
    <div {...guideId(guide)}>
      <Note tone="warning">{translate("reports.branchScopeNote")}</Note>
    </div>
  );
}

interface BalanceCheckChipProps {
  balanced: boolean;
  label: string;
  guide: string;
}

/** Whether the two sides of a statement agree. */
export const BalanceCheckChip = ({ balanced, label, guide }: BalanceCheckChipProps) => (
  <span
    className={classList(
      "inline-flex h-7 items-center gap-1.5 px-2 text-label font-medium",
      balanced ? "text-success-ink" : "text-danger-ink",
    )}
    {...guideId(guide)}
  >
    <Icon name={balanced ? "check" : "alertCircle"} />
    {label}
  </span>
);
