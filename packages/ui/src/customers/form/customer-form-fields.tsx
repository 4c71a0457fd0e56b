import type { ReactNode } from "react";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { ADDRESS_FIELDS, BILL_PAYMENT_MODES } from "#shared/commerce/fields.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { gstinNote } from "#ui/kit/fields/faults.ts";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TagInput } from "#ui/kit/fields/tag-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { gstinText } from "#ui/kit/fields/typed.ts";
import { type FieldControl, RecordField } from "#ui/kit/record/record-field.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import type { RecordForm } from "#ui/kit/record/use-record-form.ts";
import { formatBalance } from "#ui/lib/money-format.ts";
import { withStateOf } from "#ui/parties/gstin.ts";
import type { CustomerFormValues } from "./customer-form-values.ts";

/** In px at 100 % scale. */
const CUSTOMER_NOTES_MIN_HEIGHT = 52;

interface CustomerFormFieldsProps {
  form: RecordForm<CustomerFormValues>;
  rules: FieldRules;
  tiers: readonly { id: string; name: string }[];
  /** Of a stored customer. */
  balanceDue: string | undefined;
}

type Name = keyof CustomerFormValues;

interface FieldOptions {
  /** The last part of the field's guide id. */
  guide: string;
  hint?: string | undefined;
  note?: string;
}

export function CustomerFormFields({ form, rules, tiers, balanceDue }: CustomerFormFieldsProps) {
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

  const text = (name: Exclude<Name, "tags">, options: FieldOptions, look?: TextInputProps) =>
    field(name, options, (control) => <TextInput {...control} {...look} />);

  return (
    <>
      <SectionCard title={translate("customers.form.sectionContact")} density="default">
        <FieldGrid cols={3}>
          {text("name", { guide: "name-input" }, { inputSize: "lg", autoFocus: true })}
          {field("phone", { guide: "phone-input" }, (control) => (
            <PhoneInput {...control} />
          ))}
          {text("email", { guide: "email-input" }, { type: "email", inputSize: "lg" })}
        </FieldGrid>
        <FieldGrid cols={2}>
          {text("companyName", { guide: "company-input" })}
          {field("gstin", { guide: "gstin-input", hint: gstinNote(form.values.gstin) }, (control) => (
            <TextInput
              {...control}
              mono
              onChange={(event) => form.change(withStateOf(gstinText(event.target.value)))}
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
          <TextField
            label={translate("customers.form.creditDays")}
            hint={translate("customers.form.creditDaysHint")}
            disabled
          />
        </FieldGrid>
        <FieldGrid cols={3}>
          {text(
            "openingBalance",
            { guide: "opening-balance-input", hint: translate("customers.form.openingBalanceHint") },
            { inputMode: "decimal" },
          )}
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
            <TextField
              label={translate("customers.financials.outstanding")}
              disabled
              value={formatBalance(balanceDue).text}
              guide="customers.customer-form.balance-due"
            />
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
      {rules.anyShown(...ADDRESS_FIELDS) && (
        <SectionCard title={translate("customers.form.sectionBilling")} density="default">
          {text("addressLine1", { guide: "address1-input" })}
          {text("addressLine2", { guide: "address2-input" })}
          {field("area", { guide: "area-input" }, (control) => (
            <TextInput {...control} placeholder={translate("customers.form.areaPlaceholder")} />
          ))}
          <FieldGrid cols={3}>
            {text("city", { guide: "city-input" })}
            {field("state", { guide: "state-input" }, ({ onChange, ...control }) => (
              <GstinStateSelect {...control} onValueChange={onChange} gstin={form.values.gstin} />
            ))}
            {text("pincode", { guide: "pincode-input" }, { inputMode: "numeric" })}
          </FieldGrid>
        </SectionCard>
      )}
      <SectionCard title={translate("customers.form.sectionShipping")} inert />
      <SectionCard title={translate("customers.form.sectionPreferences")} inert />
      <SectionCard title={translate("customers.form.sectionCustom")} inert />
    </>
  );
}
