import { SUPPLIER_ACCOUNT_TYPES } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { SUPPLIER_ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { type SupplierFormControl, supplierFields } from "./fields.ts";

export function SupplierBankingTab({ form }: { form: SupplierFormControl }) {
  const field = supplierFields(form);
  return (
    <SectionCard title={translate("suppliers.form.sectionBank")} density="default">
      <FieldGrid cols={2}>
        <Text {...field("bankName")} />
        <Text {...field("accountHolderName")} />
        <Text {...field("accountNumber")} mono />
        <Field {...field("accountType")}>
          {(control) => (
            <SelectInput {...control}>
              {SUPPLIER_ACCOUNT_TYPES.map((type) => (
                <option key={type} value={type}>
                  {translate(SUPPLIER_ACCOUNT_TYPE_LABELS[type])}
                </option>
              ))}
            </SelectInput>
          )}
        </Field>
        <Field {...field("ifscCode")}>
          {(control) => <TextInput {...control} mono className="uppercase placeholder:normal-case" />}
        </Field>
        <Text {...field("branchName")} />
      </FieldGrid>
      <Text {...field("upiId")} optionalNote={translate("common.optionalNote")} />
      <p className="text-label text-ink-3">{translate("suppliers.form.bankNote")}</p>
    </SectionCard>
  );
}
