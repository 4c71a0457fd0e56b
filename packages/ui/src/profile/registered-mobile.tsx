/*
 * Shows the phone number for a one-time code and, once the code is sent, the input for it. The
 * parent holds the code and both flags; typing goes up through onCodeChange and comes back as a
 * prop. Nothing here sends or checks a code.
 */
import { translate } from "#ui/i18n/translate.ts";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";

interface RegisteredMobileProps {
  phone: string | null;
  isCodeSent: boolean;
  /**
   * Independent of isCodeSent: the mark and the code input may show together.
   */
  isVerified: boolean;
  code: string;
  onCodeChange: (code: string) => void;
}

/** The number that gets a code, and the code that came. */
export function RegisteredMobile(props: RegisteredMobileProps) {
  const { phone, isCodeSent, isVerified, code, onCodeChange } = props;
  const number = formatPhone(phone);
  const enterCode = translate("account.resetEnterCode");
  // The code input is mounted when isCodeSent turns true, and React then calls the ref with its
  // wrapper. The ref function is the same one at every render, so typing a digit does not run it
  // again.
  return (
    <>
      <div className="flex items-center justify-between rounded-(--radius) border border-line bg-sunken px-3 py-2">
        <p>
          <span className="block text-label text-ink-2">{translate("account.resetRegisteredMobile")}</span>
          {number}
        </p>
        {isVerified && (
          <span className="flex items-center gap-1 text-success-ink">
            <Icon name="check" />
            {translate("account.resetVerified")}
          </span>
        )}
      </div>
      <p className="text-ink-2">
        {isCodeSent ? `${translate("account.resetCodeSentTo")} ${number}` : translate("account.resetSendTo")}
      </p>
      {isCodeSent && (
        <div ref={focusFirstField}>
          <FormField label={enterCode} required>
            {() => <OtpInput value={code} onChange={onCodeChange} label={enterCode} />}
          </FormField>
        </div>
      )}
    </>
  );
}
