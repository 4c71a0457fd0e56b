/*
 * Works out how the GST of a purchase is treated and draws the field in which the user may choose
 * it. The hook brings together the company's policy on the purchase's date, the supplier, the
 * shop's settings and the user's own choice, and returns one effective type along with what forced
 * it, if anything did. The select keeps no state: it shows the value it is given, locks when the
 * type is forced, and hands a new choice to its caller.
 */
import { PURCHASE_TAX_TYPES, type PurchaseTaxType } from "#shared/money/gst.ts";
import { companyTaxPolicy, effectivePurchaseTaxType, isTaxed } from "#shared/rules/tax-policy.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";

interface PurchaseTaxTypeOptions {
  /** YYYY-MM-DD */
  date: string;
  supplier: { gstin: string | null } | null;
  chosen: PurchaseTaxType | null;
}

/** Whether the GST of a purchase is claimed, and whether the user has a say in it. */
export function usePurchaseTaxType({ date, supplier, chosen }: PurchaseTaxTypeOptions) {
  const { company, inventory } = useSettings();
  const { showPurchaseTaxType, defaultPurchaseTaxType } = inventory;
  // Asked for the given date, not for today, so the policy that counts is the one of the
  // purchase's day.
  const policy = companyTaxPolicy(company, date);
  const { taxType, forcedBy } = effectivePurchaseTaxType({
    policy,
    supplier,
    showTaxType: showPurchaseTaxType,
    chosen,
    shopDefault: defaultPurchaseTaxType,
  });
  // A taxed policy is needed first; then either the setting or a forced type is enough. With the
  // setting off and forcedBy "supplier", the field is still shown, locked.
  return {
    policy,
    effective: taxType,
    forcedBy,
    isShown: isTaxed(policy) && (showPurchaseTaxType || forcedBy !== null),
  };
}

interface PurchaseTaxTypeSelectProps {
  value: PurchaseTaxType;
  /**
   * Either reason locks the field, but only "supplier" changes the hint; "policy" keeps the
   * general one.
   */
  forcedBy: "policy" | "supplier" | null;
  onChange: (type: PurchaseTaxType) => void;
  disabled?: boolean;
  guide: string;
  className?: string;
}

export function PurchaseTaxTypeSelect(props: PurchaseTaxTypeSelectProps) {
  const { value, forcedBy, onChange, disabled = false, guide, className } = props;
  return (
    <FormField
      label={translate("purchasing.taxType.label")}
      hint={translate(
        forcedBy === "supplier" ? "purchasing.taxType.forcedSupplier" : "purchasing.taxType.hint",
      )}
      className={className}
    >
      {(field) => (
        <SelectInput
          {...field}
          disabled={disabled || forcedBy !== null}
          value={value}
          onChange={({ target }) => {
            // The DOM hands back a plain string. Finding it in the list gives a typed value
            // without a cast, and a string not on the list never reaches onChange.
            const type = PURCHASE_TAX_TYPES.find((known) => known === target.value);
            if (type) onChange(type);
          }}
          guide={guide}
        >
          <Options of={PURCHASE_TAX_TYPES} text={(type) => translate(`purchasing.taxType.${type}`)} />
        </SelectInput>
      )}
    </FormField>
  );
}
