import { type KeyboardEvent, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { enterTarget, isTextEntry } from "#ui/kit/fields/enter-order.ts";
import { focusAnew } from "#ui/kit/fields/focus-first.ts";
import { FormField, type FormFieldProps } from "#ui/kit/fields/form-field.tsx";
import { TextInput, type TextInputProps } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { isPlainTab } from "#ui/kit/shortcuts/match.ts";

interface PasswordFieldProps extends Omit<TextInputProps, "type" | "onChange" | "value"> {
  label: FormFieldProps["label"];
  hint?: FormFieldProps["hint"];
  value: string;
  onChange: (text: string) => void;
  guide: string;
}

/** Whoever types blind would write into what lies between, where a space presses it. Shift+Tab leads there. */
function leadToNextField(event: KeyboardEvent<HTMLInputElement>) {
  const next = isPlainTab(event) ? enterTarget(event.currentTarget) : null;
  if (!isTextEntry(next)) return;
  event.preventDefault();
  focusAnew(next);
}

/** A password under its label, hidden until somebody wants to see it. */
export function PasswordField(props: PasswordFieldProps) {
  const { label, hint, invalid, value, onChange, ...rest } = props;
  const [isShown, setShown] = useState(false);
  return (
    <FormField label={label} hint={hint} invalid={invalid} required>
      {(field) => (
        <div className="relative">
          <TextInput
            autoComplete="new-password"
            {...rest}
            {...field}
            type={isShown ? "text" : "password"}
            inputSize="lg"
            className="pr-9"
            spellCheck={false}
            value={value}
            onChange={(event) => onChange(event.target.value)}
            onKeyDown={leadToNextField}
          />
          <PlainButton
            aria-label={translate("auth.login.showPassword")}
            aria-pressed={isShown}
            className="absolute inset-y-0 right-0 flex w-9 items-center justify-center rounded-(--radius) text-ink-3 hover:text-ink"
            onClick={() => setShown(!isShown)}
          >
            <Icon name={isShown ? "passwordHide" : "passwordShow"} />
          </PlainButton>
        </div>
      )}
    </FormField>
  );
}
