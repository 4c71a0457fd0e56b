import type { ReactNode } from "react";
import { shortcutLabel } from "./labels.ts";
import type { ShortcutId } from "./table.ts";

/** A key beside what it does. Assistive technology reads the name without it. */
export function KeyCap({ children }: { children: ReactNode }) {
  return (
    <span aria-hidden="true" className="key-cap">
      {children}
    </span>
  );
}

export function ShortcutKey({ id }: { id: ShortcutId }) {
  return <KeyCap>{shortcutLabel(id)}</KeyCap>;
}
