import type { ComponentProps } from "react";
import { FormField } from "./form-field.tsx";
import { SelectInput } from "./select-input.tsx";
import type { LabelProps } from "./text-field.tsx";

interface SelectFieldProps
  extends LabelProps,
    Omit<ComponentProps<typeof SelectInput>, keyof LabelProps | "onChange"> {
  /** Only a field that cannot be changed does without. */
  onChange?: (chosen: string) => void;
}

/** A native select under its label. */
export function SelectField(props: SelectFieldProps) {
  const { label, required, error, hint, optionalNote, className, onChange, ...input } = props;
  return (
    <FormField {...{ label, required, error, hint, optionalNote, className }}>
      {(field) => (
        <SelectInput {...field} {...input} onChange={onChange && ((event) => onChange(event.target.value))} />
      )}
    </FormField>
  );
}

/** Records to choose from, by their names. */
export const NamedOptions = ({ of }: { of: readonly { id: string; name: string }[] }) =>
  of.map(({ id, name }) => (
    <option key={id} value={id}>
      {name}
    </option>
  ));

interface OptionsProps<Value extends string | number> {
  of: readonly Value[];
  text?: (value: Value) => string;
}

/** Values to choose from, each with its text if it is not one itself. */
export const Options = <Value extends string | number>({ of, text = String }: OptionsProps<Value>) =>
  of.map((value) => (
    <option key={value} value={value}>
      {text(value)}
    </option>
  ));
