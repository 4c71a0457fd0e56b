/*
 * Draws the form for identifier and password and checks it before the parent signs in. The parent
 * owns the credentials, the busy state and the refusal; kept here are the fields left empty, the
 * choice to keep the session and the result of an early lookup of the identifier. When that lookup
 * finds no account, an alert stands in the place of the submit button until the identifier
 * changes.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type FormEvent, useEffect, useRef, useState } from "react";
import { type IdentifierKind, identifierKindOf } from "#shared/session/one-time-codes.ts";
import { api } from "#ui/api/endpoints.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { ErrorLine, FieldErrorText } from "#ui/kit/fields/error-text.tsx";
import { focusAnew, sendForm } from "#ui/kit/fields/focus-first.ts";
import { PasswordField } from "#ui/kit/fields/password-field.tsx";
import { normalizeMobileInput } from "#ui/kit/fields/phone.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { firstRunStatusKey, useEditionCapability } from "#ui/session/modules.ts";
import { keepSession } from "#ui/session/unkept-session.ts";
import { accountOf, isCompleteIdentifier, isFullPhoneIdentifier } from "./identifier.ts";
import { NoAccountAlert } from "./no-account-alert.tsx";
import type { SignInRefusal } from "./sign-in-refusal.ts";

export interface Credentials {
  identifier: string;
  password: string;
}

interface PasswordSignInProps {
  credentials: Credentials;
  onChange: (credentials: Credentials) => void;
  refusal: SignInRefusal | null;
  onClearRefusal: () => void;
  isBusy: boolean;
  onSignIn: () => Promise<void>;
  onForgotten: () => void;
}

export function PasswordSignIn(props: PasswordSignInProps) {
  const { credentials, onChange, refusal, onClearRefusal, isBusy, onSignIn, onForgotten } = props;
  const { identifier, password } = credentials;
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const { missing, onBlur } = useIdentifierCheck(identifier);
  const queryClient = useQueryClient();
  useEffect(() => {
    // A shop's own server that was set up anew knows nobody: it waits for its owner.
    if (missing) void queryClient.invalidateQueries({ queryKey: firstRunStatusKey });
  }, [missing, queryClient]);
  // Filled by submit alone, so a form that was not sent yet shows no field as missing.
  const [empty, setEmpty] = useState<ReadonlySet<keyof Credentials>>(new Set());
  const [keepsSession, setKeepsSession] = useState(true);
  const form = useRef<HTMLFormElement>(null);
  const focusOn = (field: keyof Credentials) =>
    focusAnew(form.current?.querySelector<HTMLInputElement>(`[name="${field}"]`));

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    // Filled in the order of the screen, so its first entry is the topmost empty field. With
    // "asha" and no password it is ["password"], and Enter in the first field simply moves on to
    // the second.
    const left: (keyof Credentials)[] = [];
    if (!identifier.trim()) left.push("identifier");
    if (!password) left.push("password");
    setEmpty(new Set(left));
    if (left[0]) return focusOn(left[0]);
    // The choice is recorded before the request starts, so it is already in place when a session
    // comes back.
    keepSession(keepsSession);
    void sendForm(event.currentTarget, onSignIn, () => focusOn("password"));
  }

  function change(field: keyof Credentials, text: string) {
    // Replaces the one field and keeps the other as it was.
    onChange({ ...credentials, [field]: text });
    // Takes the mark off the edited field only; the other may still be empty.
    setEmpty(new Set([...empty].filter((name) => name !== field)));
    // A refusal was about the pair that was sent, so a change to either field makes it out of
    // date.
    onClearRefusal();
  }

  const wrongPassword = refusal?.kind === "wrong-password" ? refusal : null;
  // Goes before a refusal: if both hold, only the message about the empty field is shown.
  const isPasswordEmpty = empty.has("password");
  return (
    <form ref={form} noValidate className="flex flex-col gap-3" onSubmit={submit}>
      <TextField
        label={translate(hasPhoneAuth ? "auth.login.identifierLabel" : "words.username")}
        required
        invalid={missing !== null}
        error={empty.has("identifier") ? translate("auth.login.identifierRequired") : undefined}
        code
        name="identifier"
        inputSize="lg"
        autoComplete="username"
        autoCapitalize="none"
        spellCheck={false}
        autoFocus={!identifier}
        value={identifier}
        onChange={(text) => change("identifier", text)}
        onBlur={onBlur}
        guide="auth.login.identifier-input"
      />
      <div className="flex flex-col gap-1">
        <PasswordField
          label={translate("words.password")}
          invalid={wrongPassword !== null || isPasswordEmpty}
          name="password"
          autoComplete="current-password"
          autoFocus={identifier !== ""}
          guide="auth.login.password-input"
          value={password}
          onChange={(text) => change("password", text)}
        />
        {isPasswordEmpty && <FieldErrorText>{translate("auth.login.passwordRequired")}</FieldErrorText>}
        {wrongPassword && !isPasswordEmpty && (
          <FieldErrorText>
            {translate("auth.login.wrongPassword")}
            <AttemptsLeft count={wrongPassword.attemptsLeft} />
          </FieldErrorText>
        )}
      </div>
      {refusal?.kind === "message" && <ErrorLine error={refusal.text} />}
      <div className="flex items-center justify-between">
        <CheckboxInput
          label={translate("auth.login.keepSignedIn")}
          checked={keepsSession}
          onChange={(event) => setKeepsSession(event.target.checked)}
        />
        <LinkButton onClick={onForgotten} guide="auth.login.forgot-password-btn">
          {translate("auth.login.forgotPassword")}
        </LinkButton>
      </div>
      {missing ? (
        <NoAccountAlert
          kind={missing}
          local={!hasPhoneAuth}
          phone={missing === "phone" ? normalizeMobileInput(identifier) : undefined}
        />
      ) : (
        <SubmitButton loading={isBusy} guide="auth.login.sign-in-btn">
          {translate("words.signIn")}
        </SubmitButton>
      )}
    </form>
  );
}

function AttemptsLeft({ count }: { count: number | null }) {
  // Null means that no number is known. Zero is a number and is still shown.
  if (count === null) return null;
  const text =
    count === 1
      ? translate("auth.login.attemptsLeftOne")
      : `${count} ${translate("auth.login.attemptsLeftAfter")}`;
  return <span className="block">{text}</span>;
}

/**
 * Each change starts the wait again, so a request goes out only after a pause of this length.
 */
const IDENTIFIER_CHECK_DELAY_MS = 450;

/**
 * Tells early that no account has this identifier. Ten digits are a whole phone number; a name may go on, so
 * it is looked up only once the person has left the field.
 */
function useIdentifierCheck(identifier: string) {
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const [missing, setMissing] = useState<IdentifierKind | null>(null);
  // The trimmed text with which the field was last left. Keeping the text and not a mere flag
  // means that typing on unsettles it: left with "asha", then changed to "ashar", it no longer
  // matches and waits for the next blur.
  const [leftWith, setLeftWith] = useState("");

  useEffect(() => {
    // Drops the old finding at once, which brings the submit button back while the new text is
    // still unchecked.
    setMissing(null);
    const text = identifier.trim();
    const isSettled = text !== "" && text === leftWith && isCompleteIdentifier(text);
    // "ash" in a field that was not left yet stops here. A full phone number passes without
    // leaving the field.
    if (!isSettled && !isFullPhoneIdentifier(text)) return;
    // A username of digits would be looked for, and missing, among phone numbers.
    if (!hasPhoneAuth && identifierKindOf(text) === "phone") return;
    // Clearing the timer cannot call back a request that is already under way. This flag makes its
    // late answer count for nothing, so it cannot mark a newer identifier as missing.
    let isNewest = true;
    const timer = setTimeout(async () => {
      try {
        const { exists, kind } = await api.auth.checkIdentifier({ identifier: accountOf(text) });
        // The kind comes from the server's answer and picks the wording of the alert.
        if (isNewest) setMissing(exists ? null : kind);
      } catch {
        // Signing in will say what is wrong.
      }
    }, IDENTIFIER_CHECK_DELAY_MS);
    // React runs this before the effect's next run and when the form goes away.
    return () => {
      isNewest = false;
      clearTimeout(timer);
    };
  }, [identifier, leftWith, hasPhoneAuth]);

  // Trimmed in the same way as the text in the effect, or a trailing space would keep the two from
  // ever matching.
  return { missing, onBlur: () => setLeftWith(identifier.trim()) };
}
