import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useState } from "react";
import { isUpgradeRequired } from "#ui/api/errors.ts";
import { UpgradePanel } from "./upgrade-panel.tsx";

/** The server no longer speaks with this version: whichever request finds out, nothing else goes on. */
export function UpgradeGate({ children }: { children: ReactNode }) {
  const queryClient = useQueryClient();
  const [isRequired, setRequired] = useState(false);

  useEffect(() => {
    const look = (error: unknown) => {
      if (isUpgradeRequired(error)) setRequired(true);
    };
    const stopQueries = queryClient.getQueryCache().subscribe(({ query }) => look(query.state.error));
    const stopMutations = queryClient
      .getMutationCache()
      .subscribe(({ mutation }) => look(mutation?.state.error));
    return () => {
      stopQueries();
      stopMutations();
    };
  }, [queryClient]);

  return isRequired ? <UpgradePanel /> : children;
}
