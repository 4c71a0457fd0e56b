import type { ComponentProps, ReactNode } from "react";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Field } from "#ui/kit/record/fields.tsx";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";

interface TextControl {
  value: string;
  onChange: (typed: string) => void;
  onBlur: () => void;
}

/** For the input of an amount or a quantity: zeros at its end go when it is left. */
export const decimalInput = <Control extends TextControl>(control: Control) => ({
  ...control,
  inputMode: "decimal" as const,
  autoComplete: "off",
  onBlur() {
    const tidy = stripTrailingZeros(control.value);
    if (tidy !== control.value) control.onChange(tidy);
    control.onBlur();
  },
});

type TextFieldProps = Omit<ComponentProps<typeof Field<string>>, "children">;

interface AmountFieldProps extends TextFieldProps {
  /** After the field's own handling. */
  onLeave?: () => void;
  /** Stands on the line of the input. */
  beside?: ReactNode;
}

export const AmountField = ({ onLeave, beside, ...field }: AmountFieldProps) => (
  <Field {...field}>
    {(control) => {
      const input = decimalInput(control);
      const leave = () => {
        input.onBlur();
        onLeave?.();
      };
      return (
        <div className="flex items-center gap-2">
          <TextInput {...input} onBlur={leave} isMoney mono />
          {beside}
        </div>
      );
    }}
  </Field>
);
