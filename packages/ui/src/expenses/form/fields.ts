/*
 * Turns a field's name into the props its input needs, joining the form, the field rules, the
 * create schema and the translated texts. The sections call the resulting function with a name and
 * spread what it returns.
 */
import { CreateExpenseSchema } from "#shared/accounting/expenses.ts";
import type { FieldRules } from "#ui/data/field-rules.ts";
import { findText, translate } from "#ui/i18n/translate.ts";
import { fieldsOf, type RecordForm } from "#ui/kit/record/fields.tsx";
import type { ExpenseFormValues } from "./values.ts";

export type ExpenseFormControl = RecordForm<ExpenseFormValues>;

/** What stands elsewhere too has its word there. */
const LABELS: Partial<Record<string, string>> = {
  status: translate("words.status"),
  categoryId: translate("words.category"),
  paymentMethod: translate("expenses.filter.paymentMethod"),
  frequency: translate("expenses.recurring.filterFrequency"),
  txType: translate("expenses.form.transactionType"),
};

/** The expense's fields by their names. */
export const expenseFields = (form: ExpenseFormControl, rules: FieldRules) =>
  fieldsOf({
    form,
    rules,
    record: CreateExpenseSchema,
    // A name outside the table above builds its own keys: "description" reads
    // expenses.form.description and expenses.form.descriptionPlaceholder, while "status" takes its
    // label from words.status.
    textsOf: (name: string) => ({
      label: LABELS[name] ?? translate(`expenses.form.${name}`),
      placeholder: findText(`expenses.form.${name}Placeholder`),
    }),
  });

export type ExpenseFields = ReturnType<typeof expenseFields>;
