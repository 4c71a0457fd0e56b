/*
 * Draws a full-width button with an optional lead, a truncated label, an optional second line and
 * an optional figure at the end. A sub makes the row taller, h-11 instead of h-7, and sets the
 * label in medium weight even when the row is not active. With isUnknown, sub and value show "-",
 * but only where they were passed, so the row keeps its height.
 */
import type { ReactNode } from "react";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface RailButtonProps {
  label: string;
  /** Under the label. */
  sub?: string;
  lead?: ReactNode;
  value?: string;
  /** Its figures are not there. */
  isUnknown?: boolean;
  /**
   * False becomes undefined for aria-current, which leaves the attribute out.
   */
  active: boolean;
  onClick: () => void;
  guide: string;
}

/** One of the things beside a screen that it can show. */
export const RailButton = ({
  label,
  sub,
  lead,
  value,
  isUnknown = false,
  active,
  onClick,
  guide,
}: RailButtonProps) => (
  <PlainButton
    data-kb-row=""
    aria-current={active || undefined}
    className={classList(
      "flex w-full items-center gap-2 px-4 text-left hover:bg-hover focus-visible:-outline-offset-2",
      sub === undefined ? "h-7" : "h-11 border-b border-line-soft",
      active && "bg-accent-soft shadow-[inset_3px_0_0_var(--accent)] hover:bg-accent-soft-2",
    )}
    onClick={onClick}
    guide={guide}
  >
    {lead}
    <span className="min-w-0 flex-1">
      <span
        className={classList("block truncate", (active || sub !== undefined) && "font-medium")}
        title={label}
      >
        {label}
      </span>
      {sub !== undefined && <span className="block text-label text-ink-3">{isUnknown ? "-" : sub}</span>}
    </span>
    {value !== undefined && <span className="text-label text-ink-2">{isUnknown ? "-" : value}</span>}
  </PlainButton>
);
