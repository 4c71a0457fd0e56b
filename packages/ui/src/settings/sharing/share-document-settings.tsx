import type { SettingsBundle } from "#shared/settings/registry.ts";
import {
  SHARE_EXPIRY_FIELDS,
  type ShareDocConfig,
  type ShareDocKind,
  shareWindowFor,
} from "#shared/settings/sharing.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { defaultShareMessage, shareExpiryOptions } from "#ui/sharing/share-options.ts";
import type { SettingsDraft } from "../kit/draft.ts";
import { SettingsFieldRow, SettingsMenuRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { ShareMessageEditor } from "./share-message-editor.tsx";

interface ShareDocumentSettingsProps {
  kind: ShareDocKind;
  sharing: SettingsDraft<SettingsBundle["sharing"], "sharing">;
}

export function ShareDocumentSettings({ kind, sharing }: ShareDocumentSettingsProps) {
  const { draft, set } = sharing;
  const { showExpiry, showMessage } = shareWindowFor(draft, kind);
  const config = draft.window?.[kind];
  const change = (changed: ShareDocConfig) =>
    set("window", { ...draft.window, [kind]: { ...config, ...changed } });
  const guide = `settings.sharing.${kebabCase(kind)}`;
  return (
    <>
      <SettingsSection title="settings.sharing.link" layout="inline">
        <SettingsMenuRow
          label="settings.sharing.expiry"
          desc={`settings.sharing.expiryDesc_${kind}`}
          value={draft[SHARE_EXPIRY_FIELDS[kind]]}
          onChange={(expiry) => set(SHARE_EXPIRY_FIELDS[kind], expiry)}
          options={shareExpiryOptions(kind)}
        />
        <SettingsToggleRow
          label="settings.sharing.showExpiry"
          checked={showExpiry}
          onChange={(on) => change({ showExpiry: on })}
          guide={`${guide}-show-expiry`}
        />
      </SettingsSection>
      <SettingsSection title="settings.sharing.message">
        <SettingsToggleRow
          label="settings.sharing.showMessage"
          checked={showMessage}
          onChange={(on) => change({ showMessage: on })}
          guide={`${guide}-show-message`}
        />
        <SettingsFieldRow label="settings.sharing.defaultMessage">
          <ShareMessageEditor
            value={config?.message ?? ""}
            onChange={(message) => change({ message })}
            fallback={defaultShareMessage(kind)}
            guide={guide}
          />
        </SettingsFieldRow>
      </SettingsSection>
    </>
  );
}
