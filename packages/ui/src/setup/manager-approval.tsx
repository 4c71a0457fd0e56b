/*
 * Lets one of the question's approvers identify themselves with a PIN or a password and hands
 * their user id and the secret to onApprove. The list of approvers shows until a person is chosen;
 * after that the person's hasPin decides between the PIN pad and the password form. Nothing here
 * judges the secret: a refusal comes back in the question prop, so the parent has to keep this
 * form mounted and pass the new question. The isRead flag hides a refusal once somebody types or
 * changes person, and submit uncovers the next one.
 */
import { useState } from "react";
import type { CounterUser } from "#shared/staff/local-session.ts";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import { PIN_LENGTH_DEFAULT, PIN_LENGTHS } from "#shared/staff/pin.ts";
import { AuthForm } from "#ui/auth/auth-form.tsx";
import { StaffRow } from "#ui/auth/staff-row.tsx";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { PasswordField } from "#ui/kit/fields/password-field.tsx";
import { PinPad } from "#ui/kit/fields/pin-pad.tsx";
import { useCounterContext } from "#ui/session/counter-queries.ts";
import { LockCountdown } from "#ui/session/lock-countdown.tsx";
import { PinResultNotice } from "#ui/session/pin-result-notice.tsx";
import { FirstRunBackButton } from "./back-button.tsx";

interface ManagerApprovalProps {
  title: string;
  body: string;
  question: ApprovalQuestion;
  /**
   * Should resolve for a refused secret too: the resolved value is ignored and the outcome is read
   * from the next question prop.
   */
  onApprove: (approval: ManagerApproval) => Promise<unknown>;
  onBack: () => void;
}

/** What only somebody who may manage the shop lets happen, whoever stands at the counter. */
export function ManagerApprovalForm({ title, body, question, onApprove, onBack }: ManagerApprovalProps) {
  const { approvers } = question;
  // The default length stands in until the counter context has loaded, so the pad can be drawn at
  // once.
  const pinLength = useCounterContext().data?.pinLength ?? PIN_LENGTH_DEFAULT;
  const former = usePairedServer().data?.formerOrigin;
  // A single approver is chosen from the start, so neither the list nor the link back to it
  // appears. The initial value is read at mount only; a later question with a refusal therefore
  // leaves the chosen person in place.
  const [person, setPerson] = useState(approvers.length === 1 ? approvers[0] : undefined);
  const [secret, setSecret] = useState("");
  const [isChecking, setChecking] = useState(false);
  const [isRead, setRead] = useState(false);
  // Derived instead of stored: the question keeps its old refusal until the next answer, and
  // isRead alone decides whether it is still shown.
  const refusal = isRead ? undefined : question.refusal;

  // Called with undefined to return to the list. The secret is emptied so that what one person
  // typed is not sent under another's id, and the refusal is hidden because it belonged to the
  // previous person.
  function choose(next: CounterUser | undefined) {
    setPerson(next);
    setSecret("");
    setRead(true);
  }

  async function submit() {
    // Enter can arrive again while the first answer is awaited; isChecking keeps that from sending
    // a second attempt.
    if (!person || isChecking) return;
    setChecking(true);
    await onApprove({ userId: person.id, secret });
    setChecking(false);
    // By now the parent has had the answer and may have passed a new refusal, so it is uncovered
    // here. The secret is emptied with setSecret and not with type, which would set isRead again
    // and hide the refusal at once.
    setRead(false);
    setSecret("");
  }

  // After a wrong PIN the first new digit takes the error away, although question.refusal itself
  // is unchanged.
  function type(text: string) {
    setSecret(text);
    setRead(true);
  }

  return (
    <>
      <header className="flex flex-col gap-1">
        <h1 className="text-figure font-semibold">{title}</h1>
        <p className="text-ink-2">{body}</p>
      </header>
      {!person && (
        <ul className="flex flex-col rounded-(--radius) border border-line">
          {approvers.map((user) => (
            <li key={user.id} className="border-line border-t first:border-t-0">
              <StaffRow
                user={user}
                byPassword
                takesFocus={user === approvers[0]}
                onSelect={() => choose(user)}
              />
            </li>
          ))}
        </ul>
      )}
      {person && refusal?.reason === "locked" && (
        <LockCountdown secondsRemaining={refusal.secondsRemaining} onAction={() => setRead(true)} />
      )}
      {person && refusal?.reason !== "locked" && (
        <>
          <p className="flex items-center justify-between gap-3">
            <span className="truncate font-medium">{person.name}</span>
            {approvers.length > 1 && (
              <LinkButton
                className="flex-none"
                onClick={() => choose(undefined)}
                guide="auth.counter-sign-in.not-you"
              >
                {translate("auth.counterSignIn.notYou")}
              </LinkButton>
            )}
          </p>
          {person.hasPin ? (
            <>
              <PinPad
                value={secret}
                length={pinLength}
                otherLengths={PIN_LENGTHS}
                onChange={type}
                onSubmit={submit}
                hasError={refusal !== undefined}
                disabled={isChecking}
                label={translate("setup.approve.submit")}
                guidePrefix="setup.approve"
              />
              <div className="min-h-10">{refusal && <PinResultNotice refusal={refusal} />}</div>
            </>
          ) : (
            <AuthForm
              request={{ error: refusal ? translate("auth.login.wrongPassword") : null, isBusy: isChecking }}
              onSubmit={submit}
              submit={{
                disabled: !secret,
                guide: "setup.approve.submit",
                children: translate("setup.approve.submit"),
              }}
            >
              <PasswordField
                key={person.id}
                label={translate("words.password")}
                hint={translate("setup.approve.passwordHint")}
                autoComplete="off"
                autoFocus
                invalid={refusal !== undefined}
                guide="setup.approve.password"
                value={secret}
                onChange={type}
              />
              {former && (
                <p className="text-label text-ink-3">
                  {translate("setup.approve.passwordForgotten", { former })}
                </p>
              )}
            </AuthForm>
          )}
        </>
      )}
      <FirstRunBackButton onClick={onBack} />
    </>
  );
}
