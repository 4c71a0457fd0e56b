import type { ReactNode } from "react";
import { Icon } from "#ui/kit/icons/icon.tsx";

interface SettingsNoticeProps {
  title: string;
  note: string;
  /** What leads on. */
  children?: ReactNode;
}

/** One note in place of a panel. */
export function SettingsNotice({ title, note, children }: SettingsNoticeProps) {
  return (
    <div className="flex min-h-0 flex-1 flex-col items-center justify-center gap-1 p-4 text-center">
      <Icon name="settings" size={24} className="mb-1 text-ink-3" />
      <h2 className="font-semibold">{title}</h2>
      <p className="text-ink-2">{note}</p>
      {children && <div className="mt-2">{children}</div>}
    </div>
  );
}

export const SettingsError = ({ children }: { children: ReactNode }) => (
  <p role="alert" className="flex gap-1 pt-1 text-label text-danger-ink">
    <Icon name="alertCircle" size={14} className="mt-px" />
    {children}
  </p>
);
