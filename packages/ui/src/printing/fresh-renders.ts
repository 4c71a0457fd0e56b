import { useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { useOnline } from "#ui/lib/online.ts";
import { PRINT_QUERY_KEYS } from "./keys.ts";

/** A write whose answer was lost may have been done. */
const ENDS: ReadonlySet<string> = new Set(["success", "error"]);

/**
 * Drops the kept renders after each write of the page: a bill, its payments, a customer and the shop's settings all
 * stand on paper, and a bill just issued must not print as the draft it was a moment ago.
 */
export function useFreshRenders(): void {
  const queryClient = useQueryClient();
  useEffect(
    () =>
      queryClient.getMutationCache().subscribe((event) => {
        if (event.type === "updated" && ENDS.has(event.action.type)) {
          void queryClient.invalidateQueries({ queryKey: PRINT_QUERY_KEYS.renders });
        }
      }),
    [queryClient],
  );
  // What the counter has drawn by itself lacks what only the server knows.
  const isOnline = useOnline();
  useEffect(() => {
    if (isOnline) void queryClient.invalidateQueries({ queryKey: PRINT_QUERY_KEYS.renders });
  }, [isOnline, queryClient]);
}
