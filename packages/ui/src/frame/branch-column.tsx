import { translate } from "#ui/i18n/translate.ts";
import { TableCell, TableHeadCell } from "#ui/kit/list/table.tsx";

/** Heads the column that a list has while `useBranchLabeler` gives labels. */
export const BranchHeadCell = () => (
  <TableHeadCell className="w-30">{translate("nav.branch.title")}</TableHeadCell>
);

export const BranchCell = ({ label }: { label: string }) => (
  <TableCell title={label} className="max-w-30 truncate text-label text-ink-2">
    {label}
  </TableCell>
);
