import { FormField, type FormFieldProps } from "./form-field.tsx";
import { TextInput, type TextInputProps } from "./text-input.tsx";

/** What a field takes for its label. */
export type LabelProps = Pick<
  FormFieldProps,
  "label" | "required" | "error" | "hint" | "optionalNote" | "className"
>;

interface TextFieldProps extends LabelProps, Omit<TextInputProps, keyof LabelProps | "value" | "onChange"> {
  value?: string;
  /** Only a field that cannot be changed does without. */
  onChange?: (text: string) => void;
}

/** A text under its label. */
export function TextField(props: TextFieldProps) {
  const { label, required, error, hint, optionalNote, className, onChange, ...input } = props;
  return (
    <FormField {...{ label, required, error, hint, optionalNote, className }}>
      {(field) => (
        <TextInput {...field} {...input} onChange={onChange && ((event) => onChange(event.target.value))} />
      )}
    </FormField>
  );
}
