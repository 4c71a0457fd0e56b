/*
 * Joins a main button to a caret that opens a menu of further actions. SplitButton holds the open
 * state and the refs to the group and the caret; SplitMenu is mounted just while it is open, so
 * its hooks for position, dismissal and focus live as long as the menu does. A chosen entry sends
 * the focus to the caret, closes the menu and then runs its own action.
 */
import { type RefObject, useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { useDismissOnOutside } from "#ui/kit/popover/popups.ts";
import { focusOn, useReturnFocus } from "#ui/kit/popover/return-focus.ts";
import { usePopoverPosition } from "#ui/kit/popover/use-popover-position.ts";
import { walkMenu } from "#ui/kit/popover/walk-list.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

export const SPLIT_MENU_MIN_WIDTH = 210;

export const SPLIT_BUTTON_SIZES = {
  toolbar: { main: "split-main-toolbar", caret: "split-caret-toolbar" },
  sm: { main: "split-main-sm", caret: "split-caret-sm" },
};

export interface SplitAction {
  /** Also tells the entry from the others. */
  label: string;
  icon: IconName;
  hint?: string;
  disabled?: boolean;
  onSelect: () => void;
  guide?: string;
}

interface SplitButtonProps {
  label: string;
  icon?: IconName;
  onClick: () => void;
  /**
   * Three places can be marked for guides: this one is the main button, caretGuide the caret and
   * menuGuide the opened menu.
   */
  guide?: string;
  caretGuide?: string;
  /** Names the caret and its menu. */
  caretLabel: string;
  menuGuide?: string;
  /**
   * The labels serve as React keys, so no two entries of one menu may share a label.
   */
  actions: readonly SplitAction[];
  size?: keyof typeof SPLIT_BUTTON_SIZES;
  /**
   * Becomes part of a class name that both halves get, so that they look like one button.
   */
  variant?: "primary" | "ghost";
  className?: string;
}

/** A main action joined to a menu of further ones. */
export function SplitButton({
  label,
  icon = "plus",
  onClick,
  guide,
  caretGuide,
  caretLabel,
  menuGuide,
  actions,
  size = "sm",
  variant = "primary",
  className,
}: SplitButtonProps) {
  // The menu is placed by the whole group and not by the caret, so its right alignment refers to
  // the joined pair.
  const groupRef = useRef<HTMLDivElement>(null);
  const caretRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const { main, caret } = SPLIT_BUTTON_SIZES[size];
  return (
    <div ref={groupRef} className={classList("inline-flex", className)}>
      <PlainButton className={classList(`button button-${variant}`, main)} onClick={onClick} guide={guide}>
        <Icon name={icon} />
        {label}
      </PlainButton>
      <PlainButton
        ref={caretRef}
        aria-label={caretLabel}
        aria-haspopup="menu"
        aria-expanded={open}
        className={classList(`button button-${variant}`, caret)}
        onClick={() => setOpen(!open)}
        guide={caretGuide}
      >
        <Icon name="chevronDown" />
      </PlainButton>
      {open && (
        <SplitMenu
          groupRef={groupRef}
          caretRef={caretRef}
          label={caretLabel}
          guide={menuGuide}
          actions={actions}
          onClose={close}
        />
      )}
    </div>
  );
}

interface SplitMenuProps {
  groupRef: RefObject<HTMLDivElement | null>;
  caretRef: RefObject<HTMLButtonElement | null>;
  label: string;
  guide?: string;
  actions: readonly SplitAction[];
  onClose: () => void;
}

/**
 * Rendered inside the group's element, so the group ref given to the dismissal hook covers the
 * menu as well as both buttons.
 */
function SplitMenu({ groupRef, caretRef, label, guide, actions, onClose }: SplitMenuProps) {
  const menuRef = useRef<HTMLDivElement>(null);
  const style = usePopoverPosition(groupRef, { minWidth: SPLIT_MENU_MIN_WIDTH, align: "right" });
  // The menu's element is read when the event comes, not while rendering, when the ref may still
  // be null.
  useDismissOnOutside(true, onClose, [groupRef], (event) => walkMenu(menuRef.current, event));
  useReturnFocus(menuRef, caretRef);
  // Without a position nothing is drawn yet. The hooks stand above this return because React needs
  // them to run in the same order in each render.
  if (!style) return null;
  return (
    <div
      ref={menuRef}
      role="menu"
      aria-label={label}
      className="popup appear z-(--z-split-menu) overflow-y-auto p-1"
      style={style}
      {...guideId(guide)}
    >
      {actions.map((action) => (
        <PlainButton
          key={action.label}
          role="menuitem"
          disabled={action.disabled}
          className="menu-row h-auto min-h-7 items-start py-1"
          onClick={() => {
            // The order matters: the focus leaves the entry before the menu that holds it goes,
            // and the action runs last, so an action that moves the focus elsewhere does so after
            // the caret was asked for.
            focusOn(caretRef);
            onClose();
            action.onSelect();
          }}
          guide={action.guide}
        >
          <Icon name={action.icon} className="mt-0.5 text-ink-2" />
          <span className="flex min-w-0 flex-col">
            {action.label}
            {action.hint && <span className="text-label text-ink-3">{action.hint}</span>}
          </span>
        </PlainButton>
      ))}
    </div>
  );
}
