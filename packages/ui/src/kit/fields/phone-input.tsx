import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { normalizeMobileInput } from "./phone.ts";
import { PrefixedInput } from "./prefixed-input.tsx";
import type { TextInputProps } from "./text-input.tsx";

type PhoneInputProps = Omit<TextInputProps, "prefix" | "shape">;

/** A mobile number. The caller reads at most ten digits, whatever was typed or pasted. */
export function PhoneInput({ onChange, className, ...rest }: PhoneInputProps) {
  return (
    <PrefixedInput
      type="tel"
      inputMode="numeric"
      autoComplete="tel-national"
      placeholder={translate("auth.login.phonePlaceholder")}
      inputSize="lg"
      {...rest}
      prefix={translate("auth.login.countryCode")}
      className={classList("input-mono", className)}
      onChange={(event) => {
        event.target.value = normalizeMobileInput(event.target.value);
        onChange?.(event);
      }}
    />
  );
}
