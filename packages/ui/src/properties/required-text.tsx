/*
 * Keeps and draws a text field that may not be blank. A dialog calls the hook, hands the result to
 * the field as its text, and calls take() when it saves. That returns the trimmed text, or marks
 * the field and focuses it; the next typing clears the mark.
 */
import { type ReactNode, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import type { TextInputProps } from "#ui/kit/fields/text-input.tsx";

/** A text that has to be there when the dialog saves. */
export function useRequiredText(start = "") {
  const inputRef = useRef<HTMLInputElement>(null);
  const [value, setValue] = useState(start);
  const [isMissing, setMissing] = useState(false);
  return {
    inputRef,
    value,
    isMissing,
    type(text: string) {
      setValue(text);
      setMissing(false);
    },
    /** The text as it is saved; null leads back to the empty field. */
    take(): string | null {
      const text = value.trim();
      // PropertyDialog also reads an existing entry during its first render. A text that is not
      // blank returns here, before any state is set.
      if (text) return text;
      setMissing(true);
      inputRef.current?.focus();
      return null;
    },
  };
}

interface RequiredTextFieldProps extends Pick<TextInputProps, "placeholder" | "disabled" | "maxLength"> {
  label: string;
  text: ReturnType<typeof useRequiredText>;
  hint?: ReactNode;
  guide: string;
}

export function RequiredTextField({ label, text, hint, guide, ...input }: RequiredTextFieldProps) {
  return (
    <TextField
      label={label}
      required
      hint={hint}
      error={text.isMissing ? translate("common.required") : undefined}
      {...input}
      ref={text.inputRef}
      value={text.value}
      onChange={text.type}
      guide={guide}
    />
  );
}
