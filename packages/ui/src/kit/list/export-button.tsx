import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { formatCount } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { type ExportFormat, exportFormatItems } from "./export-formats.ts";

/** What the catalogue of rights names for taking a list away as a file. */
export type ExportRight =
  | "accounting.export"
  | "billing.export"
  | "commission.export"
  | "customers.export"
  | "expenses.export"
  | "inventory.export"
  | "purchasing.export"
  | "reports.export";

export interface ExportedList {
  rows?: readonly unknown[];
  isCurrent: boolean;
  hasNextPage?: boolean;
}

interface ExportButtonProps {
  right: ExportRight;
  onExport: (format: ExportFormat) => void;
  disabled?: boolean;
  /** Nothing is exported while its rows answer an earlier question, and the menu says when they are not all. */
  list?: ExportedList;
  total?: number | undefined;
  guide?: string;
  /** "pane" is the smaller one, for panes beside a screen. */
  size?: "list" | "tool" | "pane";
}

/** Not there for people without the right. */
export function ExportButton(props: ExportButtonProps) {
  const mayExport = usePermission(props.right);
  const { onExport, list, guide, size = "list" } = props;
  const label = translate("common.export");
  const isOff = props.disabled || list?.isCurrent === false;
  const popover = usePopover();
  // What was typed a moment ago is asked while the menu is open: the rows would stand under a heading that is not theirs.
  if (popover.open && isOff) popover.close();
  if (!mayExport) return null;
  return (
    <>
      <Button
        {...popover.button}
        variant={size === "list" ? "subtle" : "ghost"}
        size={size === "pane" ? "sm" : "md"}
        disabled={isOff}
        aria-haspopup="menu"
        icon="exportTray"
        guide={guide}
      >
        {label}
        <Icon name="chevronDown" size={12} />
      </Button>
      <MenuPopover
        {...popover.panel}
        label={label}
        guide={guide && `${guide}-menu`}
        items={[...partHeading(props), ...exportFormatItems(onExport)]}
      />
    </>
  );
}

/** "50 of 50,000": only what is loaded is given out. */
function partHeading({ list, total }: ExportButtonProps): MenuEntry[] {
  if (!list?.hasNextPage) return [];
  const shown = formatCount(list.rows?.length ?? 0);
  const label =
    total === undefined ? `1–${shown}` : `${shown} ${translate("reports.of")} ${formatCount(total)}`;
  return [{ kind: "heading", label }];
}
