/*
 * Gives the counter's sign-in screens a common frame, with the shop and counter named in a badge.
 * The badge is passed in ready made, so each screen of a sign-in can show the same one.
 */
import type { ReactNode } from "react";
import { AuthShell } from "#ui/frame/auth-shell.tsx";

/** The sign-in frame of a counter that works by itself. */
export function CounterAuthFrame({ badge, children }: { badge: ReactNode; children: ReactNode }) {
  return (
    <AuthShell variant="counter" badge={badge}>
      {children}
    </AuthShell>
  );
}

/**
 * Long names are cut to one line each instead of widening the frame.
 */
export function CounterBadge({ shopName, counterLabel }: { shopName: string; counterLabel: string }) {
  return (
    <div className="mt-3 flex items-center gap-3 rounded-(--radius) border border-line bg-surface px-3 py-2">
      <span className="size-2 flex-none rounded-full bg-warning-ink" />
      <p className="min-w-0">
        <span className="block truncate font-medium">{shopName}</span>
        <span className="block truncate text-label text-ink-3">{counterLabel}</span>
      </p>
    </div>
  );
}
