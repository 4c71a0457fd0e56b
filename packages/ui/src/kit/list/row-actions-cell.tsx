import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";
import { RowName } from "./row-name.ts";
import { TableCell } from "./table.tsx";

/** Class names of what shows with the pointer or the focus on its row. */
export const SEEN_ON_ROW =
  "opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100";

interface RowActionsCellProps {
  /** What the row is called. */
  of: string;
  children: ReactNode;
}

/** What can be done with a row, shown with the pointer or the focus. A click there opens nothing else. */
export const RowActionsCell = ({ of, children }: RowActionsCellProps) => (
  <TableCell align="right" onClick={(event) => event.stopPropagation()}>
    <span className={classList("inline-flex items-center justify-end", SEEN_ON_ROW)}>
      <RowName value={of}>{children}</RowName>
    </span>
  </TableCell>
);
