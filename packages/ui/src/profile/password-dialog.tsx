/*
 * Gives the account a new password, proved either by the present one or by a code sent to the
 * registered mobile. The mode picks the proof: a change takes one submit, while set and reset take
 * two, the first to request the code and the second to send it along with the new password.
 * Sending and saving are two requests with errors of their own, which share one line under the
 * form. Once a save succeeds, the session is refreshed and the dialog closes.
 */
import { type FormEvent, useId, useState } from "react";
import { api } from "#ui/api/endpoints.ts";
import { ApiError, AuthApiError } from "#ui/api/errors.ts";
import { refusalText, useRequest } from "#ui/data/use-request.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { focusAnew, focusFirstField, sendForm } from "#ui/kit/fields/focus-first.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { checkNewPassword } from "#ui/kit/fields/new-password.ts";
import { NewPasswordFields } from "#ui/kit/fields/new-password-fields.tsx";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { PasswordField } from "#ui/kit/fields/password-field.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useRefreshSession } from "#ui/session/me.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { isWholeCode } from "#ui/session/use-one-time-code.ts";

interface PasswordDialogProps {
  onClose: () => void;
  hasPassword: boolean;
  phone: string | null;
}

/** Whoever knows the present password changes it; everybody else proves the mobile number. */
type Mode = "change" | "set" | "reset";

/**
 * The same status means different things by mode: a 400 while changing is told as a wrong present
 * password, but a 400 while resetting falls through to the general text, since no present password
 * was sent.
 */
function saveFailureText(error: unknown, mode: Mode): string {
  // An error of another class carries no status to go by; 0 matches none of the cases below, so it
  // gets the general text too.
  const status = error instanceof ApiError || error instanceof AuthApiError ? error.status : 0;
  if (status === 403) return translate("account.errorSessionStale");
  if (mode === "change" && (status === 400 || status === 401)) return translate("account.errorCurrentWrong");
  return refusalText(error);
}

/** Draw it while it is open: nothing that was typed may stay behind. */
export function PasswordDialog({ onClose, hasPassword, phone }: PasswordDialogProps) {
  // Read on the first draw only. When a first password has been saved and the refreshed session
  // says there is one, the form does not jump to the other mode before it closes.
  const [mode, setMode] = useState<Mode>(hasPassword ? "change" : "set");
  const [current, setCurrent] = useState("");
  const [password, setPassword] = useState("");
  const [confirm, setConfirm] = useState("");
  const [code, setCode] = useState("");
  const [isCodeSent, setCodeSent] = useState(false);
  const [isVerified, setVerified] = useState(false);
  const sending = useRequest();
  const saving = useRequest((error) => saveFailureText(error, mode));
  const refreshSession = useRefreshSession();
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const formId = useId();

  // The error line shows the sending error and, failing that, the saving one. Clearing just one of
  // them could bring the other to light.
  function clearError() {
    sending.setError(null);
    saving.setError(null);
  }

  // Drops both proofs and forgets that a code was sent, so coming back to the reset starts with a
  // new request for one. The new password and its confirmation stay as typed.
  function switchTo(next: Mode) {
    setMode(next);
    setCurrent("");
    setCode("");
    setCodeSent(false);
    clearError();
  }

  const sendCode = () =>
    sending.run(async () => {
      await api.auth.requestPasswordResetOtp({ phone: phone ?? "" });
      // With the sending error gone, a leftover saving error would show through beside the fresh
      // code field.
      saving.setError(null);
      setCodeSent(true);
    });

  function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    const form = event.currentTarget;
    // The first submit outside the change mode only asks for the code. The new password fields are
    // not drawn yet, so there is nothing to check.
    if (mode !== "change" && !isCodeSent) return void sendCode();
    const isProved = mode === "change" || isWholeCode(code);
    // The proof is checked before the new password: with an incomplete code, `broken` is the
    // message about the code, and the passwords are not looked at until the code is whole.
    const broken = isProved ? checkNewPassword(password, confirm) : "auth.login.invalidOtp";
    if (broken) {
      saving.setError(translate(broken));
      // Focus goes to what has to be mended. Without a whole code that is the first input of the
      // form, which is the code's first box, as the code stands above the password fields.
      return focusAnew(form.querySelector<HTMLElement>(isProved ? '[autocomplete="new-password"]' : "input"));
    }
    const change = () =>
      saving.run(async () => {
        if (mode === "change") {
          await api.account.changePassword({ currentPassword: current, newPassword: password });
        } else {
          // Code and new password travel in one request, so a wrong code is found out only here,
          // not when it is typed. The tick beside the number therefore waits for this answer, and
          // shows while the session is refreshed.
          await api.account.resetPassword({ phone: phone ?? "", otp: code, newPassword: password });
          setVerified(true);
        }
        // Closing comes last, so that the screen behind the dialog already has the new session. If
        // a step before it throws, the dialog stays open.
        await refreshSession();
        onClose();
      });
    // What is refused is what proves the person: the present password, or the code.
    void sendForm(form, change);
  }

  // Reset goes first, because whoever resets has a password too and would otherwise read the title
  // for a change.
  const title =
    mode === "reset" ? "account.resetTitle" : hasPassword ? "account.changePassword" : "account.setPassword";
  // Chooses between the two steps: for a reset it is true until the code is sent and false
  // afterwards, which turns the send button into the save button and draws the new password
  // fields. For a change it is false from the start.
  const needsCode = mode !== "change" && !isCodeSent;
  return (
    <Modal
      holdsTyped
      onClose={onClose}
      size="form"
      title={translate(title)}
      footer={
        <>
          <Button variant="subtle" onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button
            // A button of its own, so that it takes the focus from the link that led here.
            key={needsCode ? "send" : "save"}
            autoFocus={needsCode}
            form={formId}
            loading={sending.isBusy || saving.isBusy}
            data-enter-submit=""
            guide={needsCode ? "account.password.send-otp-btn" : "account.password.save-btn"}
          >
            {translate(needsCode ? "auth.login.sendCode" : "common.save")}
          </Button>
        </>
      }
    >
      <form id={formId} noValidate className="flex flex-col gap-3" onSubmit={save}>
        {mode === "change" ? (
          <>
            <PasswordField
              label={translate("account.currentPassword")}
              autoFocus
              autoComplete="current-password"
              guide="account.password.current-input"
              value={current}
              onChange={(text) => {
                // Any edit takes the error away, as it spoke of what stood there before.
                setCurrent(text);
                clearError();
              }}
            />
            {hasPhoneAuth ? (
              <LinkButton onClick={() => switchTo("reset")} guide="account.password.forgot-link">
                {`${translate("auth.login.forgotPassword")} ${translate("account.resetViaOtp")}`}
              </LinkButton>
            ) : (
              <p className="text-label text-ink-3">{translate("account.forgotLocal")}</p>
            )}
          </>
        ) : (
          <>
            <RegisteredMobile
              phone={phone}
              isCodeSent={isCodeSent}
              isVerified={isVerified}
              code={code}
              onCodeChange={(digits) => {
                setCode(digits);
                clearError();
              }}
            />
            {hasPassword && (
              <LinkButton onClick={() => switchTo("change")} guide="account.password.use-current-btn">
                {translate("account.resetUseCurrentInstead")}
              </LinkButton>
            )}
          </>
        )}
        {!needsCode && (
          <NewPasswordFields
            password={password}
            confirm={confirm}
            onPasswordChange={setPassword}
            onConfirmChange={setConfirm}
            onEdit={clearError}
          />
        )}
        <ErrorLine error={sending.error ?? saving.error} />
      </form>
    </Modal>
  );
}

interface RegisteredMobileProps {
  phone: string | null;
  isCodeSent: boolean;
  /**
   * Turns true only after the server has accepted the code, not when all its digits are in.
   */
  isVerified: boolean;
  code: string;
  onCodeChange: (code: string) => void;
}

/** The number that gets a code, and the code that came. */
function RegisteredMobile(props: RegisteredMobileProps) {
  const { phone, isCodeSent, isVerified, code, onCodeChange } = props;
  const number = formatPhone(phone);
  const enterCode = translate("account.resetEnterCode");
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
        {isCodeSent ? `${translate("auth.login.otpSentTo")} ${number}` : translate("account.resetSendTo")}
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
