/*
 * Wraps a rupee input in a labelled form field and passes its text up as a string on each change.
 * The caller holds the value and turns it into money, as no number is made here.
 */
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { readAmount } from "#ui/kit/fields/text-readers.ts";

interface DecimalAmountInputProps {
  label: string;
  value: string;
  onChange: (typed: string) => void;
  required?: boolean;
  guide: string;
}

export const DecimalAmountInput = ({ label, value, onChange, required, guide }: DecimalAmountInputProps) => (
  <FormField label={label} required={required}>
    {(field) => (
      <RupeeInput
        {...field}
        reads={readAmount}
        placeholder="0.00"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        guide={guide}
      />
    )}
  </FormField>
);
