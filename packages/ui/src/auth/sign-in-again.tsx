/*
 * Lets a person whose session has ended sign in again in a modal laid over the screen they were
 * on. The ways on offer follow from the connection, the platform and the person's account, and one
 * form is shown at a time: password, PIN or one-time code. Each form makes its own sign-in call
 * and then runs the same last step, which reads the session again, lifts the idle lock and
 * refetches what had failed. No form closes the modal: it is open for as long as the session
 * counts as ended.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useState } from "react";
import type { MeResponse } from "#shared/session/session.ts";
import { PIN_LENGTH_DEFAULT } from "#shared/staff/pin.ts";
import { api } from "#ui/api/endpoints.ts";
import { ServerOnTrialNote } from "#ui/app/gates/find-server.tsx";
import { useRequest } from "#ui/data/use-request.ts";
import { AuthColumn } from "#ui/frame/auth-column.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { PasswordField } from "#ui/kit/fields/password-field.tsx";
import { lastTenDigits } from "#ui/kit/fields/phone.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useToasts } from "#ui/kit/overlay/toast.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useCounterContext, useCounterUsers } from "#ui/session/counter-queries.ts";
import { setIdleLock, useIdleLock } from "#ui/session/idle-lock.ts";
import { meQueryKey } from "#ui/session/keys.ts";
import { LockCountdown } from "#ui/session/lock-countdown.tsx";
import { useHasSessionEnded, useMe, useRefreshSession } from "#ui/session/me.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { hasCounterSignIn } from "#ui/session/sign-in-path.ts";
import { useIsSigningOut } from "#ui/session/sign-out.ts";
import { SwitchUser } from "#ui/session/switch-user.tsx";
import { isWholeCode, useOneTimeCode } from "#ui/session/use-one-time-code.ts";
import { AuthForm } from "./auth-form.tsx";
import { CodeEntry } from "./code-entry.tsx";
import { signInWithPassword } from "./identifier.ts";
import { PinEntry, usePinEntry } from "./pin-entry.tsx";
import "./sign-in-again.css";

type Person = MeResponse["user"];

/** Over the screen of somebody whose session is over: what is being typed there stays. */
export function SignInAgain() {
  const hasEnded = useHasSessionEnded();
  const isSigningOut = useIsSigningOut();
  const { isLocked } = useIdleLock();
  const user = useMe().data?.user;
  // Until the staff list has settled, nothing is drawn under the heading: useWaysBack would take
  // the missing list for a person without a PIN and could say for a moment that there is no way
  // back.
  const { isPending } = useCounterUsers();
  const { closeAll } = useToasts();
  // What failed for want of a session is no news once there is one again.
  useEffect(() => (hasEnded ? closeAll : undefined), [hasEnded, closeAll]);
  // A sign-out under way keeps the modal shut, but an idle lock overrules that. Ended and signing
  // out without a lock gives false; the same with a lock gives true.
  return (
    <Modal
      bare
      open={hasEnded && (isLocked || !isSigningOut)}
      covers={isLocked}
      // Nothing works without a session: there is no way around it.
      onClose={() => {}}
      ariaLabel={translate("auth.ended.title")}
      panelClassName={classList("w-full max-w-96 p-6", isLocked && "idle-lock")}
    >
      <AuthColumn
        heading="auth.ended.title"
        text={translate(isLocked ? "auth.ended.idleBody" : "auth.ended.body")}
      >
        {/* The focus goes to their way back, and not to the way out that would be there first. */}
        {user && !isPending && (
          <>
            <ServerOnTrialNote staysHere />
            <WaysBack user={user} />
            <SwitchUser />
          </>
        )}
      </AuthColumn>
    </Modal>
  );
}

/**
 * The keys make up the Way type, so a new way needs a label here and, through the Record in
 * WaysBack, a form as well.
 */
const WAY_LABELS = {
  password: "auth.login.withPassword",
  pin: "auth.login.withPin",
  code: "auth.login.withOtp",
} as const;
type Way = keyof typeof WAY_LABELS;

/** How this person can sign in here and now, the usual way first. */
function useWaysBack(user: Person): Way[] {
  const isOnline = useOnline();
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  // A list that is missing or failed to load counts as empty, and no PIN is offered then.
  const { data: staff = [] } = useCounterUsers();
  const hasPins = hasCounterSignIn(usePlatform());
  const hasPin = hasPins && staff.some((one) => one.id === user.id && one.hasPin);
  // The order matters, because WaysBack shows the first entry until another is chosen. With phone
  // sign-in in the edition, somebody with a password, a PIN and a phone gets all three while
  // online; offline the same person gets the PIN alone, the one way that does not ask for a
  // connection.
  return [
    ...(isOnline && user.hasPassword ? (["password"] as const) : []),
    ...(hasPin ? (["pin"] as const) : []),
    ...(isOnline && hasPhoneAuth && user.phone ? (["code"] as const) : []),
  ];
}

function WaysBack({ user }: { user: Person }) {
  const ways = useWaysBack(user);
  const [chosen, choose] = useState<Way | null>(null);
  // The choice is checked against the ways of this very render. If "code" was chosen and the
  // connection drops, ways may be just "pin" and the PIN form is shown; the choice itself is kept,
  // so the code form returns with the connection.
  const way = ways.find((one) => one === chosen) ?? ways[0];
  // These are elements and not yet mounted forms. Only the one picked below is mounted, so going
  // to another way drops what was typed in the form before.
  const forms: Record<Way, ReactNode> = {
    password: <PasswordForm user={user} />,
    pin: <PinForm userId={user.id} />,
    code: <CodeForm phone={lastTenDigits(user.phone)} />,
  };
  // Reached, for example, by somebody offline who has no PIN.
  if (!way) return <p className="text-ink-2">{translate("auth.ended.noWay")}</p>;
  return (
    <>
      {forms[way]}
      {ways
        .filter((other) => other !== way)
        .map((other) => (
          <LinkButton key={other} onClick={() => choose(other)}>
            {translate(WAY_LABELS[other])}
          </LinkButton>
        ))}
    </>
  );
}

/** The person is back: the screen goes on where it stood. */
function useGoOn() {
  const refreshSession = useRefreshSession();
  const queryClient = useQueryClient();
  return async () => {
    // Awaited first, so that the lock is judged and the failed queries are read again after the
    // session has been refreshed.
    await refreshSession();
    // The lock is lifted on the session query's own status: if that read ended in an error, the
    // screen stays locked.
    if (queryClient.getQueryState(meQueryKey)?.status === "success") setIdleLock(false);
    // What was refused while nobody was signed in is read again.
    void queryClient.refetchQueries({ type: "active", predicate: ({ state }) => state.status === "error" });
  };
}

function PasswordForm({ user }: { user: Person }) {
  const [password, setPassword] = useState("");
  const request = useRequest();
  const goOn = useGoOn();
  // One name is enough for the server, taken in this order; the label falls back to it when the
  // person has no display name.
  const identifier = user.username ?? user.phone ?? user.email ?? "";

  async function signIn() {
    if (!password) return request.setError(translate("auth.login.passwordRequired"));
    await request.run(async () => {
      // The last argument says whether digits may be read as a phone number. A username can
      // consist of digits, so this is true only where the account has no username and the phone or
      // the email is sent instead.
      await signInWithPassword(identifier, password, !user.username);
      await goOn();
    });
  }

  return (
    <AuthForm
      request={request}
      onSubmit={signIn}
      submit={{ guide: "auth.login.sign-in-btn", children: translate("words.signIn") }}
    >
      <PasswordField
        label={translate("auth.ended.passwordOf", { who: user.name || identifier })}
        autoComplete="current-password"
        autoFocus
        guide="auth.login.password-input"
        value={password}
        onChange={(text) => {
          setPassword(text);
          request.setError(null);
        }}
      />
    </AuthForm>
  );
}

function PinForm({ userId }: { userId: string }) {
  const goOn = useGoOn();
  // The PIN check hands its session to goOn, which takes no argument and reads the session itself.
  const entry = usePinEntry(userId, goOn);
  const { data: counter } = useCounterContext();
  // A lock takes the place of the pad. Its action calls entry.clear, which empties the PIN and the
  // refusal, and so brings the pad back.
  if (entry.refusal?.reason === "locked") {
    return <LockCountdown secondsRemaining={entry.refusal.secondsRemaining} onAction={entry.clear} />;
  }
  return <PinEntry entry={entry} length={counter?.pinLength ?? PIN_LENGTH_DEFAULT} />;
}

function CodeForm({ phone }: { phone: string }) {
  const code = useOneTimeCode(phone);
  const [isSent, setSent] = useState(false);
  const request = useRequest();
  const goOn = useGoOn();

  const send = () =>
    request.run(async () => {
      // If the request throws, setSent is not reached and the form with the number stays, showing
      // the error.
      code.noteSent(await api.auth.requestLoginOtp({ phone: code.number }));
      setSent(true);
    });
  async function verify() {
    // An unfinished code is answered here and makes no request.
    if (!isWholeCode(code.code)) return request.setError(translate("auth.login.invalidOtp"));
    await request.run(async () => {
      await code.verify();
      await goOn();
    });
  }

  if (!isSent) {
    return (
      <AuthForm
        request={request}
        onSubmit={send}
        submit={{ guide: "auth.login.send-otp-btn", children: translate("auth.login.sendCode") }}
      >
        <p className="text-ink-2">+91 {phone}</p>
      </AuthForm>
    );
  }
  return (
    <CodeEntry
      code={code}
      request={request}
      submitLabel={translate("auth.login.verifyAndSignIn")}
      guides={{ submit: "auth.login.verify-otp-btn", resend: "auth.login.resend-otp-btn" }}
      onVerify={verify}
      onResend={() =>
        request.run(async () => code.noteSent(await api.auth.resendOtp({ phone: code.number })))
      }
    />
  );
}
