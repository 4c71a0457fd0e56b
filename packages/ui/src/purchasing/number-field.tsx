import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { keepDecimalChars } from "#ui/lib/decimal-text.ts";

interface NumberFieldProps extends Omit<TextInputProps, "onChange" | "value"> {
  label: string;
  value: string;
  onChange: (typed: string) => void;
}

/** A quantity or an amount in a line. */
export function NumberField({ label, onChange, className, ...rest }: NumberFieldProps) {
  return (
    <TextInput
      shape="gridCell"
      inputMode="decimal"
      autoComplete="off"
      aria-label={label}
      className={classList("h-7! w-full text-right", className)}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => onChange(keepDecimalChars(target.value))}
      {...rest}
    />
  );
}
