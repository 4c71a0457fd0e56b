import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

interface RecordFigureProps {
  label: string;
  value: string;
  sub?: string | undefined;
  /** Where a word or a date answers. */
  small?: boolean;
  /** A text colour, where someone has to act on the figure. */
  tone?: string | undefined;
}

/** A figure of a record, with what it counts. */
export const RecordFigure = ({ label, value, sub, small = false, tone }: RecordFigureProps) => (
  <div className="min-w-0 border-l border-line px-4 first:border-l-0 first:pl-0">
    <div className="truncate text-label text-ink-2">{label}</div>
    <div
      className={classList("truncate font-semibold", small ? "text-read leading-7" : "text-figure", tone)}
      title={value}
    >
      {value}
    </div>
    {sub && (
      <div className="line-clamp-2 text-label text-ink-3" title={sub}>
        {sub}
      </div>
    )}
  </div>
);

/** Figures side by side, each as wide as the others. */
export const RecordFigures = ({ children }: { children: ReactNode }) => (
  <div className="grid flex-none auto-cols-fr grid-flow-col">{children}</div>
);
