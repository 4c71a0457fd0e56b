/*
 * Draws two controlled password inputs and keeps no state, leaving the comparison of both texts to
 * the caller.
 */
import { translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";

interface PasswordFieldsProps {
  label: string;
  password: string;
  repeated: string;
  onChange: (changes: { password?: string; repeated?: string }) => void;
  guides: { password: string; repeated: string };
}

/** A new password, typed twice. */
export function PasswordFields({ label, password, repeated, onChange, guides }: PasswordFieldsProps) {
  // The name serves as key of the change and of the guide: typing in the second input reports {
  // repeated: text } alone, which the caller must merge.
  const field = (name: "password" | "repeated", text: string, value: string) => (
    <TextField
      label={text}
      required
      type="password"
      autoComplete="new-password"
      value={value}
      onChange={(text) => onChange({ [name]: text })}
      guide={guides[name]}
    />
  );
  return (
    <>
      {field("password", label, password)}
      {field("repeated", translate("settings.users.local.confirmPassword"), repeated)}
    </>
  );
}
