import { useState } from "react";
import { hasSupportContact } from "#ui/frame/sidebar/support-contact.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { LEGAL_LINKS } from "#ui/lib/brand.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { ServerDetailsMissing, SupportContactSection, SupportDenied, SupportSection } from "./parts.tsx";
import { usePairedServer, useSupportStatus } from "./queries.ts";

const DIAGNOSTICS_PATH = "/api/v1/support/diagnostics";
const LINK_BUTTON_CLASS = "button button-md button-ghost no-underline!";

/** How the shop reaches help, and what help will ask for. */
export function SupportPanel() {
  const isAllowed = usePermission("settings.global");
  return (
    <TitledPanelFrame title={translate("settings.nav.support")}>
      <SettingsContent>
        {hasSupportContact && <SupportContactSection />}
        {isAllowed ? <ServerSections /> : <SupportDenied />}
        {LEGAL_LINKS.accountDeletion && <AccountDeletionSection address={LEGAL_LINKS.accountDeletion} />}
      </SettingsContent>
    </TitledPanelFrame>
  );
}

function ServerSections() {
  const { discovery } = usePlatform();
  const status = useSupportStatus(true);
  const paired = usePairedServer(true);
  if (status.isPending) return null;
  if (!status.data) return <ServerDetailsMissing />;
  const isTill = paired.isFetched && !paired.data?.serverHost;
  const canReconnect = discovery.supported && status.data.edition === "standalone" && isTill;
  return (
    <>
      <DiagnosticsSection />
      {canReconnect && <ReconnectSection />}
    </>
  );
}

const DiagnosticsSection = () => (
  <SupportSection title="support.section.diagnostics">
    <p>{translate("support.diagnosticsBody")}</p>
    <a
      href={DIAGNOSTICS_PATH}
      download
      className={LINK_BUTTON_CLASS}
      {...guideId("support.panel.export-diagnostics")}
    >
      {translate("support.diagnosticsSave")}
    </a>
    <p className="text-label text-ink-3">{translate("support.diagnosticsPrivacy")}</p>
  </SupportSection>
);

function ReconnectSection() {
  const { discovery } = usePlatform();
  const [asked, setAsked] = useState(false);
  // Without a server, the page that loads next asks for one.
  const reconnect = () =>
    discovery.forget().then(
      () => location.reload(),
      () => setAsked(false),
    );
  return (
    <SupportSection title="support.section.repair">
      <p>{translate("support.repair.body")}</p>
      <Button variant="ghost" onClick={() => setAsked(true)} {...guideId("support.panel.repair")}>
        {translate("support.repair.button")}
      </Button>
      <ConfirmDialog
        open={asked}
        onClose={() => setAsked(false)}
        onConfirm={() => void reconnect()}
        title={translate("support.repair.confirmTitle")}
        confirmLabel={translate("support.repair.confirm")}
        tone="primary"
        guide="support.panel.repair-modal"
      >
        {translate("support.repair.confirmBody")}
      </ConfirmDialog>
    </SupportSection>
  );
}

const AccountDeletionSection = ({ address }: { address: string }) => (
  <SupportSection title="support.section.account">
    <p>{translate("support.account.body")}</p>
    <a
      href={address}
      target="_blank"
      rel="noreferrer"
      className={LINK_BUTTON_CLASS}
      {...guideId("support.panel.request-deletion")}
    >
      {translate("support.account.request")}
      <Icon name="externalLink" />
    </a>
  </SupportSection>
);
