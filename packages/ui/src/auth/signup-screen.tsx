/*
 * Leads a newcomer through three steps: details, code, and a shop. The phone number lives in the
 * one-time-code hook and the other details here, so the form and the code entry work on the same
 * number. The requests for signing up, resending, verifying and opening a shop go through one
 * `run`, whose error and busy flag the current step shows. A verified code is followed by a fresh
 * session and a look for invitations; an invitation replaces the steps with the join card. Joining
 * and opening a shop both end in enterShop.
 */
import { Fragment, useState } from "react";
import { useLocation } from "react-router";
import type { PendingInvitation } from "#shared/staff/team.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRequest } from "#ui/data/use-request.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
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

const HEADINGS = {
  1: "auth.signup.heading",
  2: "auth.signup.verifyHeading",
  3: "auth.signup.setUpHeading",
} as const;

/** A new account, proved by its mobile number, and the shop that it opens. */
export function SignupScreen() {
  const [step, setStep] = useState<1 | 2 | 3>(1);
  // Stays null until a code has been verified; after that a value here takes precedence over
  // whatever the step would show.
  const [invitation, setInvitation] = useState<PendingInvitation | null>(null);
  const [details, setDetails] = useState({ name: "", shopName: "", consent: false });
  // Router state can be anything, so only a string is taken as the starting text for the code
  // hook; otherwise it starts empty.
  const typedBefore: unknown = useLocation().state;
  const code = useOneTimeCode(typeof typedBefore === "string" ? typedBefore : "");
  const request = useRequest();
  // CodeEntry gets the whole `request` as well, so its errors and those set here are the same
  // ones.
  const { error, setError, isBusy, run } = request;
  const refreshSession = useRefreshSession();
  const goHome = useGoHome();
  const createShop = useCreateShop();
  const mayOpenShop = useMayOpenShop();
  /** As it was when they began: the server has a shop as soon as theirs is there. */
  const [opensShop, setOpensShop] = useState(true);

  const signUp = () =>
    run(async () => {
      // Fixed again with each try from the first step. The last step goes by this value, while the
      // form follows the current mayOpenShop.
      setOpensShop(mayOpenShop);
      // A name of " Ravi " with a blank shop name sends "Ravi" for both; `details` itself keeps
      // what was typed.
      const name = details.name.trim();
      // At a shop's counter nobody opens another one; the server wants some name all the same.
      const shopName = details.shopName.trim() || name;
      // If this request fails, the lines below do not run, and the person stays on the form with
      // the error.
      code.noteSent(await api.auth.signup({ name, shopName, phone: code.number, consent: true }));
      // Drops digits typed for an earlier code, as after going back to change the number.
      code.setCode("");
      setStep(2);
    });

  const resendCode = () =>
    run(async () => code.noteSent(await api.auth.resendOtp({ phone: code.number, purpose: "signup" })));

  async function verifyCode() {
    // An incomplete code ends here with a message and costs no request.
    if (!isWholeCode(code.code)) return setError(translate("auth.login.invalidOtp"));
    await run(async () => {
      // The order matters: the session can be read as the new user only after the code is
      // accepted, and the invitations belong to that user.
      await code.verify();
      await refreshSession();
      // The screen that names a new shop looks for invitations again.
      const invited = await api.users.myInvitations().catch(() => null);
      // Only the first invitation is offered. An empty list and a failed lookup both give null, so
      // neither keeps the person from the last step.
      setInvitation(invited?.items[0] ?? null);
      setStep(3);
    });
  }

  /** Asked for before the session is read again: a guard may open the first screen at once. */
  async function enterShop() {
    requestSetPasswordPrompt();
    await goHome();
  }

  // When creating the shop fails, enterShop is not reached, and the button stays there for another
  // try.
  const setUpShop = () =>
    run(async () => {
      await createShop(details.shopName);
      await enterShop();
    });

  // Comes before the check of opensShop, so an invited person can join even where no new shop may
  // be opened.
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
                // Takes the form apart again: the phone goes to the code hook and the rest stays
                // here, the reverse of how `form` is put together above.
                setDetails(rest);
                code.setPhone(phone);
                // A refusal was about the old values, so the first edit removes it.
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
              request={request}
              submitLabel={translate("auth.signup.verifyAndContinue")}
              guides={{ submit: "auth.signup.verify-otp-btn", changeNumber: "auth.signup.change-number-btn" }}
              onVerify={verifyCode}
              onResend={resendCode}
              onChangeNumber={() => {
                // Both steps show the same error, so one about the code would otherwise turn up on
                // the form. The details are kept.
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

/**
 * The place in this list is the step's number, and its length is the total in the spoken label.
 */
const SIGNUP_STEP_KEYS = ["auth.signup.step1", "auth.signup.step2", "auth.signup.step3"] as const;

const MARKERS = {
  done: "border-accent bg-accent text-on-accent",
  current: "border-accent bg-accent text-on-accent outline-2 outline-offset-2 outline-accent-soft-2",
  later: "border-line-strong text-ink-3",
};
const LABELS = { done: "font-medium text-ink-2", current: "font-semibold text-ink", later: "text-ink-3" };

/** Where somebody who signs up stands. */
function StepIndicator({ current, className }: { current: 1 | 2 | 3; className?: string }) {
  // As a single image with a label, the row is announced as "Step 2 of 3" and not as a string of
  // markers and words.
  return (
    <div
      role="img"
      aria-label={`Step ${current} of ${SIGNUP_STEP_KEYS.length}`}
      className={classList("flex items-center gap-1.5 text-label", className)}
    >
      {SIGNUP_STEP_KEYS.map((label, index) => {
        const step = index + 1;
        // With current 2 the three steps are done, current and later. The line in front of a step
        // takes that step's state, so the one before step 2 is coloured and the one before step 3
        // is not.
        const state = step < current ? "done" : step === current ? "current" : "later";
        return (
          <Fragment key={label}>
            {index > 0 && (
              <span
                className={classList("h-px flex-1", state === "later" ? "bg-line-strong" : "bg-accent")}
              />
            )}
            <span
              className={classList(
                "flex size-5 flex-none items-center justify-center rounded-full border font-medium",
                MARKERS[state],
              )}
            >
              {state === "done" ? <Icon name="check" size={12} /> : step}
            </span>
            <span className={classList("whitespace-nowrap", LABELS[state])}>{translate(label)}</span>
          </Fragment>
        );
      })}
    </div>
  );
}
