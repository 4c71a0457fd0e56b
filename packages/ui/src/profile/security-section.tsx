/*
 * Shows whether a password and an email are set and opens the dialog that changes either. One
 * state names the open dialog, and the rows set it. The dialogs clear it through a close function
 * bound to their own name.
 */
import { useState } from "react";
import type { MeResponse } from "#shared/session/session.ts";
import { translate } from "#ui/i18n/translate.ts";
import { EmailDialog } from "./email-dialog.tsx";
import { PasswordDialog } from "./password-dialog.tsx";
import { ProfileSection, SecurityRow } from "./profile-section.tsx";

/** How this person signs in. */
export function SecuritySection({ me: { user } }: { me: MeResponse }) {
  // Since this holds a single name, both dialogs are never open together.
  const [opened, setOpened] = useState<"password" | "email" | null>(null);
  // The answer to one may come when the other is open.
  const close = (dialog: typeof opened) => () => setOpened((now) => (now === dialog ? null : now));
  const { hasPassword, phone, email } = user;
  // Unmounting the password dialog drops its state, so it starts afresh at the next opening. The
  // email dialog remains mounted and goes by its open flag.
  return (
    <ProfileSection title={translate("account.security")}>
      <SecurityRow
        label={translate("account.password")}
        value={translate(hasPassword ? "account.passwordSet" : "account.passwordNotSet")}
        muted
        action={translate(hasPassword ? "account.changePassword" : "account.setPassword")}
        guide="account.security.password-btn"
        onAction={() => setOpened("password")}
      />
      <SecurityRow
        label={translate("account.email")}
        value={email || translate("profile.notSet")}
        muted={!email}
        action={translate(email ? "account.changeEmail" : "account.setEmail")}
        guide="account.security.email-btn"
        onAction={() => setOpened("email")}
      />
      {opened === "password" && (
        <PasswordDialog onClose={close("password")} hasPassword={hasPassword} phone={phone} />
      )}
      <EmailDialog open={opened === "email"} onClose={close("email")} currentEmail={email} />
    </ProfileSection>
  );
}
