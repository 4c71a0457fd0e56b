import type { ReactNode } from "react";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { bringIntoView } from "#ui/lib/bring-into-view.ts";

const TONES = {
  danger: "bg-danger-soft text-danger-ink",
  warning: "bg-warning-soft text-warning-ink",
};

interface NoteProps {
  tone: keyof typeof TONES;
  className?: string;
  children: ReactNode;
}

/** Something to know, in the place that it is about: a save that was refused, a printer that is off. */
export function Note({ tone, className, children }: NoteProps) {
  return (
    <div
      ref={tone === "danger" ? bringIntoView : undefined}
      role={tone === "danger" ? "alert" : "status"}
      className={classList(
        "flex items-start gap-2 rounded-(--radius) px-3 py-2 [&_a]:text-inherit",
        TONES[tone],
        className,
      )}
    >
      <Icon name="alertCircle" className="mt-0.5" />
      <div className="min-w-0 flex-1">{children}</div>
    </div>
  );
}
