import type { ReactNode } from "react";
import { walkFromRow } from "#ui/kit/list/keyboard-rows.ts";
import { TableRow } from "#ui/kit/list/table.tsx";

interface OpenableRowProps {
  onOpen: () => void;
  /** What it leads to is in sight. */
  current?: boolean | undefined;
  children: ReactNode;
}

/** A row that leads somewhere: by a click, or by Enter once the focus is on it. */
export const OpenableRow = ({ onOpen, ...rest }: OpenableRowProps) => (
  <TableRow
    {...rest}
    tabIndex={0}
    className="cursor-default focus-visible:[--back:var(--accent-soft)] focus-visible:[--mark:var(--accent)]"
    onClick={onOpen}
    onKeyDown={walkFromRow}
  />
);
