import type { ReactNode } from "react";
import { SupportContactLinks } from "#ui/frame/sidebar/support-contact.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SettingsSection } from "../kit/section.tsx";

interface SupportInfoRowProps {
  label: string;
  /** Below the value. */
  note?: string;
  children: ReactNode;
}

/** One fact: its label in a column of its own, the value beside it. */
export const SupportInfoRow = ({ label, note, children }: SupportInfoRowProps) => (
  <div className="flex min-h-11 gap-x-4 border-b border-line-soft py-3 last:border-b-0">
    <dt className="w-75 flex-none font-medium">{label}</dt>
    <dd className="min-w-0 flex-1 select-text">
      {children}
      {note && <p className="pt-0.5 text-label text-ink-3">{note}</p>}
    </dd>
  </div>
);

/** A section that says something and offers one action. */
export const SupportSection = ({ title, children }: { title: TextKey; children: ReactNode }) => (
  <SettingsSection layout="stacked" title={title}>
    <div className="flex flex-col items-start gap-2 py-3">{children}</div>
  </SettingsSection>
);

export const SupportContactSection = () => (
  <SettingsSection layout="stacked" title="support.section.contact">
    <div className="-mx-2 w-70 py-1">
      <SupportContactLinks guide="support.panel" />
    </div>
  </SettingsSection>
);

/** In place of what only the owner may see. */
export const SupportDenied = () => <p className="py-4 text-ink-2">{translate("support.denied")}</p>;

export const ServerDetailsMissing = () => (
  <p role="alert" className="py-4 text-ink-2">
    {translate("support.loadFailed")}
  </p>
);
