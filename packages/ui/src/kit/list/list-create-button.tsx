import { useRef } from "react";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { SPLIT_BUTTON_SIZES } from "#ui/kit/button/split-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { type MenuEntry, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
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
    <PlainButton
      ref={buttonRef}
      className={classList("button button-primary", caret ? SPLIT_BUTTON_SIZES.sm.main : "button-md")}
      onClick={onClick}
      guide={guide}
    >
      <Icon name={icon} />
      {label}
      <ShortcutKey id="create" />
    </PlainButton>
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
  const popover = usePopover();
  return (
    <>
      <PlainButton
        {...popover.button}
        aria-label={label}
        aria-haspopup="menu"
        className={classList("button button-primary", SPLIT_BUTTON_SIZES.sm.caret)}
        guide={guide}
      >
        <Icon name="chevronDown" />
      </PlainButton>
      <MenuPopover {...popover.panel} label={label} guide={menuGuide} items={items} />
    </>
  );
}
