import { type ChangeEvent, useState } from "react";
import { useTypedOver } from "#ui/kit/record/form-over-record.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { type ItemFormErrors, type ItemFormSituation, validateItemForm } from "./validate.ts";
import { type ItemFormValues, overItemAsItIs } from "./values.ts";

type Changes = Partial<ItemFormValues>;

/** The names of the fields that hold plain text. */
export type TextFieldName = {
  [Field in keyof ItemFormValues]: string extends ItemFormValues[Field] ? Field : never;
}[keyof ItemFormValues];

export interface ItemForm {
  values: ItemFormValues;
  /** What the form began with, or what was read since. */
  baseline: ItemFormValues;
  situation: ItemFormSituation;
  isChanged: boolean;
  change(changes: Changes | ((values: ItemFormValues) => Changes)): void;
  /** What an input spreads. An error shows once its field is left, not while it is being typed in. */
  input(name: string, value: string, write: (text: string) => void): InputBinding;
  text(name: TextFieldName): InputBinding;
  /** For amounts and quantities: takes digits and one point alone. */
  decimal(name: string, value: string, write: (text: string) => void): InputBinding;
  errorOf(name: string): string | undefined;
  /** For a field that was filled in without being visited. */
  markFilled(name: string): void;
  isFilled(name: string): boolean;
  /** Looks at the whole form. What is wrong is shown from then on, until a check finds nothing. */
  check(): ItemFormErrors;
  /** What the last check refused and is still wrong. */
  refusals: ItemFormErrors;
}

interface InputBinding {
  name: string;
  value: string;
  onChange(event: ChangeEvent<HTMLInputElement>): void;
  onBlur(): void;
}

const NO_ERRORS: ItemFormErrors = {};

/** `start` is what the form begins with; when it is read again, what was typed stays. */
export function useItemForm(start: ItemFormValues, situation: ItemFormSituation): ItemForm {
  const { values, begun, changes, change } = useTypedOver(
    start,
    situation.isNew ? undefined : overItemAsItIs,
  );
  const [typingIn, setTypingIn] = useState<string | null>(null);
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set());
  const [isRefused, setRefused] = useState(false);
  const errors = validateItemForm(values, situation);

  const markFilled = (name: string) => setLeft((names) => new Set(names).add(name));

  const input: ItemForm["input"] = (name, value, write) => ({
    name,
    value,
    onChange(event) {
      setTypingIn(name);
      write(event.target.value);
    },
    onBlur() {
      setTypingIn(null);
      // Whoever only passes a field that must be filled learns of it when saving.
      if (value.trim()) markFilled(name);
    },
  });

  return {
    values,
    baseline: begun,
    situation,
    isChanged: Object.keys(changes).length > 0,
    change,
    input,
    text: (name) => input(name, values[name], (text) => change({ [name]: text })),
    decimal(name, value, write) {
      const binding = input(name, value, write);
      return {
        ...binding,
        onBlur() {
          binding.onBlur();
          if (typingIn === name) write(stripTrailingZeros(value));
        },
      };
    },
    errorOf: (name) => (name !== typingIn && (isRefused || left.has(name)) ? errors[name] : undefined),
    markFilled,
    isFilled: (name) => left.has(name),
    check() {
      setRefused(Object.keys(errors).length > 0);
      setTypingIn(null);
      return errors;
    },
    refusals: isRefused ? errors : NO_ERRORS,
  };
}
