import type { ComponentProps } from "react";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { Field, type Text } from "#ui/kit/record/fields.tsx";
import { tidyAmountText } from "#ui/lib/money-format.ts";

interface AmountFieldProps extends ComponentProps<typeof Text> {
  unit: string;
  unitSide?: "left" | "right";
}

/** Rupees or per cent, settled to two decimals when the field is left. */
export const AmountField = ({ unit, unitSide, ...field }: AmountFieldProps) => (
  <Field {...field}>
    {({ onChange, onBlur, ...control }) => (
      <PrefixedInput
        {...control}
        prefix={unit}
        side={unitSide}
        inputMode="decimal"
        placeholder="0"
        onChange={(event) => onChange(event.target.value)}
        onBlur={() => {
          onChange(tidyAmountText(control.value));
          onBlur();
        }}
      />
    )}
  </Field>
);
