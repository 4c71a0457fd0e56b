import { type RefObject, useRef } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useDismissOnOutside } from "./popups.ts";
import { focusOn, useReturnFocus } from "./return-focus.ts";
import { usePopoverPosition } from "./use-popover-position.ts";
import { walkMenu } from "./walk-list.ts";

export interface MenuAction {
  kind?: "action";
  /** Also tells the entry from the others. */
  label: string;
  icon?: IconName;
  onSelect: () => void;
  /** Shown, but does nothing. */
  inert?: boolean;
  danger?: boolean;
}

export type MenuEntry = MenuAction | { kind: "heading"; label: string } | { kind: "separator" };

const MENU_WIDTH = 172;
/** What stands beside a label: paddings and icon. */
const LABEL_FRAME = 50;
const LETTER_WIDTH = 7.25;
const MENU_PADDING = 8;
const ENTRY_HEIGHTS = { separator: 7, heading: 24, action: 30 };

interface MenuPopoverProps {
  anchorRef: RefObject<Element | null>;
  open: boolean;
  onClose: () => void;
  label: string;
  guide?: string;
  items: readonly MenuEntry[];
}

/** Stands where it is written, right after its anchor, so that Tab leads into it. */
export function MenuPopover({ open, ...menu }: MenuPopoverProps) {
  return open ? <Menu {...menu} /> : null;
}

function Menu({ anchorRef, onClose, label, guide, items }: Omit<MenuPopoverProps, "open">) {
  const menuRef = useRef<HTMLDivElement>(null);
  const height = items.reduce((sum, item) => sum + ENTRY_HEIGHTS[item.kind ?? "action"], MENU_PADDING);
  const longest = Math.max(...items.map((item) => ("label" in item ? item.label.length : 0)));
  // Only as much wider as the longest label needs: cut short, two entries may read alike.
  const width = Math.max(MENU_WIDTH, LABEL_FRAME + longest * LETTER_WIDTH);
  const style = usePopoverPosition(anchorRef, { width, height });
  useDismissOnOutside(true, onClose, [menuRef, anchorRef], (event) => walkMenu(menuRef.current, event));
  useReturnFocus(menuRef, anchorRef);
  if (!style) return null;

  const choose = (action: MenuAction) => {
    if (action.inert) return;
    // First, so that a dialog that opens now gives the focus back to a control that still exists.
    focusOn(anchorRef);
    action.onSelect();
    onClose();
  };

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keeps clicks from the row that holds the menu, no action.
    <div
      ref={menuRef}
      role="menu"
      tabIndex={-1}
      aria-label={label}
      className="popup appear z-(--z-menu) overflow-y-auto p-1 text-left font-normal"
      style={style}
      onClick={(event) => event.stopPropagation()}
      {...guideId(guide)}
    >
      {items.map((item, index) => {
        if (item.kind === "separator") {
          // biome-ignore lint/suspicious/noArrayIndexKey: a rule has nothing else to tell it apart.
          return <hr key={`rule ${index}`} className="my-[3px] border-line" />;
        }
        if (item.kind === "heading") {
          return (
            <div
              key={item.label}
              role="presentation"
              className="flex h-6 items-center px-2 text-label font-medium text-ink-3"
            >
              {item.label}
            </div>
          );
        }
        return <MenuItem key={item.label} action={item} onChoose={choose} />;
      })}
    </div>
  );
}

function MenuItem({ action, onChoose }: { action: MenuAction; onChoose: (action: MenuAction) => void }) {
  const { label, icon, inert, danger } = action;
  return (
    <PlainButton
      role="menuitem"
      aria-disabled={inert || undefined}
      className={classList("menu-row h-7.5", danger && "menu-row-danger")}
      onClick={() => onChoose(action)}
    >
      {icon && <Icon name={icon} className={classList(!inert && !danger && "text-ink-2")} />}
      <span className="truncate">{label}</span>
    </PlainButton>
  );
}
