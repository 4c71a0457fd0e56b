import type { ReactNode, Ref } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { TableCell } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface RowActionProps {
  ref?: Ref<HTMLButtonElement>;
  icon: IconName;
  label: string;
  /** Where the label names the row as well. */
  title?: string | undefined;
  onClick: () => void;
  danger?: boolean;
  disabled?: boolean | undefined;
  guide?: string;
}

export const RowAction = ({ icon, label, danger = false, guide, ...button }: RowActionProps) => (
  <button
    type="button"
    title={label}
    aria-label={label}
    {...button}
    className={classList(ICON_BUTTON_CLASS, danger && "hover:bg-danger-soft hover:text-danger-ink")}
    {...(guide && guideId(guide))}
  >
    <Icon name={icon} />
  </button>
);

/** What can be done with a row, shown with the pointer or the focus. A click there opens nothing else. */
export const RowActionsCell = ({ children }: { children: ReactNode }) => (
  <TableCell align="right" onClick={(event) => event.stopPropagation()}>
    <span className="inline-flex items-center justify-end opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:none)]:opacity-100">
      {children}
    </span>
  </TableCell>
);
