import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { AuthForm } from "./auth-form.tsx";
import { NoAccountAlert } from "./no-account-alert.tsx";

interface PhoneEntryProps {
  phone: string;
  onChange: (digits: string) => void;
  error: string | null;
  hasNoAccount?: boolean;
  isBusy: boolean;
  submitLabel: string;
  guides: { phone: string; submit: string };
  onSend: () => Promise<void>;
}

/** The mobile number that gets a one-time code. */
export function PhoneEntry(props: PhoneEntryProps) {
  const { phone, onChange, error, hasNoAccount = false, isBusy, submitLabel, guides, onSend } = props;
  return (
    <AuthForm
      error={error}
      onSubmit={onSend}
      submit={
        hasNoAccount ? (
          <NoAccountAlert kind="phone" local={false} phone={phone} />
        ) : (
          <SubmitButton loading={isBusy} guide={guides.submit}>
            {submitLabel}
          </SubmitButton>
        )
      }
    >
      <FormField label={translate("auth.login.phoneLabel")} required invalid={hasNoAccount}>
        {(a11y) => (
          <PhoneInput
            {...a11y}
            autoFocus
            value={phone}
            onChange={(event) => onChange(event.target.value)}
            {...guideId(guides.phone)}
          />
        )}
      </FormField>
    </AuthForm>
  );
}
