import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";

interface PasswordFieldsProps {
  label: string;
  password: string;
  repeated: string;
  onChange: (changes: { password?: string; repeated?: string }) => void;
  guides: { password: string; repeated: string };
}

/** A new password, typed twice. */
export function PasswordFields({ label, password, repeated, onChange, guides }: PasswordFieldsProps) {
  const field = (name: "password" | "repeated", text: string, value: string) => (
    <FormField label={text} required>
      {(attributes) => (
        <TextInput
          {...attributes}
          type="password"
          autoComplete="new-password"
          value={value}
          onChange={(event) => onChange({ [name]: event.target.value })}
          {...guideId(guides[name])}
        />
      )}
    </FormField>
  );
  return (
    <>
      {field("password", label, password)}
      {field("repeated", translate("settings.users.local.confirmPassword"), repeated)}
    </>
  );
}
