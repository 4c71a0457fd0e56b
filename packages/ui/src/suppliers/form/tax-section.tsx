import { useState } from "react";
import { SUPPLIER_TDS_SECTIONS } from "#shared/commerce/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { keepDecimalChars } from "#ui/lib/decimal-text.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { SUPPLIER_TDS_SECTION_LABELS } from "../labels.ts";
import { SupplierField, type SupplierFormControl } from "./field.tsx";

/** What few suppliers need stays closed until it is asked for. */
export function TaxSection({ form }: { form: SupplierFormControl }) {
  const [isOpen, setOpen] = useState(false);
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
        <Icon name={isOpen ? "chevronUp" : "chevronDown"} size={12} />
      </button>
      {isOpen && (
        <>
          <FieldGrid cols={3}>
            <SupplierField form={form} name="tdsSection">
              {(control) => (
                <SelectInput {...control}>
                  {SUPPLIER_TDS_SECTIONS.map((section) => (
                    <option key={section} value={section}>
                      {translate(SUPPLIER_TDS_SECTION_LABELS[section])}
                    </option>
                  ))}
                </SelectInput>
              )}
            </SupplierField>
            <SupplierField form={form} name="tdsRate">
              {({ onChange, onBlur, ...control }) => (
                <PrefixedInput
                  {...control}
                  prefix="%"
                  side="right"
                  inputMode="decimal"
                  placeholder="0"
                  onChange={(event) => onChange(keepDecimalChars(event.target.value))}
                  onBlur={() => {
                    onChange(tidyAmountText(control.value));
                    onBlur();
                  }}
                />
              )}
            </SupplierField>
            <SupplierField form={form} name="tcsApplicable">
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
            </SupplierField>
          </FieldGrid>
          <SupplierField
            form={form}
            name="reverseChargeApplicable"
            hint={translate("suppliers.form.rcmHint")}
          >
            {({ id, value, onChange }) => (
              <span className="flex h-8 items-center">
                <ToggleSwitch
                  id={id}
                  checked={value}
                  onChange={onChange}
                  label={translate(value ? "common.on" : "common.off")}
                />
              </span>
            )}
          </SupplierField>
        </>
      )}
    </SectionCard>
  );
}
