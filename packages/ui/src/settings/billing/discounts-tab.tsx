/*
 * Renders the discount settings as a chain of dependent controls. The master switch unlocks the
 * item and cart switches, and each of those unlocks its own maximum and default type. Locking only
 * blocks the controls; the values stay in the draft, so turning discounts back on restores the
 * earlier choices.
 */
import { DISCOUNT_TAX_MODES, DISCOUNT_TYPES, LIMIT_ENFORCEMENTS } from "#shared/settings/billing.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { choiceOf, fieldOf, switchOf } from "../kit/draft.ts";
import { SettingsLock } from "../kit/panel.tsx";
import { SettingsNumberRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { BillingTabProps } from "./billing-draft.ts";

/**
 * Shared by both maximum rows, which keeps their limits equal at 0 to 100 percent.
 */
const percent = { fractions: true, min: 0, max: 100, unit: "%" };

export function DiscountsTab({ billing }: BillingTabProps) {
  const { allowDiscounting, allowItemDiscounting, allowCartDiscounting } = billing.draft;
  // The cart switch may still be on while discounting as a whole is off, so both are needed. With
  // the master and cart switches on and the item switch off, the cart rows open, the item rows
  // stay locked, and limit enforcement remains usable because one kind is enough.
  const hasCartDiscounts = allowDiscounting && allowCartDiscounting;
  const hasItemDiscounts = allowDiscounting && allowItemDiscounting;
  // Until the field configuration has loaded, data is undefined and this is true, so the row shows
  // at first and goes away if the field turns out to be hidden.
  const hasMinimumPrices = !useFieldConfig("item").data?.hiddenFields.includes("minSellingPrice");
  const typeOptions = textOptions(DISCOUNT_TYPES, "settings.billing.discountType_");
  const limitOptions = textOptions(LIMIT_ENFORCEMENTS, "settings.billing.limit_");
  return (
    <SettingsSection title="settings.billing.discountControls">
      <SettingsToggleRow {...switchOf(billing, "allowDiscounting")} />
      <SettingsLock locked={!allowDiscounting}>
        <SettingsToggleRow {...switchOf(billing, "allowItemDiscounting")} />
        <SettingsToggleRow {...switchOf(billing, "allowCartDiscounting")} />
        <SettingsPillRow {...choiceOf(billing, "discountTaxMode", DISCOUNT_TAX_MODES, "discountTax_")} />
      </SettingsLock>
      <SettingsLock locked={!hasCartDiscounts}>
        <SettingsNumberRow
          {...fieldOf(billing, "maxCartDiscountPercent")}
          label="settings.billing.maxCartDiscount"
          {...percent}
        />
        <SettingsPillRow {...fieldOf(billing, "cartDiscountDefaultType")} options={typeOptions} />
      </SettingsLock>
      <SettingsLock locked={!hasItemDiscounts}>
        <SettingsNumberRow
          {...fieldOf(billing, "maxItemDiscountPercent")}
          label="settings.billing.maxItemDiscount"
          {...percent}
        />
        <SettingsPillRow {...fieldOf(billing, "itemDiscountInputType")} options={typeOptions} />
      </SettingsLock>
      <SettingsPillRow
        {...fieldOf(billing, "discountLimitEnforcement")}
        options={limitOptions}
        disabled={!hasCartDiscounts && !hasItemDiscounts}
      />
      {hasMinimumPrices && (
        <SettingsPillRow {...fieldOf(billing, "minSellingPriceEnforcement")} options={limitOptions} />
      )}
    </SettingsSection>
  );
}
