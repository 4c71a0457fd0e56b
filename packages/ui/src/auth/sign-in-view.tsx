/*
 * Draws the sign-in screen and carries out its requests: by password, or by phone number and then
 * a one-time code, with a link to the PIN sign-in above them. A mode picks the form, and a refusal
 * or a lock time says what went wrong. Requests go through run, which clears the old refusal,
 * marks the screen busy and sorts a failure into one of those two. A password or code that is
 * accepted leads home, while sending a code moves the mode on. The password's credentials belong
 * to the parent; number and code are held by the hook here, above the forms, so changing the mode
 * does not unmount them.
 */
import { type ReactNode, useState } from "react";
import { Link, useNavigate } from "react-router";
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable, isUpgradeRequired } from "#ui/api/errors.ts";
import { FindServerLink, ServerOnTrialNote } from "#ui/app/gates/find-server.tsx";
import { StrangerNote } from "#ui/app/gates/stranger-note.tsx";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { PHONE_DIGITS } from "#ui/kit/fields/phone.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { phoneLink } from "#ui/lib/brand.ts";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { useHasPins } from "#ui/session/counter-queries.ts";
import { leftScreen } from "#ui/session/left-screen.ts";
import { LockCountdown } from "#ui/session/lock-countdown.tsx";
import { useRefreshSession } from "#ui/session/me.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { isWholeCode, useOneTimeCode } from "#ui/session/use-one-time-code.ts";
import { CodeEntry } from "./code-entry.tsx";
import { useGoHome } from "./go-home.ts";
import { signInWithPassword } from "./identifier.ts";
import { type Credentials, PasswordSignIn } from "./password-sign-in.tsx";
import { PhoneEntry } from "./phone-entry.tsx";
import { type SignInRefusal, signInRefusal } from "./sign-in-refusal.ts";

/**
 * Without a number in the build settings the lock notice has no line about calling support.
 */
const { supportPhone } = BUILD_SETTINGS;

interface SignInViewProps {
  credentials: Credentials;
  onCredentialsChange: (credentials: Credentials) => void;
  onForgotten: () => void;
  /** They have just set one. */
  hasNewPassword: boolean;
}

export function SignInView(props: SignInViewProps) {
  const { credentials, onCredentialsChange, onForgotten, hasNewPassword } = props;
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const [mode, setMode] = useState<"password" | "phone" | "code">("password");
  const [refusal, setRefusal] = useState<SignInRefusal | null>(null);
  // Null means no lock, while 0 is a lock whose length is unknown. Compare with null and do not
  // test for truth.
  const [lockSeconds, setLockSeconds] = useState<number | null>(null);
  const [isBusy, setBusy] = useState(false);
  const code = useOneTimeCode();
  const refreshSession = useRefreshSession();
  const goHome = useGoHome();
  // For input that is found wrong here, before any request is made.
  const refuse = (text: string) => setRefusal({ kind: "message", text });

  // A failed request is caught and shown here, so the promise resolves either way. Whatever
  // depends on success, such as going home or changing the mode, must stand inside the callback
  // and not after the await.
  async function run(request: () => Promise<void>): Promise<void> {
    setRefusal(null);
    setBusy(true);
    try {
      await request();
    } catch (error) {
      const refused = signInRefusal(error);
      // The lock is kept apart from the refusal: the next request clears the refusal at its start,
      // and the countdown must not vanish with it.
      if (refused.kind === "locked") setLockSeconds(refused.seconds);
      else setRefusal(refused);
      // The session's own read finds out whether the server is away, so that PINs are offered, or whether
      // it takes no counter of this version any more: then the update takes over.
      if (isApiUnreachable(error) || isUpgradeRequired(error)) void refreshSession();
    } finally {
      setBusy(false);
    }
  }

  const signIn = () =>
    run(async () => {
      // The identifier is trimmed, the password goes out as typed. Digits may be a phone number
      // only where the edition has phone sign-in; elsewhere they can be somebody's username.
      await signInWithPassword(credentials.identifier.trim(), credentials.password, hasPhoneAuth);
      await goHome();
    });

  async function sendCode() {
    if (code.phone.length !== PHONE_DIGITS) return refuse(translate("auth.login.invalidPhone"));
    await run(async () => {
      // The steps below wait for the reply: if the request throws, the typed code and the mode
      // stay as they were.
      code.noteSent(await api.auth.requestLoginOtp({ phone: code.number }));
      code.setCode("");
      // Nobody who has gone back to the password is led to the code.
      setMode((now) => (now === "phone" ? "code" : now));
    });
  }

  // The mode needs no change here, since sending again is offered in the code step itself.
  const resendCode = () => run(async () => code.noteSent(await api.auth.resendOtp({ phone: code.number })));

  async function verifyCode() {
    if (!isWholeCode(code.code)) return refuse(translate("auth.login.invalidOtp"));
    await run(async () => {
      await code.verify();
      await goHome();
    });
  }

  // Also drops the lock, so somebody locked out of the password can go on by phone without the
  // countdown. The button for this is not drawn in code mode, so the other branch is the way back
  // from the phone number.
  function switchMode() {
    setRefusal(null);
    setLockSeconds(null);
    setMode(mode === "password" ? "phone" : "password");
  }

  // The phone and code forms take an error as text only. A missing account reaches PhoneEntry
  // through its own prop, and PasswordSignIn gets the whole refusal.
  const request = {
    error: refusal?.kind === "message" ? refusal.text : null,
    isBusy,
    // Whatever is passed, this clears. PhoneEntry calls it with null on typing, which takes away
    // the notice of a missing account too.
    setError: () => setRefusal(null),
  };
  // During a lock the password entry is false and draws nothing, and the countdown stands in its
  // place.
  const forms: Record<typeof mode, ReactNode> = {
    password: lockSeconds === null && (
      <PasswordSignIn
        credentials={credentials}
        onChange={onCredentialsChange}
        refusal={refusal}
        onClearRefusal={() => setRefusal(null)}
        isBusy={isBusy}
        onSignIn={signIn}
        onForgotten={onForgotten}
      />
    ),
    phone: (
      <PhoneEntry
        phone={code.phone}
        onChange={code.setPhone}
        request={request}
        hasNoAccount={refusal?.kind === "no-account"}
        submitLabel={translate("auth.login.sendCode")}
        guides={{ phone: "auth.login.phone-input", submit: "auth.login.send-otp-btn" }}
        onSend={sendCode}
      />
    ),
    code: (
      <CodeEntry
        code={code}
        request={request}
        submitLabel={translate("auth.login.verifyAndSignIn")}
        guides={{
          submit: "auth.login.verify-otp-btn",
          changeNumber: "auth.login.change-number-btn",
          resend: "auth.login.resend-otp-btn",
        }}
        onVerify={verifyCode}
        onResend={resendCode}
        onChangeNumber={() => {
          // The refusal spoke of the code and would otherwise show up again beside the number.
          setRefusal(null);
          setMode("phone");
        }}
      />
    ),
  };

  // A password just changed goes before the news of an idle sign-out; with neither, the heading
  // has no text under it.
  const news = hasNewPassword ? "auth.login.passwordChanged" : leftScreen()?.wasIdle && "auth.login.wasIdle";
  return (
    <AuthColumn heading="auth.login.heading" text={news && translate(news)}>
      <ServerOnTrialNote />
      <StrangerNote />
      <PinSignIn />
      {lockSeconds !== null && (
        <LockCountdown
          secondsRemaining={lockSeconds}
          body={translate("auth.login.lockedBody")}
          footnote={supportPhone && <SupportCall phone={supportPhone} />}
          actionAttrs={guideId("auth.login.lock-try-again-btn")}
          onAction={() => {
            // Brings the password form back with the identifier kept and the password emptied, so
            // another try means typing it again.
            setLockSeconds(null);
            setRefusal(null);
            onCredentialsChange({ ...credentials, password: "" });
          }}
        />
      )}
      {forms[mode]}
      <div className="flex flex-col gap-3 border-t border-line pt-4 empty:hidden">
        {hasPhoneAuth && mode !== "code" && (
          <LinkButton onClick={switchMode} guide="auth.login.mode-switch-btn">
            {translate(mode === "password" ? "auth.login.withOtp" : "auth.login.withPassword")}
          </LinkButton>
        )}
        <FindServerLink />
        {hasPhoneAuth && (
          <p className="text-ink-2">
            {translate("auth.login.noAccount")}{" "}
            <Link
              to={AUTH_PATHS.signup}
              className="text-accent-ink underline-offset-2 hover:underline"
              {...guideId("auth.login.create-account-link")}
            >
              {translate("auth.login.createAccount")}
            </Link>
          </p>
        )}
      </div>
    </AuthColumn>
  );
}

function SupportCall({ phone }: { phone: string }) {
  return (
    <>
      {translate("auth.login.lockedSupport")}{" "}
      <a href={phoneLink(phone)} {...guideId("auth.login.contact-support-link")}>
        {`${translate("auth.login.contactSupport")} (${phone})`}
      </a>
    </>
  );
}

/** The quickest way back to the counter, and the only one while the server is away. */
function PinSignIn() {
  // Not a plain yes or no: only an exact false removes the link and switches off its key. While
  // the answer is not known, the link takes up its room unseen and the key already works.
  const hasPins = useHasPins();
  const navigate = useNavigate();
  // Whoever knows the key presses it at once.
  useShortcut("pinSignIn", () => void navigate(AUTH_PATHS.counterSignIn), { enabled: hasPins !== false });
  if (hasPins === false) return null;
  return (
    <Link
      to={AUTH_PATHS.counterSignIn}
      // Coming late, it would push away the field that somebody is about to click.
      className={classList("button button-ghost button-lg w-full text-ink!", !hasPins && "invisible")}
    >
      {translate("auth.login.withPin")}
      <ShortcutKey id="pinSignIn" />
    </Link>
  );
}
