import type { ReactNode } from "react";
import { Controller, type ControllerRenderProps, type UseFormReturn } from "react-hook-form";
import { CreateExpenseSchema } from "#shared/accounting/expenses.ts";
import { DateInput } from "#ui/kit/dates/date-input.tsx";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import type { ExpenseFormValues } from "./values.ts";

export type ExpenseFormControl = UseFormReturn<ExpenseFormValues>;

interface ExpenseFieldProps<Name extends keyof ExpenseFormValues> {
  form: ExpenseFormControl;
  name: Name;
  label: string;
  required?: boolean;
  hint?: string;
  note?: string | undefined;
  className?: string;
  children: (control: ControllerRenderProps<ExpenseFormValues, Name> & FieldAttributes) => ReactNode;
}

/** A field with its label and what is wrong with it. */
export function ExpenseField<Name extends keyof ExpenseFormValues>(props: ExpenseFieldProps<Name>) {
  const { form, name, note, children, ...field } = props;
  return (
    <Controller
      control={form.control}
      name={name}
      render={({ field: control, fieldState }) => (
        <FormField {...field} optionalNote={note} error={fieldState.error?.message}>
          {(attributes) =>
            children({ ...control, ...attributes, maxLength: textLimit(CreateExpenseSchema, name) })
          }
        </FormField>
      )}
    />
  );
}

interface ExpenseDateProps {
  form: ExpenseFormControl;
  name: "expenseDate" | "nextDueDate" | "endDate";
  label: string;
  required?: boolean;
  disabled?: boolean;
  guide: string;
}

export const ExpenseDate = ({ disabled, guide, ...field }: ExpenseDateProps) => (
  <ExpenseField {...field}>
    {({ ref: _, name: _name, onBlur: _onBlur, ...control }) => (
      <DateInput {...control} disabled={disabled} guide={guide} />
    )}
  </ExpenseField>
);
