import { Suspense } from "react";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { SettingsNotice } from "../kit/notice.tsx";
import { TitledPanelFrame } from "../kit/panel.tsx";
import { SETTINGS_PANELS } from "../panels.ts";
import { SETTINGS_NAV } from "./nav.ts";

export function PanelArea({ panel }: { panel: string }) {
  return (
    <Suspense fallback={<FieldBones />}>
      <Panel panel={panel} />
    </Suspense>
  );
}

function Panel({ panel }: { panel: string }) {
  const settings = useSettingsBundle();
  const canEdit = usePermission("settings.global");
  const row = Object.hasOwn(SETTINGS_PANELS, panel) ? SETTINGS_PANELS[panel] : undefined;
  if (row && !row.waitsForSettings) return <row.Panel />;
  if (settings.isPending) return <FieldBones />;
  if (!settings.data) return <SettingsUnavailable error={settings.error} onRetry={settings.refetch} />;
  if (!row) return <SettingsInertPanel panel={panel} />;
  return <row.Panel key={panel} settings={settings.data} canEdit={canEdit} panel={panel} />;
}

/** Only who may not see the settings is sent to somebody else for them. */
function SettingsUnavailable({ error, onRetry }: { error: unknown; onRetry: () => unknown }) {
  const title = translate("settings.denied.title");
  if (isForbiddenError(error)) {
    return <SettingsNotice title={title} note={translate("settings.denied.note")} />;
  }
  return (
    <SettingsNotice title={title} note={errorText(error)}>
      <Button variant="ghost" onClick={() => void onRetry()}>
        {translate("common.retry")}
      </Button>
    </SettingsNotice>
  );
}

function SettingsInertPanel({ panel }: { panel: string }) {
  const item = SETTINGS_NAV.flatMap((group) => group.items).find(({ id }) => id === panel);
  const label = translate(item?.label ?? "nav.settings");
  return (
    <TitledPanelFrame title={label}>
      <SettingsNotice title={label} note={translate("settings.inertNote")} />
    </TitledPanelFrame>
  );
}
