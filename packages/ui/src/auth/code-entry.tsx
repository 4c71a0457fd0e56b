import { useLayoutEffect, useRef } from "react";
import { flushSync } from "react-dom";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { isWholeCode, type OneTimeCode } from "#ui/session/use-one-time-code.ts";
import { AuthForm } from "./auth-form.tsx";
import { ResendLine } from "./resend-line.tsx";

interface CodeEntryProps {
  code: OneTimeCode;
  /** Called with every change of the digits. */
  onEdit: () => void;
  error: string | null;
  isBusy: boolean;
  submitLabel: string;
  guides: { submit: string; changeNumber?: string; resend?: string };
  onVerify: () => Promise<void>;
  onResend: () => void;
  /** Nothing where the number is known. */
  onChangeNumber?: () => void;
}

/** The six digits that were sent to a mobile number. */
export function CodeEntry(props: CodeEntryProps) {
  const { code, onEdit, error, isBusy, submitLabel, guides, onVerify, onResend, onChangeNumber } = props;
  const formRef = useRef<HTMLFormElement>(null);
  useLayoutEffect(() => focusFirstField(formRef.current), []);

  function type(digits: string) {
    const isComplete = isWholeCode(digits) && !isWholeCode(code.code);
    // Drawn at once: the form sends what it shows.
    flushSync(() => {
      code.setCode(digits);
      onEdit();
    });
    if (isComplete) formRef.current?.requestSubmit();
  }

  return (
    <AuthForm
      ref={formRef}
      error={error}
      onSubmit={onVerify}
      submit={
        <>
          <SubmitButton loading={isBusy} guide={guides.submit}>
            {submitLabel}
          </SubmitButton>
          {onChangeNumber && (
            <LinkButton onClick={onChangeNumber} {...guideId(guides.changeNumber)}>
              {translate("auth.login.changeNumber")}
            </LinkButton>
          )}
        </>
      }
    >
      <p className="text-ink-2">
        {translate("auth.login.otpSentTo")}{" "}
        <strong className="font-semibold text-ink">+91 {code.phone}</strong>
      </p>
      <OtpInput value={code.code} onChange={type} label={translate("auth.login.invalidOtp")} />
      <ResendLine secondsLeft={code.secondsToResend} onResend={onResend} guide={guides.resend} />
    </AuthForm>
  );
}
