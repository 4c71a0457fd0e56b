/*
 * Draws the first form of signup and checks it before anything is sent. The parent owns the
 * values: an edit goes out through onChange as a whole new form and comes back as the form prop.
 * The only state kept here is whether a submit has been tried; from then on the problems are
 * worked out again on each render, so a message goes away once its field is right. A submit first
 * draws the messages, then looks in the drawn form for a field marked invalid, and calls onSubmit
 * only if it finds none.
 */
import { type FormEvent, useState } from "react";
import { flushSync } from "react-dom";
import { Link } from "react-router";
import { PhoneNumberSchema, SignupRequestSchema } from "#shared/session/one-time-codes.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { ErrorLine, FieldErrorText } from "#ui/kit/fields/error-text.tsx";
import { focusAnew, sendForm } from "#ui/kit/fields/focus-first.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { withCountryCode } from "#ui/kit/fields/phone.ts";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { ConsentText, hasLegalPages } from "./consent-text.tsx";

interface SignupForm {
  name: string;
  shopName: string;
  /** National digits. */
  phone: string;
  consent: boolean;
}

/**
 * A field without a key here has no problem. The values are text keys, translated only when they
 * are shown.
 */
type SignupProblems = Partial<Record<keyof SignupForm, TextKey>>;

/**
 * A failed check spreads an object with one key, and a passed one spreads false, which adds
 * nothing. A name of two spaces with a good phone and a ticked consent gives just { name:
 * "auth.signup.nameRequired" }. The shop name and the consent count only under the same conditions
 * that draw their fields, or a form could be held up by a field that nobody sees.
 */
function checkSignup({ name, shopName, phone, consent }: SignupForm, opensShop: boolean): SignupProblems {
  return {
    ...(!name.trim() && { name: "auth.signup.nameRequired" }),
    ...(opensShop && !shopName.trim() && { shopName: "auth.createShop.shopNameRequired" }),
    ...(!PhoneNumberSchema.safeParse(withCountryCode(phone)).success && { phone: "auth.login.invalidPhone" }),
    ...(hasLegalPages && !consent && { consent: "auth.signup.consentRequired" }),
  };
}

interface SignupDetailsProps {
  form: SignupForm;
  /** False where somebody can only join the shop that the counter belongs to. */
  opensShop: boolean;
  onChange: (form: SignupForm) => void;
  /**
   * The message of a failed request, shown above the button and apart from the problems of single
   * fields.
   */
  error: string | null;
  isBusy: boolean;
  onSubmit: () => Promise<void>;
}

export function SignupDetails({ form, opensShop, onChange, error, isBusy, onSubmit }: SignupDetailsProps) {
  // Nothing sets this back, so no field complains before the first submit, and after it each one
  // is checked as it is typed.
  const [isChecked, setChecked] = useState(false);
  const problems = isChecked ? checkSignup(form, opensShop) : {};
  const problemOf = (field: keyof SignupForm) => problems[field] && translate(problems[field]);
  // Starts from the form of this render, so two calls within one event would lose the first
  // change.
  const set = (change: Partial<SignupForm>) => onChange({ ...form, ...change });

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    // Taken while the event is being handled, because React clears currentTarget afterwards.
    const page = event.currentTarget;
    // Drawn at once, so that the first wrong field can take the focus.
    flushSync(() => setChecked(true));
    // Reads the page and not `problems`, which in this closure still belongs to the render before
    // the flush. The match is the first in document order, so the topmost wrong field gets the
    // focus.
    const wrong = page.querySelector<HTMLElement>('[aria-invalid="true"]');
    if (wrong) return focusAnew(wrong);
    void sendForm(page, onSubmit);
  }

  return (
    <>
      <form noValidate className="flex flex-col gap-3" onSubmit={submit}>
        <TextField
          label={translate("auth.signup.nameLabel")}
          required
          error={problemOf("name")}
          inputSize="lg"
          autoFocus
          autoComplete="name"
          placeholder={translate("auth.signup.namePlaceholder")}
          value={form.name}
          maxLength={textLimit(SignupRequestSchema, "name")}
          onChange={(text) => set({ name: text })}
          guide="auth.signup.name-input"
        />
        {opensShop && (
          <TextField
            label={translate("auth.signup.shopNameLabel")}
            required
            error={problemOf("shopName")}
            inputSize="lg"
            placeholder={translate("auth.signup.shopNamePlaceholder")}
            value={form.shopName}
            maxLength={textLimit(SignupRequestSchema, "shopName")}
            onChange={(text) => set({ shopName: text })}
            guide="auth.signup.shop-name-input"
          />
        )}
        <FormField label={translate("words.phoneNumber")} required error={problemOf("phone")}>
          {(a11y) => (
            <PhoneInput
              {...a11y}
              value={form.phone}
              onChange={(event) => set({ phone: event.target.value })}
              guide="auth.signup.phone-input"
            />
          )}
        </FormField>
        {hasLegalPages && (
          <div className="flex flex-col gap-1">
            <CheckboxInput
              className="items-start [&>input]:mt-0.5"
              label={<ConsentText guide="auth.signup" />}
              checked={form.consent}
              aria-invalid={problems.consent ? true : undefined}
              onChange={(event) => set({ consent: event.target.checked })}
              guide="auth.signup.consent-checkbox"
            />
            {problems.consent && <FieldErrorText>{problemOf("consent")}</FieldErrorText>}
          </div>
        )}
        <ErrorLine error={error} />
        <SubmitButton loading={isBusy} guide="auth.signup.send-otp-btn">
          {translate("auth.signup.continue")}
        </SubmitButton>
      </form>
      <p className="border-t border-line pt-4 text-ink-2">
        {translate("auth.signup.haveAccount")}{" "}
        <Link
          to={AUTH_PATHS.login}
          className="text-accent-ink underline-offset-2 hover:underline"
          {...guideId("auth.signup.sign-in-link")}
        >
          {translate("words.signIn")}
        </Link>
      </p>
    </>
  );
}
