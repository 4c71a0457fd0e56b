/*
 * Offers the given roles in a select and hands all other props on to SelectField, so the chosen
 * role id stays with the caller.
 */
import type { RoleResponse } from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";

interface RoleFieldProps {
  roles: readonly RoleResponse[];
  value: string;
  onChange: (roleId: string) => void;
  hint?: string;
  required?: boolean;
  disabled?: boolean;
  guide: string;
}

export const RoleField = ({ roles, ...field }: RoleFieldProps) => (
  <SelectField label={translate("settings.users.drawer.role")} {...field}>
    <NamedOptions of={roles} />
  </SelectField>
);
