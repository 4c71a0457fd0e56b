/*
 * Markup for two messages: a centred note that fills a panel's space, and a small error line under
 * a control.
 */
import type { ReactNode } from "react";
import { Icon } from "#ui/kit/icons/icon.tsx";

/** One note in place of a panel. */
export const SettingsNotice = ({ title, note }: { title: string; note: string }) => (
  <div className="flex min-h-0 flex-1 flex-col items-center justify-center gap-1 p-4 text-center">
    <Icon name="settings" size={24} className="mb-1 text-ink-3" />
    <h2 className="font-semibold">{title}</h2>
    <p className="text-ink-2">{note}</p>
  </div>
);

/**
 * The alert role lets screen readers announce the text when it appears.
 */
export const SettingsError = ({ children }: { children: ReactNode }) => (
  <p role="alert" className="flex gap-1 pt-1 text-label text-danger-ink">
    <Icon name="alertCircle" size={14} className="mt-px" />
    {children}
  </p>
);
