import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { readMobileInput } from "./phone.ts";
import { PrefixedInput } from "./prefixed-input.tsx";
import type { TextInputProps } from "./text-input.tsx";

type PhoneInputProps = Omit<TextInputProps, "prefix" | "shape">;

/** A mobile number. The caller reads its digits, without the country's code that people type in front. */
export function PhoneInput({ className, ...rest }: PhoneInputProps) {
  return (
    <PrefixedInput
      type="tel"
      inputMode="numeric"
      autoComplete="tel-national"
      placeholder={translate("auth.login.phonePlaceholder")}
      inputSize="lg"
      reads={readMobileInput}
      {...rest}
      prefix={translate("auth.login.countryCode")}
      className={classList("input-mono", className)}
    />
  );
}
