import { useEffect, useEffectEvent } from "react";
import { Outlet } from "react-router";
import { useIdleLock } from "#ui/session/idle-lock.ts";
import { keepTouch } from "#ui/session/last-touch.ts";
import { keepLeftScreen } from "#ui/session/left-screen.ts";
import { useMe } from "#ui/session/me.ts";
import { useSignOut } from "#ui/session/sign-out.ts";

/** The pointer alone does not count: a mouse on a shaking counter would keep the session. */
export const IDLE_ACTIVITY_EVENTS = ["mousedown", "keydown", "wheel", "touchstart", "visibilitychange"];

const MINUTE_MS = 60_000;

/** Signs the person out when nobody has touched the application for as long as the shop allows. */
export function useIdleSignOut(): void {
  const { tenantId, security } = useMe().data ?? {};
  const minutes = security?.idleTimeoutMinutes ?? 0;
  const { isLocked } = useIdleLock();
  const signOut = useSignOut({ wasIdle: true });
  const signOutOnce = useEffectEvent(() => {
    if (!signOut.isPending) signOut.mutate();
  });

  useEffect(() => {
    if (!tenantId || isLocked) return;
    const allowed = minutes * MINUTE_MS;
    if (allowed <= 0) return keepTouch(0);
    let touchedAt = Date.now();
    let timer: ReturnType<typeof setTimeout>;
    const leave = () => {
      // Tried once: where nobody could sign in again the person stays, and is not stopped at every key.
      touchedAt = Number.POSITIVE_INFINITY;
      signOutOnce();
    };
    const restart = () => {
      clearTimeout(timer);
      // While the computer sleeps, no timer runs: whoever wakes it comes too late as well.
      if (Date.now() - touchedAt > allowed) return leave();
      touchedAt = Date.now();
      keepTouch(allowed);
      timer = setTimeout(leave, allowed);
    };
    restart();
    const options = { capture: true, passive: true };
    for (const name of IDLE_ACTIVITY_EVENTS) document.addEventListener(name, restart, options);
    return () => {
      clearTimeout(timer);
      for (const name of IDLE_ACTIVITY_EVENTS) document.removeEventListener(name, restart, options);
    };
  }, [tenantId, minutes, isLocked]);
}

/** Around every place in which a signed-in person can stand. */
export function IdleSignOut() {
  useIdleSignOut();
  // They are at work: what they had left is open again.
  useEffect(() => keepLeftScreen(null), []);
  return <Outlet />;
}
