import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { tidyAmountText } from "#ui/lib/money-format.ts";
import { SupplierField, type SupplierFormControl } from "./field.tsx";

interface AmountFieldProps {
  form: SupplierFormControl;
  name: "minimumOrderValue" | "tdsRate";
  unit: string;
  unitSide?: "left" | "right";
  hint?: string;
  guide?: string;
}

/** Rupees or per cent, settled to two decimals when the field is left. */
export const AmountField = ({ unit, unitSide, ...field }: AmountFieldProps) => (
  <SupplierField {...field}>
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
  </SupplierField>
);
