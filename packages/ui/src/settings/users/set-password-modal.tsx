/*
 * Sets a new password for one member after it was typed twice. On saving, passwordProblem looks at
 * both texts first; its message goes back to WriteDialog, and only its null lets the mutation run
 * with the member's id. The repetition is compared here and not sent.
 */
import { useState } from "react";
import type { TeamMember } from "#shared/staff/team.ts";
import { useSetUserPassword } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
import { PasswordFields } from "./password-fields.tsx";
import { passwordProblem } from "./staff-form.ts";

export function SetPasswordModal({ member, onClose }: { member: TeamMember; onClose: () => void }) {
  const setPassword = useSetUserPassword();
  // The keys match the props of PasswordFields, which gets this object spread into it; renaming
  // one here would break that link.
  const [typed, setTyped] = useState({ password: "", repeated: "" });

  return (
    <WriteDialog
      title={translate("settings.users.local.setPasswordTitle")}
      size="sm"
      onClose={onClose}
      write={() =>
        passwordProblem(typed.password, typed.repeated) ??
        setPassword.mutateAsync({ id: member.id, newPassword: typed.password })
      }
      saveLabel={translate("settings.users.local.setPassword")}
      guide="settings.users.set-password-modal"
      saveGuide="settings.users.set-password-save"
    >
      <p className="text-ink-2">{translate("settings.users.local.setPasswordSub", { name: member.name })}</p>
      <PasswordFields
        label={translate("settings.users.local.newPassword")}
        {...typed}
        onChange={(changes) => setTyped({ ...typed, ...changes })}
        guides={{
          password: "settings.users.set-password-input",
          repeated: "settings.users.set-password-confirm",
        }}
      />
    </WriteDialog>
  );
}
