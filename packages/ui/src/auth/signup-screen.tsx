import { useState } from "react";
import { useLocation } from "react-router";
import type { PendingInvitation } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { useRefreshSession } from "#ui/session/me.ts";
import { useMayOpenShop } from "#ui/session/own-shop.ts";
import { isWholeCode, useOneTimeCode } from "#ui/session/use-one-time-code.ts";
import { CodeEntry } from "./code-entry.tsx";
import { useCreateShop } from "./create-shop.ts";
import { NotInThisShop } from "./create-shop-screen.tsx";
import { useGoHome } from "./go-home.ts";
import { JoinShopCard } from "./join-shop-card.tsx";
import { requestSetPasswordPrompt } from "./set-password-flag.ts";
import { SignupDetails } from "./signup-details.tsx";
import { StepIndicator } from "./step-indicator.tsx";

const HEADINGS = {
  1: "auth.signup.heading",
  2: "auth.signup.verifyHeading",
  3: "auth.signup.setUpHeading",
} as const;

/** A new account, proved by its mobile number, and the shop that it opens. */
export function SignupScreen() {
  const [step, setStep] = useState<1 | 2 | 3>(1);
  const [invitation, setInvitation] = useState<PendingInvitation | null>(null);
  const [details, setDetails] = useState({ name: "", shopName: "", consent: false });
  const typedBefore: unknown = useLocation().state;
  const code = useOneTimeCode(typeof typedBefore === "string" ? typedBefore : "");
  const { error, setError, isBusy, run } = useRequest();
  const refreshSession = useRefreshSession();
  const goHome = useGoHome();
  const createShop = useCreateShop();
  const mayOpenShop = useMayOpenShop();
  /** As it was when they began: the server has a shop as soon as theirs is there. */
  const [opensShop, setOpensShop] = useState(true);

  const signUp = () =>
    run(async () => {
      setOpensShop(mayOpenShop);
      const name = details.name.trim();
      // At a shop's counter nobody opens another one; the server wants some name all the same.
      const shopName = details.shopName.trim() || name;
      code.noteSent(await api.auth.signup({ name, shopName, phone: code.number, consent: true }));
      code.setCode("");
      setStep(2);
    });

  const resendCode = () =>
    run(async () => code.noteSent(await api.auth.resendOtp({ phone: code.number, purpose: "signup" })));

  async function verifyCode() {
    if (!isWholeCode(code.code)) return setError(translate("auth.login.invalidOtp"));
    await run(async () => {
      await code.verify();
      await refreshSession();
      // The screen that names a new shop looks for invitations again.
      const invited = await api.users.myInvitations().catch(() => null);
      setInvitation(invited?.items[0] ?? null);
      setStep(3);
    });
  }

  /** Asked for before the session is read again: a guard may open the first screen at once. */
  async function enterShop() {
    requestSetPasswordPrompt();
    await goHome();
  }

  const setUpShop = () =>
    run(async () => {
      await createShop(details.shopName);
      await enterShop();
    });

  if (invitation) {
    return (
      <AuthShell variant="signup">
        <JoinShopCard invitation={invitation} requireConsent={false} onJoined={enterShop} />
      </AuthShell>
    );
  }
  if (step === 3 && !opensShop) {
    return (
      <AuthShell variant="signup">
        <NotInThisShop />
      </AuthShell>
    );
  }
  return (
    <AuthShell variant="signup">
      {/* As high as its highest step: the line of steps stays where it is. */}
      <div className="flex min-h-120 w-full max-w-85 flex-col">
        <StepIndicator current={step} className="mb-6" />
        <AuthColumn heading={HEADINGS[step]}>
          {step === 1 && (
            <SignupDetails
              form={{ ...details, phone: code.phone }}
              opensShop={mayOpenShop}
              onChange={({ phone, ...rest }) => {
                setDetails(rest);
                code.setPhone(phone);
                setError(null);
              }}
              error={error}
              isBusy={isBusy}
              onSubmit={signUp}
            />
          )}
          {step === 2 && (
            <CodeEntry
              code={code}
              onEdit={() => setError(null)}
              error={error}
              isBusy={isBusy}
              submitLabel={translate("auth.signup.verifyAndContinue")}
              guides={{ submit: "auth.signup.verify-otp-btn", changeNumber: "auth.signup.change-number-btn" }}
              onVerify={verifyCode}
              onResend={resendCode}
              onChangeNumber={() => {
                setError(null);
                setStep(1);
              }}
            />
          )}
          {step === 3 && (
            <>
              <ErrorLine error={error} />
              <SubmitButton
                type="button"
                autoFocus
                loading={isBusy}
                onClick={setUpShop}
                guide="auth.signup.create-shop-btn"
              >
                {translate(isBusy ? "auth.signup.settingUp" : "auth.signup.setUp")}
              </SubmitButton>
            </>
          )}
        </AuthColumn>
      </div>
    </AuthShell>
  );
}
