/*
 * Lays out the terms tab of the supplier form in cards for payment, purchase, tax and custom
 * fields. The working inputs take their props from supplierFields(form), so what is typed goes
 * into the form values shared with the other tabs. The currency select and the autoPo switch are
 * disabled and bound to no form value. Amounts stay free text while being typed and are tidied
 * when the input is left. The tax card keeps its own open state and unfolds by itself when tdsRate
 * needs attention.
 */
import { type ComponentProps, useState } from "react";
import { SUPPLIER_PAYMENT_MODES, SUPPLIER_TDS_SECTIONS } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { Options } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { useHoldsUnread } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Field, type FieldProps, type Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { type SupplierFormControl, supplierFields } from "./fields.ts";
import { CustomFieldRows } from "./text-rows.tsx";

/**
 * Credit days lose all but their digits on each keystroke, so "30 days" is stored as "30" and
 * letters never reach the Number() call in supplierFormToInput. An emptied input stays an empty
 * text, which is sent as null and not as 0.
 */
export function SupplierTermsTab({ form }: { form: SupplierFormControl }) {
  const field = supplierFields(form);
  // One element serves both disabled fields. React elements are immutable, so the same one may
  // stand in two places.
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
                <Options
                  of={SUPPLIER_PAYMENT_MODES}
                  text={(mode) => translate(`suppliers.paymentMode.${mode}`)}
                />
              </SelectInput>
            )}
          </Field>
          <FormField label={translate("suppliers.form.currency")} labelBadge={soon}>
            {(attributes) => (
              <SelectInput {...attributes} disabled guide="suppliers.supplier-form.currency-select">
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

/** What few suppliers need stays closed until it is asked for. */
function TaxSection({ form }: { form: SupplierFormControl }) {
  // Local to this component, so the card is closed again after each remount, unless one of the two
  // conditions below opens it. Setting the state during render makes React render again before it
  // shows anything, and the `!isOpen` test keeps that from repeating without end.
  const [isOpen, setOpen] = useState(false);
  // Called on its own line because a hook has to run on every render. Moved into the condition
  // below, it would be skipped whenever the card is open, and React would see the order of hooks
  // change.
  const holdsUnread = useHoldsUnread("tdsRate");
  // A save would stop at what nobody sees.
  if (!isOpen && (holdsUnread || form.faultOf("tdsRate"))) setOpen(true);
  const field = supplierFields(form);
  // Names the card and, as aria-label, the button too. Screen readers then announce this title
  // together with aria-expanded instead of the hint and badge inside the button.
  const title = translate("suppliers.form.sectionTax");
  return (
    <SectionCard title={title} density="default">
      <PlainButton
        aria-label={title}
        aria-expanded={isOpen}
        className="flex h-8 items-center gap-1.5 self-start rounded-(--radius) text-ink-2 hover:text-ink"
        onClick={() => setOpen(!isOpen)}
        guide="suppliers.supplier-form.tax-collapse"
      >
        <Icon name="percent" />
        {translate("suppliers.form.taxHint")}
        <span className="badge badge-neutral">{translate("common.optional")}</span>
        <Icon name={isOpen ? "chevronUp" : "chevronDown"} size={12} />
      </PlainButton>
      {isOpen && (
        <>
          <FieldGrid cols={3}>
            <Field {...field("tdsSection")}>
              {(control) => (
                <SelectInput {...control}>
                  <Options
                    of={SUPPLIER_TDS_SECTIONS}
                    text={(section) => translate(`suppliers.tdsSection.${section}`)}
                  />
                </SelectInput>
              )}
            </Field>
            <AmountField {...field("tdsRate")} unit="%" unitSide="right" />
            <Field {...field("tcsApplicable")}>
              {({ value, onChange, ...control }) => (
                <SelectInput
                  {...control}
                  value={value ? "yes" : "no"}
                  onChange={(event) => onChange(event.target.value === "yes")}
                >
                  <option value="no">{translate("common.no")}</option>
                  <option value="yes">{translate("suppliers.form.tcs206c")}</option>
                </SelectInput>
              )}
            </Field>
          </FieldGrid>
          <SwitchField
            {...field("reverseChargeApplicable")}
            hint={translate("suppliers.form.rcmHint")}
            words={{ on: translate("common.on"), off: translate("common.off") }}
          />
        </>
      )}
    </SectionCard>
  );
}

/**
 * Takes the props of Text, so that the result of field("tdsRate") can be spread in and a hint
 * added just as for a plain text field.
 */
interface AmountFieldProps extends ComponentProps<typeof Text> {
  /**
   * Drawn at the edge of the input, such as "%" for tdsRate. It is passed as decoration beside the
   * value and never becomes part of the text that is stored.
   */
  unit: string;
  /**
   * When left out, as for minimumOrderValue, PrefixedInput decides the side.
   */
  unitSide?: "left" | "right";
}

/** Rupees or per cent, settled to two decimals when the field is left. */
const AmountField = ({ unit, unitSide, ...field }: AmountFieldProps) => (
  <Field {...field}>
    {({ onChange, onBlur, ...control }) => (
      <PrefixedInput
        {...control}
        prefix={unit}
        side={unitSide}
        inputMode="decimal"
        placeholder="0"
        onChange={(event) => onChange(event.target.value)}
        onBlur={() => {
          // Typing passes through untouched, because tidying on each keystroke would fight whoever
          // is halfway through "500.". On leaving, ".5" becomes "0.5". The tidied text is handed
          // over before onBlur, so that the form hears of the new value before it hears that the
          // field was left.
          onChange(tidyAmountText(control.value));
          // onBlur was taken out of `control` above, so PrefixedInput does not get it by itself.
          // Without this call the form would not learn that the field was left.
          onBlur();
        }}
      />
    )}
  </Field>
);

interface SwitchFieldProps extends FieldProps<boolean> {
  /** What stands beside the switch. */
  words: { on: string; off: string };
}

/**
 * Only the id, value and change handler are taken from what Field offers; the other props given
 * here, such as the hint, go to Field itself. The id goes to the switch so that Field's label can
 * point at it.
 */
const SwitchField = ({ words, ...field }: SwitchFieldProps) => (
  <Field {...field}>
    {({ id, value, onChange }) => (
      <span className="flex h-8 items-center">
        <ToggleSwitch id={id} checked={value} onChange={onChange} label={value ? words.on : words.off} />
      </span>
    )}
  </Field>
);
