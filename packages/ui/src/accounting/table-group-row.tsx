import { TableCell, TableRow } from "#ui/kit/list/table.tsx";

/** Heads a group in a table of two columns. */
export const TableGroupRow = ({ label }: { label: string }) => (
  <TableRow group>
    <TableCell colSpan={2}>{label}</TableCell>
  </TableRow>
);
