/*
 * Shows a boolean form field as a toggle switch: Field passes down the id, value and change
 * handler, and the text beside the switch follows the value.
 */
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Field, type FieldProps } from "#ui/kit/record/fields.tsx";

interface SwitchFieldProps extends FieldProps<boolean> {
  /** What stands beside the switch. */
  words: { on: string; off: string };
}

export const SwitchField = ({ words, ...field }: SwitchFieldProps) => (
  <Field {...field}>
    {({ id, value, onChange }) => (
      <span className="flex h-8 items-center">
        <ToggleSwitch id={id} checked={value} onChange={onChange} label={value ? words.on : words.off} />
      </span>
    )}
  </Field>
);
