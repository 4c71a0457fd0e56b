/*
 * Turns a `MenuAction` into a labelled button, an icon button or an entry of a grouped menu. An
 * action that does not apply arrives as undefined and is left out by each of the three, so callers
 * pass on what they have without checking it first.
 */
import { useRef } from "react";
import { Button, type ButtonProps } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ICON_BUTTON_CLASS } from "#ui/kit/list/bars.tsx";
import { useNameInRow } from "#ui/kit/list/row-name.ts";
import type { MenuAction, MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import type { ShortcutId } from "#ui/kit/shortcuts/table.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";

interface ActionButtonProps {
  /** Nothing is drawn for an action that does not apply. */
  action: MenuAction | undefined;
  guide: string;
}

/** What can be done with a document, as a button. */
export function ActionButton({
  action,
  guide,
  variant = "ghost",
  shortcut,
}: ActionButtonProps & Pick<ButtonProps, "variant"> & { shortcut?: ShortcutId }) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  // Hooks have to run on every render, so this one stands before the early return and needs an id
  // even without a shortcut: "completePrint" just fills the place, as `enabled` is false then. An
  // inert action does not answer to its keys either.
  useShortcut(shortcut ?? "completePrint", () => action?.onSelect(), {
    enabled: shortcut !== undefined && action !== undefined && !action.inert,
    ownerRef: buttonRef,
  });
  if (!action) return null;
  const { label, icon, inert, onSelect } = action;
  return (
    <Button
      ref={buttonRef}
      variant={variant}
      title={shortcut && shortcutLabel(shortcut)}
      disabled={inert}
      leftIcon={icon && <Icon name={icon} />}
      onClick={onSelect}
      guide={guide}
    >
      {label}
    </Button>
  );
}

/** The same where its picture is enough. */
export function ActionIcon({ action, guide, whyInert }: ActionButtonProps & { whyInert?: string }) {
  // Called before the early return for the same reason; without an action the name is not used.
  const name = useNameInRow(action?.label ?? "");
  if (!action) return null;
  const { label, icon, inert, onSelect } = action;
  // While the action is inert the reason, if given, takes the label's place in the tooltip; the
  // accessible name stays as it was.
  return (
    <PlainButton
      title={(inert && whyInert) || label}
      aria-label={name}
      disabled={inert}
      className={ICON_BUTTON_CLASS}
      onClick={onSelect}
      guide={guide}
    >
      {icon && <Icon name={icon} />}
    </PlainButton>
  );
}

/** A menu of the actions that apply, with a rule between its groups. */
export function menuOf(...groups: readonly (readonly (MenuAction | undefined)[])[]): MenuEntry[] {
  // Empty groups go before separators are put in, so none stands first, last or doubled: [edit,
  // undefined], [undefined], [void] gives edit, separator, void.
  return groups
    .map((group) => group.filter((action) => action !== undefined))
    .filter((group) => group.length > 0)
    .flatMap((group, index) => (index === 0 ? group : [{ kind: "separator" } as const, ...group]));
}
