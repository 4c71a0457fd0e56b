import type { RoleResponse } from "#shared/staff/team.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";

interface RoleFieldProps {
  roles: readonly RoleResponse[];
  value: string;
  onChange: (roleId: string) => void;
  hint?: string;
  required?: boolean;
  disabled?: boolean;
  guide: string;
}

export const RoleField = ({ roles, value, onChange, disabled, guide, ...look }: RoleFieldProps) => (
  <FormField label={translate("settings.users.drawer.role")} {...look}>
    {(field) => (
      <SelectInput
        {...field}
        value={value}
        disabled={disabled}
        onChange={(event) => onChange(event.target.value)}
        {...guideId(guide)}
      >
        {roles.map(({ id, name }) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </SelectInput>
    )}
  </FormField>
);
