import type { ComponentProps, ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Button, type ButtonProps } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { Table, TableBody, TableHead, TableHeadCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface TablePartProps {
  title?: string;
  intro?: string;
  /** At the right end, where the table ends. */
  action?: ReactNode;
  guide?: string;
  children?: ReactNode;
}

/** A part of a panel that lists records: what they are, what adds one, and their table. */
export const TablePart = ({ title, intro, action, guide, children }: TablePartProps) => (
  <section className="flex flex-col gap-3 py-4" {...guideId(guide)}>
    <header className="flex items-start gap-4">
      <div className="min-w-0 flex-1">
        {title && <h2 className="text-read font-semibold">{title}</h2>}
        {intro && <p className="max-w-150 text-ink-2">{intro}</p>}
      </div>
      {action}
    </header>
    {children}
  </section>
);

interface SettingsTableProps {
  /** An empty text heads the buttons of the rows. */
  columns: readonly (string | { label: string; align: "right" })[];
  guide?: string;
  /** The rows. */
  children: ReactNode;
}

/** Begins at the edge of the panel, so that its first column stands below the title. */
export const SettingsTable = ({ columns, guide, children }: SettingsTableProps) => (
  <div className="-ml-4">
    <Table className="[--row-height:2.5rem]" {...guideId(guide)}>
      <TableHead>
        <tr>
          {columns.map((column) => {
            const { label, align } =
              typeof column === "string" ? { label: column, align: undefined } : column;
            return (
              <TableHeadCell key={label} align={align}>
                {label}
              </TableHeadCell>
            );
          })}
        </tr>
      </TableHead>
      <TableBody>{children}</TableBody>
    </Table>
  </div>
);

/** In place of a table that is not read yet, or cannot be. */
export const TablePending = (read: ComponentProps<typeof RowsPending>) => (
  <div className="-ml-4">
    <RowsPending {...read} />
  </div>
);

interface RowIconButtonProps extends ComponentProps<typeof IconButton> {
  isDanger?: boolean;
}

export const RowIconButton = ({ isDanger = false, ...button }: RowIconButtonProps) => (
  <IconButton {...button} className={classList(isDanger && "text-danger-ink! hover:bg-danger-soft!")} />
);

interface RowButtonProps extends Omit<ButtonProps, "children"> {
  label: string;
  guide?: string;
}

/** Where a word says more than a picture. */
export const RowButton = ({ label, guide, ...button }: RowButtonProps) => (
  <Button variant="subtle" size="sm" {...button} guide={guide}>
    {label}
  </Button>
);
