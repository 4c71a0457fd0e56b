/*
 * Draws a password input with a button that switches between hidden and readable text. The parent
 * holds the text; only the switch is kept here, and it starts out hidden.
 */
import { type ComponentProps, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";

/**
 * `type` is left out because the button decides it, and onChange hands over the text instead of
 * the event.
 */
interface PasswordInputProps extends Omit<ComponentProps<typeof TextInput>, "type" | "onChange" | "value"> {
  /** The id and marks that the form field hands to its control. */
  a11y: FieldAttributes;
  value: string;
  onChange: (text: string) => void;
  guide: string;
}

/**
 * The order of the attributes matters. `rest` comes after autoComplete and may replace
 * "new-password", but the type, size and class are set after it and win over the caller's.
 */
export function PasswordInput({ a11y, value, onChange, guide, disabled, ...rest }: PasswordInputProps) {
  const [isShown, setShown] = useState(false);
  return (
    <div className="relative">
      <TextInput
        autoComplete="new-password"
        {...rest}
        {...a11y}
        type={isShown ? "text" : "password"}
        inputSize="lg"
        className="pr-9"
        spellCheck={false}
        disabled={disabled}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        {...guideId(guide)}
      />
      <button
        type="button"
        aria-label={translate("auth.login.showPassword")}
        aria-pressed={isShown}
        disabled={disabled}
        className="absolute inset-y-0 right-0 flex w-9 items-center justify-center rounded-(--radius) text-ink-3 hover:text-ink disabled:text-ink-off"
        onClick={() => setShown(!isShown)}
      >
        <Icon name={isShown ? "passwordHide" : "passwordShow"} />
      </button>
    </div>
  );
}
