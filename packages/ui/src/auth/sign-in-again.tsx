import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { useHasSessionEnded, useMe, useRefreshSession } from "#ui/session/me.ts";
import { useIsSigningOut } from "#ui/session/sign-out.ts";
import { AuthColumn } from "./auth-column.tsx";
import { AuthForm } from "./auth-form.tsx";
import { signInWithPassword } from "./identifier.ts";
import { PasswordField } from "./password-field.tsx";
import { SubmitButton } from "./submit-button.tsx";
import { SwitchUser } from "./switch-user.tsx";
import { useRequest } from "./use-request.ts";

/** Over the screen whose session the server has ended: what is being typed there stays. */
export function SignInAgain() {
  const hasEnded = useHasSessionEnded();
  const isSigningOut = useIsSigningOut();
  const user = useMe().data?.user;
  const identifier = user?.username ?? user?.phone ?? user?.email;
  return (
    <Modal
      bare
      open={hasEnded && !isSigningOut}
      // Nothing works without a session: there is no way around it.
      onClose={() => {}}
      ariaLabel={translate("auth.ended.title")}
      panelClassName="w-full max-w-96 p-6"
    >
      <AuthColumn heading="auth.ended.title" text={translate("auth.ended.body")}>
        {user?.hasPassword && identifier && (
          <PasswordForm identifier={identifier} name={user.name || identifier} />
        )}
        <SwitchUser />
      </AuthColumn>
    </Modal>
  );
}

function PasswordForm({ identifier, name }: { identifier: string; name: string }) {
  const [password, setPassword] = useState("");
  const { error, setError, isBusy, run } = useRequest();
  const refreshSession = useRefreshSession();
  const queryClient = useQueryClient();

  async function signIn() {
    if (!password) return setError(translate("auth.login.passwordRequired"));
    await run(async () => {
      await signInWithPassword(identifier, password);
      await refreshSession();
      // What was refused meanwhile.
      void queryClient.refetchQueries({ type: "active", predicate: ({ state }) => state.status === "error" });
    });
  }

  return (
    <AuthForm
      error={error}
      onSubmit={signIn}
      submit={
        <SubmitButton loading={isBusy} guide="auth.login.sign-in-btn">
          {translate("auth.login.signIn")}
        </SubmitButton>
      }
    >
      <PasswordField
        label={fillPlaceholders(translate("auth.ended.passwordOf"), { who: name })}
        autoComplete="current-password"
        autoFocus
        guide="auth.login.password-input"
        value={password}
        onChange={(text) => {
          setPassword(text);
          setError(null);
        }}
      />
    </AuthForm>
  );
}
