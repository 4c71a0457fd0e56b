/*
 * Shows how an expense was paid, from which account and under what outside reference, with the
 * notes as a separate card. Method and account are tied: choosing another method clears the
 * account, and both are fixed once the expense is posted. The reference number and the notes stay
 * editable even then.
 */
import { translate } from "#ui/i18n/translate.ts";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { MoneyAccountSelect } from "#ui/kit/payment/money-account-select.tsx";
import { PaymentMethodOptions } from "#ui/kit/payment/payment-method-field.tsx";
import { Field, Text } from "#ui/kit/record/fields.tsx";
import { FieldGrid, SectionCard } from "#ui/kit/record/sections.tsx";
import type { ExpenseFields, ExpenseFormControl } from "./fields.ts";

interface PaymentSectionProps {
  form: ExpenseFormControl;
  field: ExpenseFields;
  /** The account that is in the books; null while it can still be chosen. */
  postedFrom: string | null;
}

export function PaymentSection({ form, field, postedFrom }: PaymentSectionProps) {
  const { paymentMethod: method, paidFromAccountId: accountId } = form.values;
  const paidFrom = translate("expenses.form.paidFrom");
  // The select speaks of null for no account and the form of an empty string; this translates one
  // way, and the value given to the select translates back.
  const setAccount = (id: string | null) => form.change({ paidFromAccountId: id ?? "" });
  return (
    <SectionCard title={translate("expenses.form.paymentTitle")} density="default">
      <FieldGrid cols={3}>
        <Field {...field("paymentMethod")} required>
          {({ onChange, ...control }) => (
            <SelectInput
              {...control}
              disabled={postedFrom !== null}
              onChange={(event) => {
                // The field's own handler stores the new method first. Were the account left as it
                // was, an account chosen for the old method would be saved with the new one.
                onChange(event);
                // Another method has another usual account.
                setAccount(null);
              }}
            >
              <PaymentMethodOptions />
            </SelectInput>
          )}
        </Field>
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
      <Text
        {...field("referenceNumber")}
        mono
        placeholder={translate("expenses.form.referencePlaceholder")}
        optionalNote={translate("common.optionalNote")}
      />
    </SectionCard>
  );
}

/**
 * Separate from the payment card because the field rules can hide the notes on their own.
 */
export const NotesSection = ({ field }: { field: ExpenseFields }) => (
  <SectionCard title={translate("expenses.form.notesTitle")} density="default">
    <Field {...field("notes")}>{(control) => <TextArea {...control} />}</Field>
  </SectionCard>
);
