import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { isForbiddenError, isSignedOutError } from "#ui/api/errors.ts";
import { pairedServerKey } from "#ui/data/paired-server.ts";
import { hearFailures } from "#ui/data/query-client.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { counterUsersKey } from "./counter-queries.ts";
import { meQueryKey } from "./keys.ts";

const RIGHTS_HOLD_MS = 10_000;
const READ_AGAIN_MS = 30_000;

/**
 * Reads the session again when somebody signs in or out at the counter, in whichever window, and when the server no
 * longer knows who asks, or refuses what the screen offers: the person may have another role by now, or none. A screen
 * that rests asks for nothing that could be refused, so the session is read now and then as well.
 */
export function SessionChangeWatcher() {
  const { auth } = usePlatform();
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!auth.supported) return;
    return auth.onSessionChanged(() => {
      void queryClient.invalidateQueries({ queryKey: meQueryKey });
      // Whoever was turned away has no PIN here any more; a server that was believed may be in doubt.
      void queryClient.invalidateQueries({ queryKey: counterUsersKey });
      void queryClient.invalidateQueries({ queryKey: pairedServerKey });
    });
  }, [auth, queryClient]);
  useEffect(
    () =>
      hearFailures(queryClient, (error) => {
        const me = queryClient.getQueryState(meQueryKey);
        const isRefused = isForbiddenError(error) && Date.now() - (me?.dataUpdatedAt ?? 0) > RIGHTS_HOLD_MS;
        if (me?.status === "success" && (isSignedOutError(error) || isRefused))
          void queryClient.invalidateQueries({ queryKey: meQueryKey });
      }),
    [queryClient],
  );
  useEffect(() => {
    const timer = setInterval(() => {
      const me = queryClient.getQueryState(meQueryKey);
      if (me?.data && !isSignedOutError(me.error))
        void queryClient.invalidateQueries({ queryKey: meQueryKey });
    }, READ_AGAIN_MS);
    return () => clearInterval(timer);
  }, [queryClient]);
  return null;
}
