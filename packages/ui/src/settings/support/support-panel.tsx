/*
 * Draws the support panel: contact, diagnostics, reconnecting to a server and deleting an account.
 * The right to the settings decides whether the sections about the server are mounted at all, and
 * mounting them is what starts the polling of its status. Contact and account deletion do not
 * depend on that right, but on what the app was set up with.
 */
import { useServerSearch } from "#ui/app/gates/find-server.tsx";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { hasSupportContact } from "#ui/frame/sidebar/support-contact.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LEGAL_LINKS } from "#ui/lib/brand.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { ServerDetailsMissing, SupportContactSection, SupportDenied, SupportSection } from "./parts.tsx";
import { useSupportStatus } from "./queries.ts";

/**
 * A plain link leads here, so the browser fetches and saves the file itself.
 */
const DIAGNOSTICS_PATH = "/api/v1/support/diagnostics";
/**
 * For links that should look like the buttons beside them.
 */
const LINK_BUTTON_CLASS = "button button-md button-ghost no-underline!";

/** How the shop reaches help, and what help will ask for. */
export function SupportPanel() {
  // Checked here and not inside ServerSections, so that without the right its hooks never run and
  // the server is not asked.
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
  // Always enabled, since whoever may not see it never gets this far.
  const status = useSupportStatus(true);
  const { data: paired } = usePairedServer();
  // Nothing is drawn until the first answer or failure, so the message about missing details does
  // not flash up while the status is still being read.
  if (status.isPending) return null;
  return (
    <>
      {status.data ? <DiagnosticsSection /> : <ServerDetailsMissing />}
      {/* Most of all while the server does not answer: it may have another address now. */}
      {paired && !paired.serverHost && <ReconnectSection />}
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

/** The counter keeps the server that it has until another one is chosen. */
const ReconnectSection = () => (
  <SupportSection title="support.section.repair">
    <p>{translate("support.repair.body")}</p>
    <Button
      variant="ghost"
      onClick={() => useServerSearch.getState().setOpen(true)}
      guide="support.panel.repair"
    >
      {translate("support.repair.button")}
    </Button>
  </SupportSection>
);

/**
 * Opens in a tab of its own, so the counter's screen stays where it is.
 */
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
