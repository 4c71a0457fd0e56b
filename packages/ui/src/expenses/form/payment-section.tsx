import type { FieldRules } from "#ui/data/field-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { PaymentMethodOptions } from "#ui/kit/payment/payment-method-field.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import { ExpenseField, type ExpenseFormControl } from "./field.tsx";

interface PaymentSectionProps {
  form: ExpenseFormControl;
  rules: FieldRules;
  /** The account that is in the books; null while it can still be chosen. */
  postedFrom: string | null;
}

export function PaymentSection({ form, rules, postedFrom }: PaymentSectionProps) {
  const { paymentMethod: method, paidFromAccountId: accountId } = form.values;
  const paidFrom = translate("expenses.form.paidFrom");
  const setAccount = (id: string | null) => form.change({ paidFromAccountId: id ?? "" });
  return (
    <SectionCard title={translate("expenses.form.paymentTitle")} density="default">
      <FieldGrid cols={3}>
        <ExpenseField
          required
          form={form}
          name="paymentMethod"
          label={translate("expenses.filter.paymentMethod")}
        >
          {({ onChange, ...control }) => (
            <SelectInput
              {...control}
              disabled={postedFrom !== null}
              onChange={(event) => {
                onChange(event);
                // Another method has another usual account.
                setAccount(null);
              }}
            >
              <PaymentMethodOptions />
            </SelectInput>
          )}
        </ExpenseField>
        {postedFrom === null ? (
          <MoneyAccountSelect
            direction="out"
            method={method}
            value={accountId || null}
            onChange={setAccount}
            label={paidFrom}
            guide="expenses.expense-form.paid-from"
          />
        ) : (
          <TextField label={paidFrom} disabled value={postedFrom} />
        )}
        <TextField
          label={translate("expenses.form.supplier")}
          optionalNote={translate("common.optionalNote")}
          disabled
          placeholder={translate("expenses.form.supplierPlaceholder")}
        />
      </FieldGrid>
      {rules.isShown("referenceNumber") && (
        <ExpenseField
          form={form}
          name="referenceNumber"
          label={translate("expenses.form.referenceNumber")}
          required={rules.isRequired("referenceNumber")}
          optionalNote={rules.isRequired("referenceNumber") ? undefined : translate("common.optionalNote")}
        >
          {(control) => (
            <TextInput {...control} mono placeholder={translate("expenses.form.referencePlaceholder")} />
          )}
        </ExpenseField>
      )}
    </SectionCard>
  );
}

export const NotesSection = ({ form, isRequired }: { form: ExpenseFormControl; isRequired: boolean }) => (
  <SectionCard title={translate("expenses.form.notesTitle")} density="default">
    <ExpenseField form={form} name="notes" label={translate("expenses.form.notes")} required={isRequired}>
      {(control) => <TextArea {...control} placeholder={translate("expenses.form.notesPlaceholder")} />}
    </ExpenseField>
  </SectionCard>
);
