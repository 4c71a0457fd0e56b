import { useState } from "react";
import type { RoleResponse } from "#shared/staff/team.ts";
import { useCreateLocalUser } from "#ui/data/team.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { useAttempt } from "../kit/attempt.ts";
import { FormDialog } from "../kit/form-dialog.tsx";
import { PasswordFields } from "./password-fields.tsx";
import { RoleField } from "./role-field.tsx";
import { checkLocalStaff, type LocalStaffForm, usualRoleId } from "./staff-form.ts";

interface AddLocalStaffModalProps {
  roles: readonly RoleResponse[];
  onClose: () => void;
}

/** Staff of a shop whose server knows no phone numbers: they sign in by username and password. */
export function AddLocalStaffModal({ roles, onClose }: AddLocalStaffModalProps) {
  const create = useCreateLocalUser();
  const { failure, attempt } = useAttempt();
  const [typed, setTyped] = useState({ name: "", username: "", password: "", repeated: "" });
  const [chosenRole, setChosenRole] = useState<string | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  const form: LocalStaffForm = { ...typed, roleId: chosenRole ?? usualRoleId(roles) };
  const set = (changes: Partial<typeof typed>) => setTyped({ ...typed, ...changes });

  async function save() {
    const checked = checkLocalStaff(form);
    setProblem("problem" in checked ? checked.problem : null);
    if ("problem" in checked) return;
    if (await attempt(() => create.mutateAsync(checked.member))) onClose();
  }

  return (
    <FormDialog
      title={translate("settings.users.local.add")}
      onClose={onClose}
      onSave={save}
      saving={create.isPending}
      failure={problem ?? failure}
      saveLabel={translate("settings.users.local.add")}
      guide="settings.users.add-staff-modal"
      saveGuide="settings.users.add-staff-save"
    >
      <p className="text-ink-2">{translate("settings.users.local.addSub")}</p>
      <FormField label={translate("settings.users.local.name")} required>
        {(field) => (
          <TextInput
            {...field}
            value={form.name}
            onChange={(event) => set({ name: event.target.value })}
            {...guideId("settings.users.add-staff-name")}
          />
        )}
      </FormField>
      <FormField
        label={translate("settings.users.local.username")}
        hint={translate("settings.users.local.usernameHint")}
        required
      >
        {(field) => (
          <TextInput
            {...field}
            value={form.username}
            autoCapitalize="none"
            autoComplete="off"
            spellCheck={false}
            onChange={(event) => set({ username: event.target.value })}
            {...guideId("settings.users.add-staff-username")}
          />
        )}
      </FormField>
      <PasswordFields
        label={translate("settings.users.local.startingPassword")}
        password={form.password}
        repeated={form.repeated}
        onChange={set}
        guides={{
          password: "settings.users.add-staff-password",
          repeated: "settings.users.add-staff-confirm",
        }}
      />
      <RoleField
        roles={roles}
        value={form.roleId}
        onChange={setChosenRole}
        required
        guide="settings.users.add-staff-role"
      />
    </FormDialog>
  );
}
