import { SUPPLIER_ACCOUNT_TYPES } from "#shared/commerce/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { SUPPLIER_ACCOUNT_TYPE_LABELS } from "../labels.ts";
import { SupplierField, type SupplierFormControl } from "./field.tsx";

export function SupplierBankingTab({ form }: { form: SupplierFormControl }) {
  return (
    <SectionCard title={translate("suppliers.form.sectionBank")} density="default">
      <FieldGrid cols={2}>
        <SupplierField form={form} name="bankName" guide="bank-name-input">
          {(control) => <TextInput {...control} placeholder={translate("suppliers.form.bankPlaceholder")} />}
        </SupplierField>
        <SupplierField form={form} name="accountHolderName">
          {(control) => (
            <TextInput {...control} placeholder={translate("suppliers.form.holderPlaceholder")} />
          )}
        </SupplierField>
        <SupplierField form={form} name="accountNumber" guide="account-number-input">
          {(control) => (
            <TextInput {...control} mono placeholder={translate("suppliers.form.accountPlaceholder")} />
          )}
        </SupplierField>
        <SupplierField form={form} name="accountType">
          {(control) => (
            <SelectInput {...control}>
              {SUPPLIER_ACCOUNT_TYPES.map((type) => (
                <option key={type} value={type}>
                  {translate(SUPPLIER_ACCOUNT_TYPE_LABELS[type])}
                </option>
              ))}
            </SelectInput>
          )}
        </SupplierField>
        <SupplierField form={form} name="ifscCode" guide="ifsc-input">
          {(control) => (
            <TextInput
              {...control}
              mono
              className="uppercase placeholder:normal-case"
              placeholder={translate("suppliers.form.ifscPlaceholder")}
            />
          )}
        </SupplierField>
        <SupplierField form={form} name="branchName">
          {(control) => (
            <TextInput {...control} placeholder={translate("suppliers.form.branchPlaceholder")} />
          )}
        </SupplierField>
      </FieldGrid>
      <SupplierField
        form={form}
        name="upiId"
        optionalNote={translate("common.optionalNote")}
        guide="upi-input"
      >
        {(control) => <TextInput {...control} placeholder={translate("suppliers.form.upiPlaceholder")} />}
      </SupplierField>
      <p className="text-label text-ink-3">{translate("suppliers.form.bankNote")}</p>
    </SectionCard>
  );
}
