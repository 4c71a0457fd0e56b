/*
 * Draws one titled card of settings and tells the rows inside it, through a context, whether
 * controls stand beside or below their labels, so that no row needs a layout prop.
 */
import { createContext, type ReactNode, useContext } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SectionCard } from "#ui/kit/record/sections.tsx";

/** Inline: controls beside their labels; stacked: below them. */
type SettingsLayout = "inline" | "stacked";

/**
 * The default holds for rows outside a section. Inside one the section's own default, "inline",
 * wins unless it asks for "stacked".
 */
const SettingsLayoutContext = createContext<SettingsLayout>("stacked");
export const useSettingsLayout = () => useContext(SettingsLayoutContext);

interface SettingsSectionProps {
  title: TextKey;
  desc?: TextKey;
  layout?: SettingsLayout;
  guide?: string;
  children: ReactNode;
}

export function SettingsSection({ title, desc, layout = "inline", guide, children }: SettingsSectionProps) {
  return (
    <SectionCard title={translate(title)} subtitle={desc && translate(desc)} density="default">
      {/* Beside the title, the first row's label stands on its line. */}
      <div className="-mb-1.5 flex @min-[52rem]:-mt-3 w-full flex-col" {...guideId(guide)}>
        <SettingsLayoutContext value={layout}>{children}</SettingsLayoutContext>
      </div>
    </SectionCard>
  );
}
