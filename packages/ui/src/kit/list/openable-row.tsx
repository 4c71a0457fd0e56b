import type { ComponentProps } from "react";
import { walkFromRow } from "./keyboard-rows.ts";
import { TableRow } from "./table.tsx";

interface OpenableRowProps extends ComponentProps<typeof TableRow> {
  /** Nothing for a row that leads nowhere, or not for this person. */
  onOpen: (() => void) | undefined;
}

/** A row that leads somewhere: by a click, or by Enter once the focus is on it. */
export const OpenableRow = ({ onOpen, ...rest }: OpenableRowProps) => (
  <TableRow
    {...(onOpen && {
      tabIndex: 0,
      className:
        "cursor-default focus-visible:[--back:var(--accent-soft)] focus-visible:[--mark:var(--accent)]",
      onClick: onOpen,
      onKeyDown: walkFromRow,
    })}
    {...rest}
  />
);
