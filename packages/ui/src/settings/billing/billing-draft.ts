import type { SettingsBundle } from "#shared/settings/registry.ts";
import type { SettingsDraft } from "../kit/draft.ts";

export type BillingValues = SettingsBundle["billing"];

export interface BillingTabProps {
  billing: SettingsDraft<BillingValues, "billing">;
}

/** Rows that were begun and never filled in are left out. */
export const withoutEmptyCharges = (values: BillingValues): BillingValues => ({
  ...values,
  chargePresets: values.chargePresets.filter(({ label, amount }) => label.trim() && Number(amount) > 0),
});
