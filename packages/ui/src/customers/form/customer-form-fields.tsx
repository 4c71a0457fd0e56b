import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { ADDRESS_FIELDS, BILL_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { gstinNote } from "#ui/kit/fields/faults.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { NamedOptions, Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TagInput } from "#ui/kit/fields/tag-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { gstinText } from "#ui/kit/fields/text-readers.ts";
import { Field, fieldsOf, type RecordForm, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { formatBalance } from "#ui/lib/money-format.ts";
import { type CustomerFormValues, customerState } from "./customer-form-values.ts";

/** In px at 100 % scale. */
const CUSTOMER_NOTES_MIN_HEIGHT = 52;
const GUIDE = "customers.customer-form";
const GUIDES: Partial<Record<string, string>> = {
  companyName: "company-input",
  defaultPriceTierId: "price-tier-select",
  defaultPaymentMode: "payment-mode-select",
  tags: "tags-field",
  addressLine1: "address1-input",
  addressLine2: "address2-input",
};

interface CustomerFormFieldsProps {
  form: RecordForm<CustomerFormValues>;
  rules: FieldRules;
  tiers: readonly { id: string; name: string }[];
  /** Of a stored customer. */
  balanceDue: string | undefined;
}

export function CustomerFormFields({ form, rules, tiers, balanceDue }: CustomerFormFieldsProps) {
  const { gstin } = form.values;
  const field = fieldsOf({
    form,
    rules,
    record: CreateCustomerSchema,
    textsOf: (name) => ({
      label: translate(`customers.form.${name}`),
      placeholder: findText(`customers.form.${String(name)}Placeholder`),
      guide: `${GUIDE}.${GUIDES[name] ?? `${kebabCase(name)}-input`}`,
    }),
  });
  return (
    <>
      <SectionCard title={translate("customers.form.sectionContact")} density="default">
        <FieldGrid cols={3}>
          <Text {...field("name")} required inputSize="lg" autoFocus />
          <Field {...field("phone")} required>
            {(control) => <PhoneInput {...control} />}
          </Field>
          <Text {...field("email")} type="email" inputSize="lg" />
        </FieldGrid>
        <FieldGrid cols={2}>
          <Text {...field("companyName")} />
          <Text
            {...field("gstin")}
            mono
            hint={gstinNote(gstin)}
            onChange={(typed) =>
              form.change({ gstin: gstinText(typeof typed === "string" ? typed : typed.target.value) })
            }
          />
        </FieldGrid>
        <FieldGrid cols={3}>
          {tiers.length > 0 && (
            <Field {...field("defaultPriceTierId")} hint={translate("customers.form.priceTierHint")}>
              {(control) => (
                <SelectInput {...control}>
                  <option value="">{translate("common.select")}</option>
                  <NamedOptions of={tiers} />
                </SelectInput>
              )}
            </Field>
          )}
          <Field {...field("creditLimit")}>{(control) => <RupeeInput {...control} />}</Field>
          <TextField
            label={translate("customers.form.creditDays")}
            hint={translate("customers.form.creditDaysHint")}
            disabled
          />
        </FieldGrid>
        <FieldGrid cols={3}>
          <Text
            {...field("openingBalance")}
            hint={translate("customers.form.openingBalanceHint")}
            inputMode="decimal"
          />
          <Field {...field("defaultPaymentMode")} hint={translate("customers.form.paymentModeHint")}>
            {(control) => (
              <SelectInput {...control}>
                <option value="">{translate("common.select")}</option>
                <Options of={BILL_PAYMENT_MODES} text={(mode) => translate(`billing.pos.method.${mode}`)} />
              </SelectInput>
            )}
          </Field>
          {balanceDue !== undefined && (
            <TextField
              label={translate("words.outstanding")}
              disabled
              value={formatBalance(balanceDue).text}
              guide={`${GUIDE}.balance-due`}
            />
          )}
        </FieldGrid>
        <Field {...field("tags")}>{({ id, ...control }) => <TagInput {...control} inputId={id} />}</Field>
        <Field {...field("notes")} optionalNote={translate("customers.form.notesInternal")}>
          {(control) => <TextArea {...control} minHeight={CUSTOMER_NOTES_MIN_HEIGHT} />}
        </Field>
      </SectionCard>
      <SectionCard title={translate("customers.form.sectionPersons")} inert />
      {rules.anyShown(...ADDRESS_FIELDS) && (
        <SectionCard title={translate("customers.form.sectionBilling")} density="default">
          <Text {...field("addressLine1")} />
          <Text {...field("addressLine2")} />
          <Text {...field("area")} />
          <FieldGrid cols={3}>
            <Text {...field("city")} />
            <Field {...field("state")}>
              {({ onChange, ...control }) => (
                <GstinStateSelect
                  {...control}
                  // Nothing is written for it: the one that was chosen comes back when the GSTIN is erased.
                  value={customerState(form.values)}
                  onValueChange={onChange}
                  gstin={gstin}
                />
              )}
            </Field>
            <Text {...field("pincode")} inputMode="numeric" />
          </FieldGrid>
        </SectionCard>
      )}
      <SectionCard title={translate("customers.form.sectionShipping")} inert />
      <SectionCard title={translate("customers.form.sectionPreferences")} inert />
      <SectionCard title={translate("customers.form.sectionCustom")} inert />
    </>
  );
}
