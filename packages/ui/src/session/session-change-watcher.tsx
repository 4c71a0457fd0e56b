import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { isSignedOutError } from "#ui/api/errors.ts";
import { hearFailures } from "#ui/data/query-client.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { meQueryKey } from "./keys.ts";

/**
 * Reads the session again when somebody signs in or out at the counter, in whichever window, and when the server no
 * longer knows who asks.
 */
export function SessionChangeWatcher() {
  const { auth } = usePlatform();
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!auth.supported) return;
    return auth.onSessionChanged(() => void queryClient.invalidateQueries({ queryKey: meQueryKey }));
  }, [auth, queryClient]);
  useEffect(
    () =>
      hearFailures(queryClient, (error) => {
        const isNew = isSignedOutError(error) && queryClient.getQueryState(meQueryKey)?.status === "success";
        if (isNew) void queryClient.invalidateQueries({ queryKey: meQueryKey });
      }),
    [queryClient],
  );
  return null;
}
