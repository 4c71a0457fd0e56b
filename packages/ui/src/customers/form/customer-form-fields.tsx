import type { ReactNode } from "react";
import type { UseFormReturn } from "react-hook-form";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { BILL_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TagInput } from "#ui/kit/fields/tag-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { type FieldControl, RecordField } from "#ui/kit/record/record-field.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { formatBalance } from "#ui/lib/money-format.ts";
import { CUSTOMER_NOTES_MIN_HEIGHT } from "../constants.ts";
import type { CustomerFormValues } from "./customer-form-values.ts";

interface CustomerFormFieldsProps {
  form: UseFormReturn<CustomerFormValues>;
  rules: FieldRules;
  tiers: readonly { id: string; name: string }[];
  /** Of a stored customer. */
  balanceDue: string | undefined;
}

type Name = keyof CustomerFormValues;

interface FieldOptions {
  /** The last part of the field's guide id. */
  guide: string;
  hint?: string;
  note?: string;
}

export function CustomerFormFields({ form, rules, tiers, balanceDue }: CustomerFormFieldsProps) {
  const gstin = form.watch("gstin");

  /** The field, unless the shop has switched it off. A customer always has a name and a number. */
  function field<Field extends Name>(
    name: Field,
    { guide, hint, note }: FieldOptions,
    draw: (control: FieldControl<CustomerFormValues, Field>) => ReactNode,
  ) {
    const isCore = name === "name" || name === "phone";
    if (!isCore && !rules.isShown(name)) return null;
    const isRequired = isCore || rules.isRequired(name);
    const label: `customers.form.${Name}` = `customers.form.${name}`;
    return (
      <RecordField
        key={name}
        form={form}
        name={name}
        record={CreateCustomerSchema}
        label={translate(label)}
        required={isRequired}
        hint={hint}
        optionalNote={isRequired ? undefined : note}
        guide={`customers.customer-form.${guide}`}
      >
        {draw}
      </RecordField>
    );
  }

  return (
    <>
      <SectionCard title={translate("customers.form.sectionContact")} density="default">
        <FieldGrid cols={3}>
          {field("name", { guide: "name-input" }, (control) => (
            <TextInput {...control} inputSize="lg" autoFocus />
          ))}
          {field("phone", { guide: "phone-input" }, (control) => (
            <PhoneInput {...control} />
          ))}
          {field("email", { guide: "email-input" }, (control) => (
            <TextInput {...control} type="email" inputSize="lg" />
          ))}
        </FieldGrid>
        <FieldGrid cols={2}>
          {field("companyName", { guide: "company-input" }, (control) => (
            <TextInput {...control} />
          ))}
          {field("gstin", { guide: "gstin-input" }, (control) => (
            <TextInput
              {...control}
              mono
              onChange={(event) => control.onChange(event.target.value.toUpperCase())}
            />
          ))}
        </FieldGrid>
        <FieldGrid cols={3}>
          {tiers.length > 0 &&
            field(
              "defaultPriceTierId",
              { guide: "price-tier-select", hint: translate("customers.form.priceTierHint") },
              (control) => (
                <SelectInput {...control}>
                  <option value="">{translate("common.select")}</option>
                  {tiers.map(({ id, name }) => (
                    <option key={id} value={id}>
                      {name}
                    </option>
                  ))}
                </SelectInput>
              ),
            )}
          {field("creditLimit", { guide: "credit-limit-input" }, (control) => (
            <PrefixedInput {...control} prefix={translate("common.currencySymbol")} inputMode="decimal" />
          ))}
          <FormField
            label={translate("customers.form.creditDays")}
            hint={translate("customers.form.creditDaysHint")}
          >
            {(attributes) => <TextInput {...attributes} disabled />}
          </FormField>
        </FieldGrid>
        <FieldGrid cols={3}>
          {field("openingBalance", { guide: "opening-balance-input" }, (control) => (
            <TextInput {...control} inputMode="decimal" />
          ))}
          {field(
            "defaultPaymentMode",
            { guide: "payment-mode-select", hint: translate("customers.form.paymentModeHint") },
            (control) => (
              <SelectInput {...control}>
                <option value="">{translate("common.select")}</option>
                {BILL_PAYMENT_MODES.map((mode) => (
                  <option key={mode} value={mode}>
                    {translate(`billing.pos.method.${mode}`)}
                  </option>
                ))}
              </SelectInput>
            ),
          )}
          {balanceDue !== undefined && (
            <FormField label={translate("customers.financials.outstanding")}>
              {(attributes) => (
                <TextInput
                  {...attributes}
                  disabled
                  value={formatBalance(balanceDue).text}
                  {...guideId("customers.customer-form.balance-due")}
                />
              )}
            </FormField>
          )}
        </FieldGrid>
        {field("tags", { guide: "tags-field" }, ({ id, value, onChange, ...attributes }) => (
          <TagInput
            aria-invalid={attributes["aria-invalid"]}
            aria-describedby={attributes["aria-describedby"]}
            inputId={id}
            value={value}
            onChange={onChange}
            guide="customers.customer-form.tags-field"
          />
        ))}
        {field(
          "notes",
          { guide: "notes-input", note: translate("customers.form.notesInternal") },
          (control) => (
            <TextArea
              {...control}
              minHeight={CUSTOMER_NOTES_MIN_HEIGHT}
              placeholder={translate("customers.form.notesPlaceholder")}
            />
          ),
        )}
      </SectionCard>
      <SectionCard title={translate("customers.form.sectionPersons")} inert />
      {rules.anyShown("addressLine1", "addressLine2", "area", "city", "state", "pincode") && (
        <SectionCard title={translate("customers.form.sectionBilling")} density="default">
          {field("addressLine1", { guide: "address1-input" }, (control) => (
            <TextInput {...control} />
          ))}
          {field("addressLine2", { guide: "address2-input" }, (control) => (
            <TextInput {...control} />
          ))}
          {field("area", { guide: "area-input" }, (control) => (
            <TextInput {...control} placeholder={translate("customers.form.areaPlaceholder")} />
          ))}
          <FieldGrid cols={3}>
            {field("city", { guide: "city-input" }, (control) => (
              <TextInput {...control} />
            ))}
            {field("state", { guide: "state-input" }, ({ onChange, ...control }) => (
              <GstinStateSelect {...control} onValueChange={onChange} gstin={gstin} />
            ))}
            {field("pincode", { guide: "pincode-input" }, (control) => (
              <TextInput {...control} inputMode="numeric" />
            ))}
          </FieldGrid>
        </SectionCard>
      )}
      <SectionCard title={translate("customers.form.sectionShipping")} inert />
      <SectionCard title={translate("customers.form.sectionPreferences")} inert />
      <SectionCard title={translate("customers.form.sectionCustom")} inert />
    </>
  );
}
