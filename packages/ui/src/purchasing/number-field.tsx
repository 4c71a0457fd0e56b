import { useLayoutEffect, useRef } from "react";
import { selectedOnEntry } from "#ui/kit/fields/selected-on-entry.ts";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface NumberFieldProps extends Omit<TextInputProps, "onChange" | "value"> {
  label: string;
  value: string;
  onChange: (typed: string) => void;
  /** What it counts, beside it: "Kg". */
  unit?: string | undefined;
}

/** For the head of a column whose fields have their unit beside them: it ends with the fields. */
export const OVER_UNIT = "pr-11!";

/** A quantity or an amount in a line. */
export function NumberField({ label, value, onChange, unit, className, ...rest }: NumberFieldProps) {
  const fieldRef = useRef<HTMLInputElement>(null);
  const typed = useRef(value);
  // A cost that is read late comes in under the hand: what is typed next is not the end of it.
  useLayoutEffect(() => {
    const field = fieldRef.current;
    if (value !== typed.current && field === document.activeElement) field?.select();
    typed.current = value;
  }, [value]);
  const field = (
    <TextInput
      ref={fieldRef}
      shape="gridCell"
      inputMode="decimal"
      aria-label={label}
      className={classList("h-7! w-full text-right", className)}
      {...selectedOnEntry}
      value={value}
      onChange={({ target }) => {
        typed.current = target.value;
        onChange(target.value);
      }}
      {...rest}
    />
  );
  if (unit === undefined) return field;
  return (
    <span className="flex items-center gap-1">
      {field}
      <span title={unit} className="w-8 flex-none truncate text-left text-label text-ink-3">
        {unit}
      </span>
    </span>
  );
}
