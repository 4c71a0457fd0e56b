/*
 * Shows either the sign-in form or the reset of a forgotten password, inside one frame. The typed
 * credentials are kept here, above both, so the identifier outlives a reset. Whether the edition
 * has phone sign-in decides which kind of reset is shown.
 */
import { useState } from "react";
import { useSearchParams } from "react-router";
import { AuthShell } from "#ui/frame/auth-shell.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { OwnerPasswordRecovery } from "./owner-password-recovery.tsx";
import { PasswordResetFlow } from "./password-reset-flow.tsx";
import { SignInView } from "./sign-in-view.tsx";

export function LoginScreen() {
  const [query, setQuery] = useSearchParams();
  // The query counts only for the first render; after that the forgotten link and endReset decide.
  const [isResetting, setResetting] = useState(query.get("reset") === "1");
  const [hasNewPassword, setHasNewPassword] = useState(false);
  const [credentials, setCredentials] = useState({ identifier: "", password: "" });
  const hasPhoneAuth = useEditionCapability("phoneAuth");

  function endReset(isChanged = false) {
    setHasNewPassword(isChanged);
    // What was typed before is the forgotten one.
    setCredentials({ ...credentials, password: "" });
    setResetting(false);
    // Replacing the history entry keeps the Back button from returning to an address with
    // `reset=1`.
    setQuery({}, { replace: true });
  }
  const Reset = hasPhoneAuth ? PasswordResetFlow : OwnerPasswordRecovery;

  return (
    <AuthShell variant="login">
      {isResetting ? (
        <Reset onDone={endReset} />
      ) : (
        <SignInView
          credentials={credentials}
          onCredentialsChange={setCredentials}
          onForgotten={() => setResetting(true)}
          hasNewPassword={hasNewPassword}
        />
      )}
    </AuthShell>
  );
}
