import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useNavigate } from "react-router";
import { authApi } from "#ui/api/auth-client.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { meQueryKey } from "./keys.ts";
import { signInPath } from "./sign-in-path.ts";

/** Signing out now would leave nobody who can sign in at this counter again. */
export class OfflineSignOutBlockedError extends Error {
  override readonly name = "OfflineSignOutBlockedError";
  constructor() {
    super("offline-sign-out-blocked");
  }
}

/** Any answer counts, also that nobody is signed in. */
const serverAnswers = () =>
  api.me.get().then(
    () => true,
    (error) => !isApiUnreachable(error),
  );

/** Ends the session at the counter and at the server; true when the server took part. */
async function signOut(auth: Platform["auth"], online: boolean): Promise<boolean> {
  const inReach = online && (await serverAnswers());
  if (auth.supported) {
    if (!inReach && !(await auth.listUsers()).some(({ hasPin }) => hasPin)) {
      throw new OfflineSignOutBlockedError();
    }
    await auth.signOutLocal();
  }
  // The main process remembers a sign-out that found no server, and keeps the old session closed.
  if (inReach) await authApi.signOut();
  else authApi.signOut().catch(() => {});
  return inReach;
}

export function useSignOut() {
  const platform = usePlatform();
  const online = useOnline();
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const showToast = useToast();
  return useMutation({
    mutationFn: () => signOut(platform.auth, online),
    onSuccess(inReach) {
      // In this order: no screen of the person who left keeps what it had read.
      queryClient.clear();
      queryClient.setQueryData(meQueryKey, null);
      navigate(signInPath(platform, inReach), { replace: true });
    },
    onError(error) {
      const blocked = error instanceof OfflineSignOutBlockedError;
      const message = blocked ? "auth.counterSignIn.signOutBlocked" : "auth.counterSignIn.signOutFailed";
      showToast({ tone: "error", message: translate(message) });
    },
  });
}
