import { useNavigate } from "react-router";
import { useRefreshSession } from "#ui/session/me.ts";
import { startPathOf } from "#ui/session/permissions.ts";

/** After a sign-in: reads who is signed in now, and opens their first screen. */
export function useGoHome(): () => Promise<void> {
  const refreshSession = useRefreshSession();
  const navigate = useNavigate();
  return async () => {
    const session = await refreshSession();
    await navigate(startPathOf(session), { replace: true });
  };
}
