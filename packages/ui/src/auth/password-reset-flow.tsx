import { useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { PHONE_DIGITS, withCountryCode } from "#ui/kit/fields/phone.ts";
import { AuthColumn } from "./auth-column.tsx";
import { AuthForm } from "./auth-form.tsx";
import { LinkButton } from "./link-button.tsx";
import { checkNewPassword } from "./new-password.ts";
import { NewPasswordFields } from "./new-password-fields.tsx";
import { PhoneEntry } from "./phone-entry.tsx";
import { SubmitButton } from "./submit-button.tsx";
import { isWholeCode } from "./use-one-time-code.ts";
import { useRequest } from "./use-request.ts";

/** A new password for an account with a mobile number, against a code that is sent there. */
export function PasswordResetFlow({ onDone }: { onDone: (hasNewPassword?: boolean) => void }) {
  const [isCodeSent, setCodeSent] = useState(false);
  const [phone, setPhone] = useState("");
  const request = useRequest();

  async function sendCode() {
    if (phone.length !== PHONE_DIGITS) return request.setError(translate("auth.login.invalidPhone"));
    await request.run(async () => {
      await api.auth.requestPasswordResetOtp({ phone: withCountryCode(phone) });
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
          onChange={(digits) => {
            setPhone(digits);
            request.setError(null);
          }}
          error={request.error}
          isBusy={request.isBusy}
          submitLabel={translate("account.resetSendCode")}
          guides={{ phone: "auth.reset.phone-input", submit: "auth.reset.send-code-btn" }}
          onSend={sendCode}
        />
      )}
      <div className="flex border-t border-line pt-4">
        <LinkButton onClick={() => onDone()} {...guideId("auth.reset.back-btn")}>
          {translate("account.resetBack")}
        </LinkButton>
      </div>
    </AuthColumn>
  );
}

interface NewPasswordStepProps {
  phone: string;
  request: ReturnType<typeof useRequest>;
  onDone: (hasNewPassword: boolean) => void;
}

function NewPasswordStep({ phone, request, onDone }: NewPasswordStepProps) {
  const { error, setError, isBusy, run } = request;
  const [code, setCode] = useState("");
  const [password, setPassword] = useState("");
  const [confirm, setConfirm] = useState("");
  const clearError = () => setError(null);

  async function save() {
    const broken = isWholeCode(code) ? checkNewPassword(password, confirm) : "auth.login.invalidOtp";
    if (broken) return setError(translate(broken));
    await run(async () => {
      await api.account.resetPassword({ phone: withCountryCode(phone), otp: code, newPassword: password });
      onDone(true);
    });
  }

  return (
    <AuthForm
      ref={focusFirstField}
      error={error}
      onSubmit={save}
      submit={
        <SubmitButton loading={isBusy} guide="auth.reset.submit-btn">
          {translate("account.resetSubmit")}
        </SubmitButton>
      }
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
