import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { usePlatform } from "#ui/platform/context.tsx";
import { meQueryKey } from "./keys.ts";

/** Reads the session again when somebody signs in or out at the counter, in whichever window. */
export function SessionChangeWatcher() {
  const { auth } = usePlatform();
  const queryClient = useQueryClient();
  useEffect(() => {
    if (!auth.supported) return;
    return auth.onSessionChanged(() => void queryClient.invalidateQueries({ queryKey: meQueryKey }));
  }, [auth, queryClient]);
  return null;
}
