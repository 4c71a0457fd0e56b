/*
 * Wraps its content in a small coloured label, with a dot before it on request.
 */
import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

interface ToneBadgeProps {
  /**
   * Goes into the class name as it is, "error" giving "badge-error", so a further tone needs a
   * class to match.
   */
  tone?: "success" | "error" | "warning" | "neutral" | "accent";
  dot?: boolean;
  className?: string;
  children?: ReactNode;
}

/** The condition of a record: Paid, Draft. */
export function ToneBadge({ tone = "neutral", dot = false, className, children }: ToneBadgeProps) {
  return (
    <span className={classList("badge", `badge-${tone}`, className)}>
      {dot && <span className="size-[0.3125rem] flex-none rounded-full bg-current" />}
      {children}
    </span>
  );
}
