/*
 * Draws the one-field form that asks for a phone number before a code is sent. The number, the
 * state of the request and the sending all come from the parent, so nothing typed is kept here. A
 * missing account marks the field invalid and puts a notice into the form.
 */
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { AuthForm, type AuthRequest } from "./auth-form.tsx";
import { NoAccountAlert } from "./no-account-alert.tsx";

interface PhoneEntryProps {
  phone: string;
  onChange: (digits: string) => void;
  request: AuthRequest;
  hasNoAccount?: boolean;
  submitLabel: string;
  guides: { phone: string; submit: string };
  onSend: () => Promise<void>;
}

/** The mobile number that gets a one-time code. */
export function PhoneEntry(props: PhoneEntryProps) {
  const { phone, onChange, request, hasNoAccount = false, submitLabel, guides, onSend } = props;
  return (
    <AuthForm
      request={request}
      onSubmit={onSend}
      submit={{ guide: guides.submit, children: submitLabel }}
      instead={hasNoAccount ? <NoAccountAlert kind="phone" local={false} phone={phone} /> : undefined}
    >
      <FormField label={translate("words.phoneNumber")} required invalid={hasNoAccount}>
        {(a11y) => (
          <PhoneInput
            {...a11y}
            autoFocus
            value={phone}
            onChange={(event) => {
              // The last error spoke of the number before this edit, so it goes with the first
              // change.
              onChange(event.target.value);
              request.setError(null);
            }}
            guide={guides.phone}
          />
        )}
      </FormField>
    </AuthForm>
  );
}
