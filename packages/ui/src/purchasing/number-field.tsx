import type { FocusEvent, MouseEvent } from "react";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { keepDecimalChars } from "#ui/lib/decimal-text.ts";

/** A new number replaces the old one, also where the field was entered by a click. */
export const selectedOnEntry = {
  onFocus: ({ target }: FocusEvent<HTMLInputElement>) => target.select(),
  onMouseDown(event: MouseEvent<HTMLInputElement>) {
    if (document.activeElement === event.currentTarget) return;
    // Otherwise the click would set its cursor into the number.
    event.preventDefault();
    event.currentTarget.focus();
  },
};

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
      {...selectedOnEntry}
      onChange={({ target }) => onChange(keepDecimalChars(target.value))}
      {...rest}
    />
  );
}
