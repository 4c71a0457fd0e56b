import { DISCOUNT_TAX_MODES, DISCOUNT_TYPES, LIMIT_ENFORCEMENTS } from "#shared/settings/billing.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldOf, switchOf } from "../kit/draft.ts";
import { SettingsLock } from "../kit/panel.tsx";
import { SettingsNumberRow, SettingsPillRow, SettingsToggleRow } from "../kit/rows.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { textOptions } from "../kit/texts.ts";
import type { BillingTabProps } from "./billing-draft.ts";

const percent = { min: 0, max: 100, unit: "%" };

export function DiscountsTab({ billing }: BillingTabProps) {
  const { allowDiscounting, allowItemDiscounting, allowCartDiscounting } = billing.draft;
  const hasCartDiscounts = allowDiscounting && allowCartDiscounting;
  const hasItemDiscounts = allowDiscounting && allowItemDiscounting;
  const hasMinimumPrices = !useFieldConfig("item").data?.hiddenFields.includes("minSellingPrice");
  const typeOptions = textOptions(DISCOUNT_TYPES, "settings.billing.discountType_");
  const limitOptions = textOptions(LIMIT_ENFORCEMENTS, "settings.billing.limit_");
  return (
    <SettingsSection title="settings.billing.discountControls" layout="inline">
      <SettingsToggleRow
        {...switchOf(billing, "allowDiscounting")}
        guide="settings.billing.allow-discounting"
      />
      <SettingsLock locked={!allowDiscounting}>
        <SettingsToggleRow
          {...switchOf(billing, "allowItemDiscounting")}
          guide="settings.billing.allow-item-discounting"
        />
        <SettingsToggleRow
          {...switchOf(billing, "allowCartDiscounting")}
          guide="settings.billing.allow-cart-discounting"
        />
        <SettingsPillRow
          {...fieldOf(billing, "discountTaxMode")}
          options={textOptions(DISCOUNT_TAX_MODES, "settings.billing.discountTax_")}
          guide="settings.billing.discount-tax-mode"
        />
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
        guide="settings.billing.discount-limit-enforcement"
      />
      {hasMinimumPrices && (
        <SettingsPillRow
          {...fieldOf(billing, "minSellingPriceEnforcement")}
          options={limitOptions}
          guide="settings.billing.min-selling-price-enforcement"
        />
      )}
    </SettingsSection>
  );
}
