import type { ComponentProps } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { FormField } from "./form-field.tsx";
import { SelectInput } from "./select-input.tsx";
import type { LabelProps } from "./text-field.tsx";

interface SelectFieldProps
  extends LabelProps,
    Omit<ComponentProps<typeof SelectInput>, keyof LabelProps | "onChange"> {
  /** Only a field that cannot be changed does without. */
  onChange?: (chosen: string) => void;
  guide?: string;
}

/** A native select under its label. */
export function SelectField(props: SelectFieldProps) {
  const { label, required, error, hint, optionalNote, className, onChange, guide, ...input } = props;
  return (
    <FormField {...{ label, required, error, hint, optionalNote, className }}>
      {(field) => (
        <SelectInput
          {...field}
          {...input}
          onChange={onChange && ((event) => onChange(event.target.value))}
          {...guideId(guide)}
        />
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

interface OptionsProps<Value extends string> {
  of: readonly Value[];
  text: (value: Value) => string;
}

/** Values to choose from, each with its text. */
export const Options = <Value extends string>({ of, text }: OptionsProps<Value>) =>
  of.map((value) => (
    <option key={value} value={value}>
      {text(value)}
    </option>
  ));
