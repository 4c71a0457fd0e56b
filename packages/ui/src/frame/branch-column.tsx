import { translate } from "#ui/i18n/translate.ts";
import { TableCell, TableHeadCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/** Heads the column that a list has while `useBranchLabeler` gives labels. */
export const BranchHeadCell = ({ className }: { className?: string }) => (
  <TableHeadCell className={classList("w-30", className)}>{translate("nav.branch.title")}</TableHeadCell>
);

export const BranchCell = ({ label, className }: { label: string; className?: string }) => (
  <TableCell title={label} className={classList("max-w-30 truncate text-label text-ink-2", className)}>
    {label}
  </TableCell>
);
