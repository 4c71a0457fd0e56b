/*
 * Picks the panel for an id and decides whether the person may see it, showing placeholders while
 * it loads. The outer component exists for the loading boundary; the inner one reads settings and
 * permissions and ends in a refusal, a notice for an unknown id, or the panel.
 */
import { Suspense } from "react";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsNotice } from "../kit/notice.tsx";
import { TitledPanelFrame } from "../kit/panel.tsx";
import { SETTINGS_PANELS } from "../panels.ts";

/**
 * The boundary has to lie outside `Panel`, since a component cannot catch its own suspending.
 */
export function PanelArea({ panel }: { panel: string }) {
  return (
    <Suspense fallback={<FieldBones />}>
      <Panel panel={panel} />
    </Suspense>
  );
}

function Panel({ panel }: { panel: string }) {
  const settings = useSettings();
  const canEdit = usePermission("settings.global");
  // Whoever may edit may also view, even without the view permission.
  const canView = usePermission("settings.view") || canEdit;
  // The own-property check keeps an id such as `constructor` from finding something inherited from
  // `Object.prototype`.
  const row = Object.hasOwn(SETTINGS_PANELS, panel) ? SETTINGS_PANELS[panel] : undefined;
  // The gate knows them for everybody who bills.
  if (!canView && !row?.isForAll) {
    const title = translate("settings.denied.title");
    return <SettingsNotice title={title} note={translate("settings.denied.note")} />;
  }
  // Comes after the permission check, so someone without view rights gets the refusal for an
  // unknown id too.
  if (!row) return <SettingsInertPanel />;
  // The key mounts a panel anew when the id changes, so that state does not carry over between two
  // ids served by the same component.
  return <row.Panel key={panel} settings={settings} canEdit={canEdit} panel={panel} />;
}

/** For an address that leads to no settings. */
function SettingsInertPanel() {
  const title = translate("nav.settings");
  return (
    <TitledPanelFrame title={title}>
      <SettingsNotice title={title} note={translate("settings.inertNote")} />
    </TitledPanelFrame>
  );
}
