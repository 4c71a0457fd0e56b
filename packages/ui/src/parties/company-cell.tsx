import { TableCell } from "#ui/kit/list/table.tsx";

interface CompanyCellProps {
  party: { companyName: string | null; gstin: string | null };
}

/** For which business a party stands, with its GST number. */
export const CompanyCell = ({ party: { companyName, gstin } }: CompanyCellProps) => (
  <TableCell title={companyName ?? undefined}>
    <div className="truncate text-ink-2">{companyName || "-"}</div>
    {gstin && <div className="truncate text-label text-ink-3">{gstin}</div>}
  </TableCell>
);
