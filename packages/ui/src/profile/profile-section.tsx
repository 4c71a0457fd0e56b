/*
 * Lays out a profile page as titled sections of rows, one kind showing a label with its value and
 * another adding a button; they keep no state and take finished strings.
 */
import type { ReactNode } from "react";
import { Button } from "#ui/kit/button/button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

export function ProfileSection({ title, children }: { title: string; children: ReactNode }) {
  // Separators are drawn between direct children, so rows wrapped in an extra element would lose
  // the line between them.
  return (
    <section>
      <h2 className="pb-2 text-read font-semibold">{title}</h2>
      <div className="divide-y divide-line-soft border-y border-line">{children}</div>
    </section>
  );
}

interface ProfileRowProps {
  label: string;
  value: string;
  muted?: boolean;
}

export function ProfileRow({ label, value, muted = false }: ProfileRowProps) {
  return (
    <p className="flex items-baseline justify-between gap-4 py-2">
      <span className="text-ink-2">{label}</span>
      <span className={classList("min-w-0 truncate", muted && "text-ink-3")}>{value}</span>
    </p>
  );
}

interface SecurityRowProps extends ProfileRowProps {
  action: string;
  onAction: () => void;
  guide: string;
}

/** Something that can be changed here, and the button that does it. */
export function SecurityRow({ label, value, muted = false, action, onAction, guide }: SecurityRowProps) {
  // The paragraph is the part that may shrink, so a long value is cut and the button beside it
  // keeps its place.
  return (
    <div className="flex items-center justify-between gap-4 py-2">
      <p className="min-w-0">
        <span className="block text-label font-medium text-ink-2">{label}</span>
        <span className={classList("block truncate", muted && "text-ink-3")}>{value}</span>
      </p>
      <Button variant="ghost" onClick={onAction} guide={guide}>
        {action}
      </Button>
    </div>
  );
}
