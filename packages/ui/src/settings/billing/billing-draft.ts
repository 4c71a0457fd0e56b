import type { SettingsBundle } from "#shared/settings/registry.ts";
import type { SettingsDraft } from "../kit/draft.ts";

type BillingValues = SettingsBundle["billing"];

export interface BillingTabProps {
  billing: SettingsDraft<BillingValues, "billing">;
}

/** "40." and ".5" are amounts on their way. */
const settled = (amount: string) => amount.replace(/^\./, "0.").replace(/\.$/, "");

/** The charges as they are kept: rows that were begun and never filled in are left out. */
export const withoutEmptyCharges = (values: BillingValues): BillingValues => ({
  ...values,
  chargePresets: values.chargePresets
    .filter(({ label, amount }) => label.trim() && Number(amount) > 0)
    .map((preset) => ({ ...preset, amount: settled(preset.amount) })),
});
