import type { ReactNode } from "react";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { bringIntoView } from "#ui/lib/bring-into-view.ts";

/** What is wrong with one field, under it. */
export function FieldErrorText({ children }: { children: ReactNode }) {
  return (
    <p role="alert" className="flex gap-1 text-label text-danger-ink">
      <Icon name="alertCircle" size={14} className="mt-px" />
      <span>{children}</span>
    </p>
  );
}

/** Why the last request was refused, above the button that sends it. Nothing without an error. */
export function ErrorLine({ error }: { error: string | null | undefined }) {
  if (!error) return null;
  return (
    <p key={error} ref={bringIntoView} role="alert" className="flex gap-1.5 text-danger-ink">
      <Icon name="alertCircle" className="mt-0.5" />
      <span>{error}</span>
    </p>
  );
}
