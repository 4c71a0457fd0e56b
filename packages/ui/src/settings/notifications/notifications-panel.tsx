/*
 * Chooses which events raise an alert in the application. Each live type is a row whose switch
 * reads and sets one field of the shared draft, which the save bar also works on. Types still to
 * come use the same switch without a handler, which disables it. The switch takes its name from
 * the row around it and the right to edit from the panel, so it has to be drawn inside both.
 */
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { fieldOf, useSettingsDraft } from "../kit/draft.ts";
import { SettingsContent, SettingsSaveBar, useCanEdit } from "../kit/panel.tsx";
import { useControlName } from "../kit/row.tsx";
import { SettingsFieldRow, SettingsNumberRow, SettingsPillRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { SettingsPanelProps } from "../panels.ts";

/**
 * `field` is the key in the draft and also the end of the label's key, so the two must be spelled
 * alike. `guide` is separate because it is written with hyphens: `stockOut` and "stock-out". `as
 * const` keeps the exact names, by which the compiler can check both keys.
 */
const TYPES = [
  { field: "stockOut", icon: "inventory", guide: "stock-out" },
  { field: "stockLow", icon: "trendLineDown", guide: "stock-low" },
  { field: "stockExpiring", icon: "clock", guide: "stock-expiring" },
  { field: "paymentOverdue", icon: "rupeePayments", guide: "payment-overdue" },
] as const;

/** Shown, and still to come. */
const LATER_TYPES = [
  { label: "shiftOpen", icon: "pause" },
  { label: "cashVariance", icon: "cash" },
  { label: "msmePayment", icon: "supplier" },
] as const satisfies readonly { label: string; icon: IconName }[];

/** What the shop is alerted to, inside the application. */
export function NotificationSettingsPage({ settings, canEdit }: SettingsPanelProps) {
  const notifications = useSettingsDraft("notifications", settings.notifications);
  const { draft, set } = notifications;
  // The reminders would go out as messages, so their section appears only in an edition with that
  // capability.
  const sendsMessages = useEditionCapability("messaging");
  // The number of days matters to the expiry alert alone, so it is disabled while `stockExpiring`
  // is off in the draft. Its value stays there for when the alert is turned on again.
  return (
    <>
      <SettingsSaveBar
        title={translate("settings.nav.notifications")}
        canEdit={canEdit}
        {...notifications.bar}
      />
      <SettingsContent canEdit={canEdit} discards={notifications.discards}>
        <SettingsSection title="settings.notifications.types">
          {TYPES.map(({ field, icon, guide }) => (
            <SettingsFieldRow key={field} label={`settings.notifications.${field}`} icon={icon}>
              <NotificationChannelSwitch
                checked={draft[field]}
                onChange={(on) => set(field, on)}
                guide={`settings.notifications.${guide}`}
              />
            </SettingsFieldRow>
          ))}
          {LATER_TYPES.map(({ label, icon }) => (
            <SettingsFieldRow key={label} label={`settings.notifications.${label}`} icon={icon} inert>
              <NotificationChannelSwitch checked />
            </SettingsFieldRow>
          ))}
          <SettingsNumberRow
            {...fieldOf(notifications, "expiryWindowDays")}
            label="settings.notifications.expiryWindow"
            min={1}
            max={365}
            unit={translate("settings.notifications.days")}
            disabled={!draft.stockExpiring}
          />
        </SettingsSection>
        {sendsMessages && <AutoReminders />}
      </SettingsContent>
    </>
  );
}

interface NotificationChannelSwitchProps {
  checked: boolean;
  /**
   * Left out for a type that is still to come; the switch is then disabled for everyone, whatever
   * `canEdit` says.
   */
  onChange?: (on: boolean) => void;
  guide?: string;
}

function NotificationChannelSwitch({ checked, onChange, guide }: NotificationChannelSwitchProps) {
  // The `id` ties the switch to the label of its row. The name is combined with the channel below,
  // as in "Low stock: In app", so that a screen reader can tell the rows apart although the
  // visible word beside each switch is the same.
  const { id, "aria-label": name } = useControlName();
  const canEdit = useCanEdit();
  const channel = translate("settings.notifications.inApp");
  return (
    <>
      <ToggleSwitch
        id={id}
        ariaLabel={`${name}: ${channel}`}
        checked={checked}
        disabled={!canEdit || !onChange}
        onChange={(on) => onChange?.(on)}
        guide={guide}
      />
      <span className="text-ink-2">{channel}</span>
    </>
  );
}

/** Still to come: nothing of it is stored. */
const AutoReminders = () => (
  <SettingsSection title="settings.notifications.reminders">
    <SettingsPillRow
      label="settings.notifications.schedule"
      inert
      value="onDue"
      options={textOptions(["before3", "onDue", "after7"], "settings.notifications.")}
    />
    <SettingsPillRow
      label="settings.notifications.channel"
      inert
      value="whatsapp"
      options={textOptions(["whatsapp", "sms", "email"], "common.share.channels.")}
    />
  </SettingsSection>
);
