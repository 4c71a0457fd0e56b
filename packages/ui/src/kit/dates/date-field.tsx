/*
 * Puts a date input inside the kit's labelled form field, sharing the props out between the two.
 */
import type { ComponentProps } from "react";
import { aheadNote } from "#ui/kit/fields/faults.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import type { LabelProps } from "#ui/kit/fields/text-field.tsx";
import { DateInput } from "./date-input.tsx";

interface DateFieldProps extends LabelProps, Omit<ComponentProps<typeof DateInput>, keyof LabelProps> {}

/** A date under its label. */
export function DateField(props: DateFieldProps) {
  // A hint from the caller replaces the note. "books" is only read here, so it still reaches
  // DateInput within the rest.
  const {
    label,
    required,
    error,
    hint = props.books ? aheadNote(props.value) : undefined,
    optionalNote,
    className,
    ...input
  } = props;
  return (
    <FormField {...{ label, required, error, hint, optionalNote, className }}>
      {(field) => <DateInput {...field} {...input} />}
    </FormField>
  );
}
