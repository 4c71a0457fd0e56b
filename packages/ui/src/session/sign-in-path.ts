import { isApiUnreachable } from "#ui/api/errors.ts";
import { useOnline } from "#ui/lib/online.ts";
import { AUTH_PATHS } from "#ui/paths/session.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { editionCapabilities } from "./editions.ts";
import { useMe } from "./me.ts";

/** Staff can sign in by PIN, against the counter's own copy of the staff list. */
export const hasCounterSignIn = ({ kind, auth, edition }: Platform) =>
  kind === "desktop" && auth.supported && editionCapabilities[edition].cloudSync;

export const signInPath = (platform: Platform, online: boolean) =>
  !online && hasCounterSignIn(platform) ? AUTH_PATHS.counterSignIn : AUTH_PATHS.login;

/** Nobody can sign in with a server that did not answer when it was asked who is signed in. */
export function useServerInReach(): boolean {
  const { error } = useMe();
  return useOnline() && !(error && isApiUnreachable(error));
}

export const useSignInPath = () => signInPath(usePlatform(), useServerInReach());
