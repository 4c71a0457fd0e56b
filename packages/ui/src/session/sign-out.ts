import { useIsMutating, useMutation, useQueryClient } from "@tanstack/react-query";
import { useLocation, useNavigate } from "react-router";
import { authApi } from "#ui/api/auth-client.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable, isSignedOutError } from "#ui/api/errors.ts";
import { isUnderWay, workDone } from "#ui/data/awaited-work.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToasts } from "#ui/kit/overlay/toast.tsx";
import { askToLeave, isHalfTyped, mayLeaveTyped } from "#ui/kit/record/departure.ts";
import { useOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { setIdleLock, useIdleLock } from "./idle-lock.ts";
import { meQueryKey } from "./keys.ts";
import { keepLeftScreen, useIsLeaving } from "./left-screen.ts";
import { isPersonal, useMe } from "./me.ts";
import { hasCounterSignIn, signInPath } from "./sign-in-path.ts";
import { keepSession } from "./unkept-session.ts";

const SIGN_OUT_KEY = ["sign-out"];
export const useIsSigningOut = () => useIsMutating({ mutationKey: SIGN_OUT_KEY }) > 0;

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
  const ended = authApi.signOut().catch((error) => {
    // That nobody is signed in is what was wanted, and at this counter it holds without an answer too.
    if (!auth.supported && inReach && !isSignedOutError(error) && !isApiUnreachable(error)) throw error;
  });
  if (inReach) await ended;
  return inReach;
}

/** A busy computer goes back late, which would then open a screen in the place of the sign-in. */
const HISTORY_WAIT_MS = 5_000;

let arrive: (() => void) | null = null;
// Here before the router listens, for which no screen is to open on the way: a window calls its listeners in the order
// in which they came.
window.addEventListener("popstate", (event) => {
  if (!arrive) return;
  event.stopImmediatePropagation();
  arrive();
});

/**
 * Leaves nothing behind or before the screen in front, which then has `path`: neither key leads the next person to the
 * screens of this one.
 */
async function endHistory(path: string): Promise<void> {
  const index: unknown = history.state?.idx;
  // Not the window's own history.
  if (typeof index !== "number") return;
  // The browser keeps the last fifty screens, and goes nowhere at all when it is to go back further.
  const ahead = navigation.entries().length - 1 - (navigation.currentEntry?.index ?? 0);
  const steps = Math.min(index, history.length - 1 - ahead);
  if (steps > 0) {
    await new Promise<void>((done) => {
      arrive = done;
      setTimeout(done, HISTORY_WAIT_MS);
      history.go(-steps);
    });
    arrive = null;
  }
  history.replaceState({ ...history.state, idx: 0 }, "", "/");
  // A new entry takes away whatever came after.
  history.pushState({ ...history.state, idx: 1 }, "", path);
}

/** `wasIdle`: the counter does it, since nobody has touched it for a while. What is half typed then waits for its person. */
export function useSignOut({ wasIdle = false } = {}) {
  const platform = usePlatform();
  const online = useOnline();
  const queryClient = useQueryClient();
  const navigate = useNavigate();
  const { pathname, search } = useLocation();
  const toasts = useToasts();
  const me = useMe().data;
  const { isLocked } = useIdleLock();
  const mayLeave = () => (isLocked ? askToLeave(me?.user.name) : mayLeaveTyped());
  /** False when a sale could not be saved: whoever made it sees to it first. */
  async function endsWork() {
    const ended = new AbortController();
    const message = translate("auth.ended.waiting");
    if (isUnderWay()) toasts.push({ tone: "info", message, duration: 0, until: ended.signal });
    return workDone().finally(() => ended.abort());
  }
  return useMutation({
    mutationKey: SIGN_OUT_KEY,
    // Null when the person stays, for what is typed.
    async mutationFn() {
      if (queryClient.isMutating({ mutationKey: SIGN_OUT_KEY }) > 1) return null;
      if (!wasIdle && !((await mayLeave()) && (await endsWork()))) return null;
      useIsLeaving.setState(true);
      return signOut(platform.auth, online);
    },
    async onSuccess(inReach) {
      if (inReach === null) return;
      if (wasIdle && isHalfTyped()) {
        toasts.closeAll();
        // Together: the lock then gives the focus back to where it was at first.
        useIsLeaving.setState(false);
        return setIdleLock(true);
      }
      setIdleLock(false);
      // How the next person stays signed in is for them to say.
      keepSession(true);
      keepLeftScreen(me?.tenantId ? { userId: me.user.id, path: pathname + search, wasIdle } : null);
      const path = signInPath(platform, inReach);
      await endHistory(path);
      // In this order: no screen of the person who left keeps what it had read. What the counter knows by itself stays:
      // read anew, it would move the next one's sign-in screen under their hands.
      queryClient.getMutationCache().clear();
      queryClient.removeQueries({ predicate: isPersonal });
      toasts.closeAll();
      queryClient.setQueryData(meQueryKey, null);
      await navigate(path, { replace: true });
    },
    onError(error) {
      const isBlocked = error instanceof OfflineSignOutBlockedError;
      const blocked = hasCounterSignIn(platform)
        ? translate("auth.counterSignIn.signOutBlocked")
        : translate("auth.counterSignIn.signOutNeedsServer");
      const message = isBlocked ? blocked : translate("auth.counterSignIn.signOutFailed");
      toasts.push({ tone: "error", message });
    },
    onSettled: (inReach) => inReach !== null && useIsLeaving.setState(false),
  });
}
