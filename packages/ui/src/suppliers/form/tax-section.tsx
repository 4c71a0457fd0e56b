/*
 * Draws the collapsible tax card of the supplier form. Whether it is open is state of this
 * component and starts as closed on each mount, while the values are read from and written to the
 * form. Folding the card unmounts its inputs, so a fault on tdsRate forces it open again. The
 * tcsApplicable boolean is shown as a select: true becomes "yes", and picking "no" hands false
 * back to the form.
 */
import { useState } from "react";
import { SUPPLIER_TDS_SECTIONS } from "#shared/commerce/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { SUPPLIER_TDS_SECTION_LABELS } from "../labels.ts";
import { AmountField } from "./amount-field.tsx";
import { type SupplierFormControl, supplierFields } from "./fields.ts";
import { SwitchField } from "./switch-field.tsx";

/** What few suppliers need stays closed until it is asked for. */
export function TaxSection({ form }: { form: SupplierFormControl }) {
  // The call to setOpen below happens during render, which React answers by rendering this
  // component again at once. The `!isOpen` test is what ends the loop. As long as tdsRate has a
  // fault, closing the card by hand does not last, since the next render reopens it.
  const [isOpen, setOpen] = useState(false);
  // A save would stop at what nobody sees.
  if (!isOpen && form.faultOf("tdsRate")) setOpen(true);
  // Spreading the result for a name ties a Field to that form value.
  const field = supplierFields(form);
  // Used twice, as the heading of the card and as the button's aria-label. The label replaces the
  // button's inner text for screen readers.
  const title = translate("suppliers.form.sectionTax");
  return (
    <SectionCard title={title} density="default">
      <button
        type="button"
        aria-label={title}
        aria-expanded={isOpen}
        className="flex h-8 items-center gap-1.5 self-start rounded-(--radius) text-ink-2 hover:text-ink"
        onClick={() => setOpen(!isOpen)}
        {...guideId("suppliers.supplier-form.tax-collapse")}
      >
        <Icon name="percent" />
        {translate("suppliers.form.taxHint")}
        <span className="badge badge-neutral">{translate("common.optional")}</span>
        <Icon name={isOpen ? "chevronUp" : "chevronDown"} size={12} />
      </button>
      {isOpen && (
        <>
          <FieldGrid cols={3}>
            <Field {...field("tdsSection")}>
              {(control) => (
                <SelectInput {...control}>
                  {SUPPLIER_TDS_SECTIONS.map((section) => (
                    <option key={section} value={section}>
                      {translate(SUPPLIER_TDS_SECTION_LABELS[section])}
                    </option>
                  ))}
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
