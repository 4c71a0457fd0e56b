/*
 * Draws the two inputs for choosing a new password, the second to confirm the first. It keeps no
 * state and does not compare the texts: the parent holds both and has to check them itself.
 */
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PasswordInput } from "./password-input.tsx";

interface NewPasswordFieldsProps {
  password: string;
  confirm: string;
  onPasswordChange: (text: string) => void;
  onConfirmChange: (text: string) => void;
  /** Called with every change of either. */
  onEdit?: () => void;
  /**
   * Goes to the first input only; the confirmation never takes the focus by itself.
   */
  autoFocus?: boolean;
}

export function NewPasswordFields(props: NewPasswordFieldsProps) {
  const { password, confirm, onPasswordChange, onConfirmChange, onEdit, autoFocus } = props;
  return (
    <>
      <FormField label={translate("account.newPassword")} hint={translate("account.passwordHint")} required>
        {(a11y) => (
          <PasswordInput
            a11y={a11y}
            guide="account.password.new-input"
            autoFocus={autoFocus}
            value={password}
            onChange={(text) => {
              // The parent gets the new text first and then hears onEdit, the place to clear an
              // error that spoke of the old text.
              onPasswordChange(text);
              onEdit?.();
            }}
          />
        )}
      </FormField>
      <FormField label={translate("account.confirmPassword")} required>
        {(a11y) => (
          <PasswordInput
            a11y={a11y}
            guide="account.password.confirm-input"
            value={confirm}
            onChange={(text) => {
              onConfirmChange(text);
              onEdit?.();
            }}
          />
        )}
      </FormField>
    </>
  );
}
