import { useState } from "react";
import type { TeamMember } from "#shared/staff/team.ts";
import { useSetUserPassword } from "#ui/data/team.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { useAttempt } from "../kit/attempt.ts";
import { PasswordFields } from "./password-fields.tsx";
import { passwordProblem } from "./staff-form.ts";

export function SetPasswordModal({ member, onClose }: { member: TeamMember; onClose: () => void }) {
  const setPassword = useSetUserPassword();
  const { failure, attempt } = useAttempt();
  const [typed, setTyped] = useState({ password: "", repeated: "" });
  const [problem, setProblem] = useState<string | null>(null);

  async function save() {
    const found = passwordProblem(typed.password, typed.repeated);
    setProblem(found);
    if (found) return;
    const write = () => setPassword.mutateAsync({ id: member.id, newPassword: typed.password });
    if (await attempt(write)) onClose();
  }

  return (
    <FormDialog
      title={translate("settings.users.local.setPasswordTitle")}
      size="sm"
      onClose={onClose}
      onSave={save}
      saving={setPassword.isPending}
      failure={problem ?? failure}
      saveLabel={translate("settings.users.local.setPassword")}
      guide="settings.users.set-password-modal"
      saveGuide="settings.users.set-password-save"
    >
      <p className="text-ink-2">
        {fillPlaceholders(translate("settings.users.local.setPasswordSub"), { name: member.name })}
      </p>
      <PasswordFields
        label={translate("settings.users.local.newPassword")}
        {...typed}
        onChange={(changes) => setTyped({ ...typed, ...changes })}
        guides={{
          password: "settings.users.set-password-input",
          repeated: "settings.users.set-password-confirm",
        }}
      />
    </FormDialog>
  );
}
