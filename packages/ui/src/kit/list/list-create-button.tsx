import { useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { SPLIT_BUTTON_SIZES } from "#ui/kit/button/split-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CaretProps {
  /** Names the caret and its menu. */
  label: string;
  items: readonly MenuEntry[];
  guide: string;
  menuGuide: string;
}

interface ListCreateButtonProps {
  label: string;
  onClick?: () => void;
  guide?: string;
  icon?: IconName;
  /** Further ways to add, in a menu. */
  caret?: CaretProps;
}

/** The way to a new record at the end of a list's tabs; the create key does the same. */
export function ListCreateButton({ label, onClick, guide, icon = "plus", caret }: ListCreateButtonProps) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  // Switched off with what is around it, such as while offline, the button gives the key no work either.
  const create = () => (buttonRef.current?.closest("[inert]") ? false : onClick?.());
  useCreateShortcut(onClick ? create : null);

  const button = (
    <button
      ref={buttonRef}
      type="button"
      className={classList("button button-primary", caret ? SPLIT_BUTTON_SIZES.sm.main : "button-md")}
      onClick={onClick}
      {...guideId(guide)}
    >
      <Icon name={icon} />
      {label}
      <ShortcutKey id="create" />
    </button>
  );
  if (!caret) return button;
  return (
    <div className="inline-flex">
      {button}
      <Caret {...caret} />
    </div>
  );
}

function Caret({ label, items, guide, menuGuide }: CaretProps) {
  const caretRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  return (
    <>
      <button
        ref={caretRef}
        type="button"
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={open}
        className={classList("button button-primary", SPLIT_BUTTON_SIZES.sm.caret)}
        onClick={() => setOpen(!open)}
        {...guideId(guide)}
      >
        <Icon name="chevronDown" />
      </button>
      <MenuPopover
        anchorRef={caretRef}
        open={open}
        onClose={() => setOpen(false)}
        label={label}
        guide={menuGuide}
        items={items}
      />
    </>
  );
}
