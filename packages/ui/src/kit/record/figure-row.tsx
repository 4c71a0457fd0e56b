import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

interface FigureRowProps {
  label: ReactNode;
  /** Formatted. */
  amount: string;
  /** The sum of the rows above it. */
  isSum?: boolean;
  className?: string;
}

/** A label, and its amount at the right end. */
export function FigureRow({ label, amount, isSum = false, className }: FigureRowProps) {
  return (
    <div
      className={classList(
        "flex items-baseline justify-between gap-3 py-0.5",
        isSum && "mt-1 border-t border-line pt-1.5 font-semibold",
      )}
    >
      <span className={classList(!isSum && "text-ink-2")}>{label}</span>
      <span className={className}>{amount}</span>
    </div>
  );
}
