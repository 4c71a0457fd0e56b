/*
 * Shows the sign-in settings and saves each row by itself as soon as it changes.
 * useSecuritySettings lays the changes still being saved over the settings that were read, and
 * LoginSettings draws its rows from the result. A row hands its one changed field to set, which
 * adds it to the list under way, saves it through attempt and takes it off again. The edition's
 * capabilities decide which rows appear.
 */
import { useState } from "react";
import type { SecuritySettings } from "#shared/settings/security.ts";
import { PIN_LENGTHS } from "#shared/staff/pin.ts";
import { useSaveSettings, useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useEditionCapabilities } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import type { useAttempt } from "../kit/attempt.ts";
import { SettingsContent } from "../kit/panel.tsx";
import { SettingsNumberRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";

type Attempt = Pick<ReturnType<typeof useAttempt>, "attempt">;

/** Shows a change at once, also while it is on its way. */
function useSecuritySettings({ attempt }: Attempt) {
  const read = useSettings().security;
  const save = useSaveSettings<"security">();
  // The changes being saved, oldest first. A list is needed because a second row can be changed
  // before the first save is done.
  const [underWay, setUnderWay] = useState<readonly Partial<SecuritySettings>[]>([]);

  async function set(changes: Partial<SecuritySettings>) {
    // The updater form matters here and below: calls of set can overlap, and each has to start
    // from the newest list and not from that of its own render.
    setUnderWay((now) => [...now, changes]);
    await attempt(() => save.mutateAsync({ key: "security", change: () => changes }));
    // Compares by identity, so of two equal changes under way only the one that is done leaves the
    // list. From then on the row shows what useSettings reads.
    setUnderWay((now) => now.filter((other) => other !== changes));
  }
  // Later changes win: with a timeout of 30 read and 60 and then 90 under way, the row shows 90.
  // The copy keeps the object that was read from being changed.
  const security = Object.assign({ ...read }, ...underWay);
  return { security: security as SecuritySettings, set };
}

/** How people sign in. Every change holds at once. */
export function LoginSettings({ attempt }: Attempt) {
  const { security, set } = useSecuritySettings({ attempt });
  // Handed once to SettingsContent as canEdit; the rows themselves do not ask for the permission.
  const canManage = usePermission("users.manage");
  const { phoneAuth, cloudSync } = useEditionCapabilities();

  return (
    <SettingsContent canEdit={canManage}>
      <SettingsSection title="settings.users.login.methods">
        {phoneAuth && (
          <SettingsPillRow
            label="settings.users.login.employeeLogin"
            inert
            value="password"
            options={textOptions(["password", "otp", "both"], "settings.users.login.method_")}
          />
        )}
        {cloudSync && (
          <>
            <SettingsToggleRow
              label="settings.users.login.pinLogin"
              checked={security.pinLoginEnabled}
              onChange={(pinLoginEnabled) => set({ pinLoginEnabled })}
            />
            <SettingsPillRow
              label="settings.users.login.pinLength"
              value={String(security.pinLength)}
              onChange={(length) => set({ pinLength: length === "6" ? 6 : 4 })}
              options={textOptions(PIN_LENGTHS.map(String), "settings.users.login.pinLength_")}
              disabled={!security.pinLoginEnabled}
            />
          </>
        )}
        <SettingsNumberRow
          settles
          label="settings.users.login.sessionTimeout"
          value={security.idleTimeoutMinutes}
          onChange={(idleTimeoutMinutes) => set({ idleTimeoutMinutes })}
          min={0}
          max={480}
          unit={translate("settings.users.login.minutes")}
        />
        {cloudSync && (
          <SettingsToggleRow
            label="settings.users.login.offlineAccess"
            checked={security.offlineAccessEnabled}
            onChange={(offlineAccessEnabled) => set({ offlineAccessEnabled })}
          />
        )}
      </SettingsSection>
      <SettingsSection title="settings.users.login.security">
        <SettingsToggleRow
          label="settings.users.login.strongPasswords"
          checked={security.requireStrongPassword}
          onChange={(requireStrongPassword) => set({ requireStrongPassword })}
        />
        {phoneAuth && (
          <SettingsToggleRow label="settings.users.login.twoStep" inert checked={false} disabled />
        )}
      </SettingsSection>
    </SettingsContent>
  );
}
