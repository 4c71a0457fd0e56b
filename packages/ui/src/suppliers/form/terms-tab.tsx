import { SUPPLIER_PAYMENT_MODES } from "#shared/commerce/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { SUPPLIER_PAYMENT_MODE_LABELS } from "../labels.ts";
import { AmountField } from "./amount-field.tsx";
import { type SupplierFormControl, supplierFields } from "./fields.ts";
import { SwitchField } from "./switch-field.tsx";
import { TaxSection } from "./tax-section.tsx";
import { CustomFieldRows } from "./text-rows.tsx";

export function SupplierTermsTab({ form }: { form: SupplierFormControl }) {
  const field = supplierFields(form);
  const soon = <span className="badge badge-neutral -my-0.5">{translate("suppliers.form.soon")}</span>;
  return (
    <>
      <SectionCard title={translate("suppliers.form.sectionPayment")} density="default">
        <FieldGrid cols={3}>
          <Field {...field("creditDays")} hint={translate("suppliers.form.creditDaysHint")}>
            {({ onChange, ...control }) => (
              <TextInput
                {...control}
                inputMode="numeric"
                placeholder="0"
                onChange={(event) => onChange(event.target.value.replace(/\D/g, ""))}
              />
            )}
          </Field>
          <Field {...field("defaultPaymentMode")}>
            {(control) => (
              <SelectInput {...control}>
                {SUPPLIER_PAYMENT_MODES.map((mode) => (
                  <option key={mode} value={mode}>
                    {translate(SUPPLIER_PAYMENT_MODE_LABELS[mode])}
                  </option>
                ))}
              </SelectInput>
            )}
          </Field>
          <FormField label={translate("suppliers.form.currency")} labelBadge={soon}>
            {(attributes) => (
              <SelectInput {...attributes} disabled {...guideId("suppliers.supplier-form.currency-select")}>
                <option>INR</option>
                <option>USD</option>
                <option>EUR</option>
              </SelectInput>
            )}
          </FormField>
        </FieldGrid>
      </SectionCard>
      <SectionCard title={translate("suppliers.form.sectionPurchase")} density="default">
        <FieldGrid cols={3}>
          <SwitchField
            {...field("purchasePriceIncludesGst")}
            hint={translate("suppliers.form.includesGstHint")}
            words={{ on: translate("common.yes"), off: translate("common.no") }}
          />
          <FormField
            label={translate("suppliers.form.autoPo")}
            labelBadge={soon}
            hint={translate("suppliers.form.autoPoHint")}
          >
            {({ id }) => (
              <span className="flex h-8 items-center">
                <ToggleSwitch
                  id={id}
                  disabled
                  checked={false}
                  onChange={() => {}}
                  label={translate("common.off")}
                />
              </span>
            )}
          </FormField>
          <AmountField
            {...field("minimumOrderValue")}
            unit={translate("common.currencySymbol")}
            hint={translate("suppliers.form.minimumOrderHint")}
          />
        </FieldGrid>
      </SectionCard>
      <TaxSection form={form} />
      <SectionCard
        title={translate("suppliers.form.sectionCustom")}
        subtitle={translate("suppliers.form.customHint")}
      >
        <CustomFieldRows form={form} />
      </SectionCard>
    </>
  );
}
