import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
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
  <section className="flex flex-col gap-3 py-4" {...(guide && guideId(guide))}>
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
    <Table className="[--row-height:2.5rem]" {...(guide && guideId(guide))}>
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

interface RowIconButtonProps {
  icon: IconName;
  label: string;
  onClick: () => void;
  isDanger?: boolean;
  guide?: string;
}

export const RowIconButton = ({ icon, label, onClick, isDanger = false, guide }: RowIconButtonProps) => (
  <button
    type="button"
    className={classList(ICON_BUTTON_CLASS, isDanger && "text-danger-ink! hover:bg-danger-soft!")}
    aria-label={label}
    title={label}
    onClick={onClick}
    {...(guide && guideId(guide))}
  >
    <Icon name={icon} />
  </button>
);
