/*
 * Shows the code entry as an AuthForm whose one field is the OTP input. The digits live in the
 * caller's code object and the refusal in its request, so this component keeps only a ref to the
 * form. Typing the last digit submits the form itself, which leads to the same onVerify as the
 * button.
 */
import { useLayoutEffect, useRef } from "react";
import { flushSync } from "react-dom";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { isWholeCode, type OneTimeCode } from "#ui/session/use-one-time-code.ts";
import { AuthForm, type AuthRequest } from "./auth-form.tsx";

interface CodeEntryProps {
  code: OneTimeCode;
  request: AuthRequest;
  submitLabel: string;
  guides: { submit: string; changeNumber?: string; resend?: string };
  onVerify: () => Promise<void>;
  onResend: () => void;
  /** Nothing where the number is known. */
  onChangeNumber?: () => void;
}

/** The six digits that were sent to a mobile number. */
export function CodeEntry(props: CodeEntryProps) {
  const { code, request, submitLabel, guides, onVerify, onResend, onChangeNumber } = props;
  const formRef = useRef<HTMLFormElement>(null);
  // Runs once, before the first paint, when the ref already holds the form.
  useLayoutEffect(() => focusFirstField(formRef.current), []);

  function type(digits: string) {
    // Compared with the code before this change, so only the step from unfinished to whole sends.
    // With six digits, "12345" to "123456" submits, while correcting "123456" to "123457" waits
    // for the button.
    const isComplete = isWholeCode(digits) && !isWholeCode(code.code);
    // Drawn at once: the form sends what it shows.
    flushSync(() => {
      code.setCode(digits);
      request.setError(null);
    });
    // Goes through the form's submit event, so AuthForm's handler still prevents the page load and
    // calls onVerify.
    if (isComplete) formRef.current?.requestSubmit();
  }

  return (
    <AuthForm
      ref={formRef}
      request={request}
      onSubmit={onVerify}
      submit={{ guide: guides.submit, children: submitLabel }}
      below={
        onChangeNumber && (
          <LinkButton onClick={onChangeNumber} guide={guides.changeNumber}>
            {translate("auth.login.changeNumber")}
          </LinkButton>
        )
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

interface ResendLineProps {
  secondsLeft: number;
  onResend: () => void;
  guide?: string;
}

function ResendLine({ secondsLeft, onResend, guide }: ResendLineProps) {
  // At 12 the line counts down as text; at 0 the link takes its place, so nobody can resend
  // earlier from here.
  if (secondsLeft > 0) {
    return <p className="text-ink-3">{`${translate("auth.login.resendIn")} ${secondsLeft}s`}</p>;
  }
  return (
    <LinkButton onClick={onResend} guide={guide}>
      {translate("auth.login.resendCode")}
    </LinkButton>
  );
}
