import { DefaultPaymentModeSchema } from "#shared/commerce/fields.ts";
import { ROUND_OFF_MODES } from "#shared/settings/billing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { fieldOf, switchOf } from "../kit/draft.ts";
import { SettingsLock } from "../kit/panel.tsx";
import { SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { BillingTabProps } from "./billing-draft.ts";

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
        {...fieldOf(billing, "defaultPaymentMode")}
        options={textOptions(DefaultPaymentModeSchema.options, "settings.billing.payMode_")}
      />
    </SettingsSection>
    <SettingsSection title="settings.billing.roundOff" layout="inline">
      <SettingsToggleRow {...switchOf(billing, "enableRoundOff")} />
      <SettingsLock locked={!billing.draft.enableRoundOff}>
        <SettingsPillRow
          {...fieldOf(billing, "roundOffMode")}
          options={textOptions(ROUND_OFF_MODES, "settings.billing.roundOffMode_")}
        />
        <SettingsToggleRow {...switchOf(billing, "showRoundOffLine")} />
      </SettingsLock>
    </SettingsSection>
  </>
);
