/*
 * Draws the payment settings of billing: how a payment is entered, its defaults, and how totals
 * are rounded off. Rows get their value and change handler from the shared draft, so the component
 * holds no state.
 */
import { DefaultPaymentModeSchema } from "#shared/commerce/fields.ts";
import { ROUND_OFF_MODES } from "#shared/settings/billing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { choiceOf, fieldOf, switchOf } from "../kit/draft.ts";
import { SettingsLock } from "../kit/panel.tsx";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import type { BillingTabProps } from "./billing-draft.ts";

/**
 * The lock reads the draft, so switching round-off locks or frees the two rows below it at once,
 * before anything is read back. Nothing in this component clears the round-off mode when the
 * switch goes off.
 */
export const PaymentTab = ({ billing }: BillingTabProps) => (
  <>
    <SettingsSection title="settings.billing.paymentDefaults" layout="inline">
      <SettingsPillRow
        {...fieldOf(billing, "paymentEntry")}
        options={[
          { value: "inline", label: translate("settings.billing.payInline") },
          { value: "modal", label: translate("settings.billing.payModal") },
        ]}
      />
      <SettingsToggleRow {...switchOf(billing, "defaultFullyPaid")} />
      <SettingsPillRow
        {...choiceOf(billing, "defaultPaymentMode", DefaultPaymentModeSchema.options, "payMode_")}
      />
    </SettingsSection>
    <SettingsSection title="settings.billing.roundOff" layout="inline">
      <SettingsToggleRow {...switchOf(billing, "enableRoundOff")} />
      <SettingsLock locked={!billing.draft.enableRoundOff}>
        <SettingsPillRow {...choiceOf(billing, "roundOffMode", ROUND_OFF_MODES, "roundOffMode_")} />
        <SettingsToggleRow {...switchOf(billing, "showRoundOffLine")} />
      </SettingsLock>
    </SettingsSection>
  </>
);
