/*
 * Draws a new password and its repetition as two fields whose texts belong to the caller. Each
 * change goes up through the field's own callback and shows once the caller passes it back;
 * whether the two agree is not checked here.
 */
import { translate } from "#ui/i18n/translate.ts";
import { PasswordField } from "./password-field.tsx";

interface NewPasswordFieldsProps {
  password: string;
  confirm: string;
  onPasswordChange: (text: string) => void;
  onConfirmChange: (text: string) => void;
  /** Called with every change of either. */
  onEdit?: () => void;
  autoFocus?: boolean;
}

export function NewPasswordFields(props: NewPasswordFieldsProps) {
  const { password, confirm, onPasswordChange, onConfirmChange, onEdit, autoFocus } = props;
  return (
    <>
      <PasswordField
        label={translate("account.newPassword")}
        hint={translate("account.passwordHint")}
        guide="account.password.new-input"
        autoFocus={autoFocus}
        value={password}
        onChange={(text) => {
          // The text goes first, so that what `onEdit` sets, such as a cleared error, comes after
          // it.
          onPasswordChange(text);
          onEdit?.();
        }}
      />
      <PasswordField
        label={translate("account.confirmPassword")}
        guide="account.password.confirm-input"
        value={confirm}
        onChange={(text) => {
          onConfirmChange(text);
          onEdit?.();
        }}
      />
    </>
  );
}
