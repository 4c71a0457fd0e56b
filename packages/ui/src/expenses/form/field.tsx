/*
 * Binds the general record field to the expense schema, so that callers name a field and leave the
 * record out. The date variant builds on it and puts a date input inside.
 */
import { CreateExpenseSchema } from "#shared/accounting/expenses.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { RecordField, type RecordFieldProps } from "#ui/kit/record/record-field.tsx";
import type { RecordForm } from "#ui/kit/record/use-record-form.ts";
import type { ExpenseFormValues } from "./values.ts";

export type ExpenseFormControl = RecordForm<ExpenseFormValues>;

type ExpenseFieldProps<Name extends keyof ExpenseFormValues> = Omit<
  RecordFieldProps<ExpenseFormValues, Name>,
  "record"
>;

export const ExpenseField = <Name extends keyof ExpenseFormValues>(props: ExpenseFieldProps<Name>) => (
  <RecordField {...props} record={CreateExpenseSchema} />
);

interface ExpenseDateProps {
  form: ExpenseFormControl;
  /**
   * Limited to the form's three date fields.
   */
  name: "expenseDate" | "nextDueDate" | "endDate";
  label: string;
  required?: boolean;
  hint?: string | undefined;
  disabled?: boolean;
  guide: string;
}

/**
 * The control's name and onBlur are taken out before the rest is spread onto the date input;
 * label, hint and required go to the surrounding field.
 */
export const ExpenseDate = ({ disabled, guide, ...field }: ExpenseDateProps) => (
  <ExpenseField {...field}>
    {({ name: _, onBlur: _onBlur, ...control }) => (
      <DateInput {...control} disabled={disabled} guide={guide} />
    )}
  </ExpenseField>
);
