/*
 * Shows the sharing settings as tabs, one general and one per kind of document, under a common
 * save bar. The draft is made here, above the tabs, and handed to whichever document tab is open,
 * so changes made in several tabs are kept while switching and are saved together. The general tab
 * gets no draft, since its rows cannot be changed.
 */
import { useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar, SettingsTabs } from "../kit/panel.tsx";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";
import { ShareDocumentSettings } from "./share-document-settings.tsx";

/**
 * The order is that of the tabs. Every id but `general` is passed on as the document kind, so a
 * new one has to be a `ShareDocKind` and needs a text under `settings.sharing.tab_`.
 */
const SHARING_SETTINGS_TABS = ["general", "invoice", "estimate", "customerLedger", "supplierLedger"] as const;
type SharingTab = (typeof SHARING_SETTINGS_TABS)[number];

/** What a shared document's link and message are like. */
export function SharingSettingsPanel({ settings, canEdit }: SettingsPanelProps) {
  const sharing = useSettingsDraft("sharing", settings.sharing);
  // It is also the key of the content, so a switch mounts the tab anew. The message box relies on
  // that: its cursor is put behind the text on mounting, and without the key it would be reused
  // from one document kind to the next.
  const [tab, setTab] = useState<SharingTab>("general");
  return (
    <>
      <SettingsSaveBar title={translate("settings.nav.sharing")} canEdit={canEdit} {...sharing.bar} />
      <SettingsTabs
        tabs={textOptions(SHARING_SETTINGS_TABS, "settings.sharing.tab_")}
        active={tab}
        onChange={setTab}
        guide="settings.sharing"
      />
      <SettingsContent key={tab} canEdit={canEdit}>
        {tab === "general" ? <GeneralSharing /> : <ShareDocumentSettings kind={tab} sharing={sharing} />}
      </SettingsContent>
    </>
  );
}

/**
 * Spread into each toggle of the general tab, which makes it show as off and take no input.
 */
const later = { checked: false, inert: true };

/** Sending by itself is still to come. */
const GeneralSharing = () => (
  <>
    <SettingsSection title="settings.share.sending">
      <SettingsToggleRow
        {...later}
        label="settings.share.alwaysAuto"
        comingSoon
        guide="settings.sharing.always-auto"
      />
    </SettingsSection>
    <SettingsSection title="settings.share.autoSendSection">
      <SettingsToggleRow {...later} label="settings.share.autoWhatsapp" />
      <SettingsPillRow
        label="settings.share.whatsappDefault"
        value="onByDefault"
        options={textOptions(["onByDefault", "offByDefault"], "settings.share.")}
        inert
      />
      <SettingsToggleRow {...later} label="settings.share.autoSms" />
      <SettingsToggleRow {...later} label="settings.share.autoEmail" />
    </SettingsSection>
    <SettingsSection title="settings.share.printedReceipts">
      <SettingsToggleRow {...later} label="settings.share.receiptQr" />
    </SettingsSection>
  </>
);
