import { useState } from "react";
import { useSearchParams } from "react-router";
import type { PendingInvitation } from "#shared/staff/team.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { AuthShell } from "./auth-shell.tsx";
import { useGoHome } from "./go-home.ts";
import { JoinShopCard } from "./join-shop-card.tsx";
import { OwnerPasswordRecovery } from "./owner-password-recovery.tsx";
import { PasswordResetFlow } from "./password-reset-flow.tsx";
import { SignInView } from "./sign-in-view.tsx";

export function LoginScreen() {
  const [query, setQuery] = useSearchParams();
  const [isResetting, setResetting] = useState(query.get("reset") === "1");
  const [invitation, setInvitation] = useState<PendingInvitation | null>(null);
  const [credentials, setCredentials] = useState({ identifier: "", password: "" });
  const hasPhoneAuth = useEditionCapability("phoneAuth");
  const goHome = useGoHome();

  function endReset() {
    // What was typed before is the forgotten one.
    setCredentials({ ...credentials, password: "" });
    setResetting(false);
    setQuery({}, { replace: true });
  }
  const Reset = hasPhoneAuth ? PasswordResetFlow : OwnerPasswordRecovery;

  return (
    <AuthShell variant="login">
      {invitation ? (
        <JoinShopCard invitation={invitation} onJoined={goHome} />
      ) : isResetting ? (
        <Reset onDone={endReset} />
      ) : (
        <SignInView
          credentials={credentials}
          onCredentialsChange={setCredentials}
          onForgotten={() => setResetting(true)}
          onInvited={setInvitation}
        />
      )}
    </AuthShell>
  );
}
