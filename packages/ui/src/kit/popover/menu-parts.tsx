import type { ReactNode } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";

/** The heading of a group inside a popover. */
export function MenuSectionLabel({ children }: { children: ReactNode }) {
  return <div className="px-2 pt-2 pb-1 text-label font-medium text-ink-3">{children}</div>;
}

export function MenuDivider() {
  return <hr className="my-1 border-line" />;
}

/** The picture of a switch, for rows that are switches themselves. */
export function SwitchGlyph({ on, dim = false }: { on: boolean; dim?: boolean }) {
  return (
    <span
      aria-hidden="true"
      className={classList(
        "flex h-[0.9375rem] w-6.5 flex-none items-center rounded-full px-0.5",
        on ? "justify-end bg-accent" : "bg-line-field",
        dim && "opacity-50",
      )}
    >
      <span className="size-[0.6875rem] rounded-full bg-on-accent" />
    </span>
  );
}
