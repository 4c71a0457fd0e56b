import { translate } from "#ui/i18n/translate.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { ServerDetailsMissing, SupportDenied } from "../support/parts.tsx";
import { useSupportStatus } from "../support/queries.ts";
import { AppVersionSection } from "./app-version-section.tsx";
import { BackupSection } from "./backup-section.tsx";
import { ServerInfoSection } from "./server-info-section.tsx";

export function AboutPanel() {
  const isAllowed = usePermission("settings.global");
  const status = useSupportStatus(isAllowed);
  return (
    <TitledPanelFrame title={translate("settings.nav.about")}>
      <SettingsContent>
        {!isAllowed && <SupportDenied />}
        {status.data && (
          <>
            <AppVersionSection server={status.data} />
            <ServerInfoSection server={status.data} />
            <BackupSection backups={status.data.backups} />
          </>
        )}
        {status.isError && !status.data && <ServerDetailsMissing />}
      </SettingsContent>
    </TitledPanelFrame>
  );
}
