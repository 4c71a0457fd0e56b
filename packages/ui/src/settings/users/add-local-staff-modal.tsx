/*
 * Collects name, username, a password typed twice and a role for a new local user. The typed
 * values and the chosen role are held here and joined into one form on each render. On saving,
 * checkLocalStaff turns that form into either a message or the member to send, and only the member
 * reaches the mutation.
 */
import { useState } from "react";
import { CreateLocalMemberSchema, type RoleResponse } from "#shared/staff/team.ts";
import { useCreateLocalUser } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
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
  const [typed, setTyped] = useState({ name: "", username: "", password: "", repeated: "" });
  const [chosenRole, setChosenRole] = useState<string | null>(null);
  // chosenRole stays null until somebody picks a role, so the preselected one follows the roles
  // prop even when the roles arrive after the first render. With no roles at all the id is empty,
  // and checkLocalStaff then answers that something required is lacking.
  const form: LocalStaffForm = { ...typed, roleId: chosenRole ?? usualRoleId(roles) };
  // PasswordFields reports just the field that was typed in, so the rest has to be carried over
  // from the present state.
  const set = (changes: Partial<typeof typed>) => setTyped({ ...typed, ...changes });

  return (
    <WriteDialog
      title={translate("settings.users.local.add")}
      onClose={onClose}
      write={() => {
        const checked = checkLocalStaff(form);
        // A problem goes back to WriteDialog as plain text, a write as its promise; nothing is
        // sent while the check fails.
        return "problem" in checked ? checked.problem : create.mutateAsync(checked.member);
      }}
      saveLabel={translate("settings.users.local.add")}
      guide="settings.users.add-staff-modal"
      saveGuide="settings.users.add-staff-save"
    >
      <p className="text-ink-2">{translate("settings.users.local.addSub")}</p>
      <TextField
        label={translate("settings.users.local.name")}
        required
        value={form.name}
        maxLength={textLimit(CreateLocalMemberSchema, "name")}
        onChange={(text) => set({ name: text })}
        guide="settings.users.add-staff-name"
      />
      <TextField
        label={translate("settings.users.local.username")}
        hint={translate("settings.users.local.usernameHint")}
        required
        value={form.username}
        autoCapitalize="none"
        spellCheck={false}
        onChange={(text) => set({ username: text })}
        guide="settings.users.add-staff-username"
      />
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
    </WriteDialog>
  );
}
