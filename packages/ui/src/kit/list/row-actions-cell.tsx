import type { ReactNode } from "react";
import { TableCell } from "#ui/kit/list/table.tsx";

/** What can be done with a row, shown with the pointer or the focus. A click there opens nothing else. */
export const RowActionsCell = ({ children }: { children: ReactNode }) => (
  <TableCell align="right" onClick={(event) => event.stopPropagation()}>
    <span className="inline-flex items-center justify-end opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100">
      {children}
    </span>
  </TableCell>
);
