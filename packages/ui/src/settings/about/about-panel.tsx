/*
 * Shows the about page of the settings, with versions, server details and the state of the
 * backups, from a single read of the support status. AboutPanel takes the permission first, hands
 * it to the status read and then passes the answer down to its sections as props.
 * ServerInfoSection picks its rows by the edition of the server and by which fields are filled.
 */
import type { ServerStatus } from "#shared/server/status.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Note } from "#ui/kit/overlay/note.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { ServerDetailsMissing, SupportDenied, SupportInfoRow } from "../support/parts.tsx";
import { useSupportStatus } from "../support/queries.ts";
import { AppVersionSection } from "./app-version-section.tsx";
import { BackupSection } from "./backup-section.tsx";

export function AboutPanel() {
  const isAllowed = usePermission("settings.global");
  // Data goes before an error: once an answer is there, a later read that fails leaves the
  // sections standing. ServerDetailsMissing needs both an error and no data at all.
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

/**
 * Pairing code and hosted update get a row only when they are filled, while the address is left
 * out for null alone. The server id is for a standalone server. The disk warning needs three
 * things together: a standalone server, a state other than "on" and a mechanism. State "off" then
 * reads as diskOff, and what remains as diskUnknown.
 */
function ServerInfoSection({ server }: { server: ServerStatus }) {
  const { pairingCode, lanAddress, serverId, disk, hostedUpdateVersion } = server;
  // An edition other than "standalone" is worded as cloud.
  const isStandalone = server.edition === "standalone";
  return (
    <SettingsSection layout="stacked" title="support.section.server">
      <dl>
        {pairingCode && (
          <SupportInfoRow
            label={translate("support.pairingCode")}
            note={translate("support.pairingCodeNote")}
          >
            <span className="input-mono text-figure font-semibold" {...guideId("support.panel.pairing-code")}>
              {pairingCode}
            </span>
          </SupportInfoRow>
        )}
        {lanAddress !== null && (
          <SupportInfoRow label={translate("support.address")}>{lanAddress}</SupportInfoRow>
        )}
        <SupportInfoRow
          label={translate("support.edition")}
          note={isStandalone ? translate("support.editionStandaloneNote") : undefined}
        >
          {translate(isStandalone ? "support.editionStandalone" : "support.editionCloud")}
        </SupportInfoRow>
        {isStandalone && (
          <SupportInfoRow label={translate("support.serverId")}>
            <span className="input-mono">{serverId}</span>
          </SupportInfoRow>
        )}
        {hostedUpdateVersion && (
          <SupportInfoRow
            label={translate("support.hostedUpdate")}
            note={translate("support.hostedUpdateNote")}
          >
            {hostedUpdateVersion}
          </SupportInfoRow>
        )}
      </dl>
      {isStandalone && disk.state !== "on" && disk.mechanism && (
        <Note tone="warning" className="my-2">
          {translate(disk.state === "off" ? "support.diskOff" : "support.diskUnknown")}
        </Note>
      )}
    </SettingsSection>
  );
}
