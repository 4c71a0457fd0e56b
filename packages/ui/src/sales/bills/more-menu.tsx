/*
 * Draws an icon button that toggles a popover menu of the entries it is given. The open flag lives
 * here and drives both the button's aria-expanded and the popover, which is anchored to the button
 * through the ref.
 */
import { useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface BillMoreMenuProps {
  items: readonly MenuEntry[];
  /** "billing.bills.row-more", for its "-btn" and its "-menu". */
  guide: string;
  className?: string;
}

/** What is seldom done with a bill. */
export function BillMoreMenu({ items, guide, className }: BillMoreMenuProps) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const label = translate("billing.bills.moreActions");
  // Stands after the hooks, which React needs to run in the same order on each render. With no
  // entries neither the button nor the menu is drawn.
  if (items.length === 0) return null;
  return (
    <>
      <button
        ref={buttonRef}
        type="button"
        title={label}
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={open}
        className={classList(ICON_BUTTON_CLASS, "aria-expanded:bg-press", className)}
        onClick={() => setOpen(!open)}
        {...guideId(`${guide}-btn`)}
      >
        <Icon name="moreH" />
      </button>
      <MenuPopover
        anchorRef={buttonRef}
        open={open}
        onClose={() => setOpen(false)}
        label={label}
        guide={`${guide}-menu`}
        items={items}
      />
    </>
  );
}
