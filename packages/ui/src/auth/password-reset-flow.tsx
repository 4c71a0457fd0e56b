/*
 * Resets a password in two steps: a code is sent to a mobile number, then the code is sent back
 * with the new password. The outer component holds the number and one request object, which both
 * steps share for errors and progress. A finished reset calls onDone with true and the way back
 * calls it with nothing, so the caller can tell them apart.
 */
import { useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { checkNewPassword } from "#ui/kit/fields/new-password.ts";
import { NewPasswordFields } from "#ui/kit/fields/new-password-fields.tsx";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { PHONE_DIGITS, withCountryCode } from "#ui/kit/fields/phone.ts";
import { isWholeCode } from "#ui/session/use-one-time-code.ts";
import { AuthForm } from "./auth-form.tsx";
import { PhoneEntry } from "./phone-entry.tsx";

/** A new password for an account with a mobile number, against a code that is sent there. */
export function PasswordResetFlow({ onDone }: { onDone: (hasNewPassword?: boolean) => void }) {
  const [isCodeSent, setCodeSent] = useState(false);
  const [phone, setPhone] = useState("");
  const request = useRequest();

  async function sendCode() {
    // PHONE_DIGITS is the length without the country code, which is added only in the request. A
    // number of any other length is never sent.
    if (phone.length !== PHONE_DIGITS) return request.setError(translate("auth.login.invalidPhone"));
    await request.run(async () => {
      await api.auth.requestPasswordResetOtp({ phone: withCountryCode(phone) });
      // Reached only if the request succeeded. A failure throws on the line before, and the form
      // for the number stays.
      setCodeSent(true);
    });
  }

  return (
    <AuthColumn
      heading="account.resetTitle"
      text={translate(isCodeSent ? "account.resetOtpBody" : "account.resetPhoneBody")}
    >
      {isCodeSent ? (
        <NewPasswordStep phone={phone} request={request} onDone={onDone} />
      ) : (
        <PhoneEntry
          phone={phone}
          onChange={setPhone}
          request={request}
          submitLabel={translate("auth.login.sendCode")}
          guides={{ phone: "auth.reset.phone-input", submit: "auth.reset.send-code-btn" }}
          onSend={sendCode}
        />
      )}
      <div className="flex border-t border-line pt-4">
        <LinkButton onClick={() => onDone()} guide="auth.reset.back-btn">
          {translate("account.resetBack")}
        </LinkButton>
      </div>
    </AuthColumn>
  );
}

interface NewPasswordStepProps {
  /**
   * Without the country code, as in the first step; save adds it again.
   */
  phone: string;
  request: ReturnType<typeof useRequest>;
  onDone: (hasNewPassword: boolean) => void;
}

function NewPasswordStep({ phone, request, onDone }: NewPasswordStepProps) {
  const { setError, run } = request;
  const [code, setCode] = useState("");
  const [password, setPassword] = useState("");
  const [confirm, setConfirm] = useState("");
  // Runs on every edit, so a message about the earlier input does not stand beside the new one.
  const clearError = () => setError(null);

  async function save() {
    // The code is judged first and the passwords only once it is whole, so one message shows at a
    // time. Either way the result is a translation key, or nothing if all is in order.
    const broken = isWholeCode(code) ? checkNewPassword(password, confirm) : "auth.login.invalidOtp";
    if (broken) return setError(translate(broken));
    await run(async () => {
      await api.account.resetPassword({ phone: withCountryCode(phone), otp: code, newPassword: password });
      // Skipped when the reset fails, which leaves the form and its typed texts in place for
      // another try.
      onDone(true);
    });
  }

  return (
    <AuthForm
      ref={focusFirstField}
      request={request}
      onSubmit={save}
      submit={{ guide: "auth.reset.submit-btn", children: translate("account.resetSubmit") }}
    >
      <OtpInput
        value={code}
        onChange={(digits) => {
          setCode(digits);
          clearError();
        }}
        label={translate("auth.login.invalidOtp")}
      />
      <NewPasswordFields
        password={password}
        confirm={confirm}
        onPasswordChange={setPassword}
        onConfirmChange={setConfirm}
        onEdit={clearError}
      />
    </AuthForm>
  );
}
