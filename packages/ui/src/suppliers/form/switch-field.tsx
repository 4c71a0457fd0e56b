import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { SupplierField, type SupplierFormControl } from "./field.tsx";

interface SwitchFieldProps {
  form: SupplierFormControl;
  name: "purchasePriceIncludesGst" | "reverseChargeApplicable";
  hint: string;
  /** What stands beside the switch. */
  words: { on: string; off: string };
}

export const SwitchField = ({ words, ...field }: SwitchFieldProps) => (
  <SupplierField {...field}>
    {({ id, value, onChange }) => (
      <span className="flex h-8 items-center">
        <ToggleSwitch id={id} checked={value} onChange={onChange} label={value ? words.on : words.off} />
      </span>
    )}
  </SupplierField>
);
