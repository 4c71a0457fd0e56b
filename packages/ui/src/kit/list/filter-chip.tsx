/*
 * Draws a button with an icon that opens a panel, with optional label, arrow and dot. It holds no
 * state: the caller says whether the panel is open and handles the click.
 */
import type { Ref } from "react";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface FilterChipProps {
  ref?: Ref<HTMLButtonElement>;
  /**
   * With `iconOnly` it is not drawn, but still names the button for screen readers and as its
   * tooltip.
   */
  label: string;
  icon: IconName;
  /** Its panel is open. */
  active?: boolean;
  /** Something is set in its panel. */
  dot?: boolean;
  /**
   * Drops the arrow as well as the text; the dot stays.
   */
  iconOnly?: boolean;
  /**
   * Picks the class `filter-chip-toolbar` or `filter-chip-settings`.
   */
  size?: "toolbar" | "settings";
  onClick: () => void;
  guide?: string;
}

/** A button of a list's bar that opens a panel. */
export function FilterChip({
  ref,
  label,
  icon,
  active = false,
  dot = false,
  iconOnly = false,
  size = "toolbar",
  onClick,
  guide,
}: FilterChipProps) {
  return (
    <PlainButton
      ref={ref}
      aria-haspopup="dialog"
      aria-label={iconOnly ? label : undefined}
      title={iconOnly ? label : undefined}
      className={classList("filter-chip", `filter-chip-${size}`, active && "filter-chip-active")}
      onClick={onClick}
      guide={guide}
    >
      <Icon name={icon} />
      {!iconOnly && label}
      {dot && <span className="size-1.5 flex-none rounded-full bg-accent" />}
      {!iconOnly && <Icon name="chevronDown" size={12} />}
    </PlainButton>
  );
}
