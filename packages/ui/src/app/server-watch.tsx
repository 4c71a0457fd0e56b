import { type Query, type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect } from "react";
import { configureApi } from "#ui/api/client.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable, wasNeverSent } from "#ui/api/errors.ts";
import { isOnline, noteServerAnswers } from "#ui/lib/online.ts";

const LOOK_EVERY_MS = 30_000;
const ASK_AGAIN_MS = 2_000;

/**
 * Follows whether the shop's server answers. One lost reply says little, so the server is asked itself; while it is
 * away, again and again.
 */
function followServer(onBack: () => void): () => void {
  let timer = setTimeout(ask, LOOK_EVERY_MS);
  let isAsking = false;
  let hasEnded = false;

  async function ask() {
    if (isAsking) return;
    isAsking = true;
    clearTimeout(timer);
    const answers = await api.support.hello().then(
      () => true,
      (error) => !isApiUnreachable(error),
    );
    isAsking = false;
    if (hasEnded) return;
    const isBack = answers && !isOnline();
    noteServerAnswers(answers);
    timer = setTimeout(ask, answers ? LOOK_EVERY_MS : ASK_AGAIN_MS);
    if (isBack) onBack();
  }

  configureApi({
    onNoAnswer(error) {
      if (wasNeverSent(error)) noteServerAnswers(false);
      void ask();
    },
  });
  // A pulled cable is a reason to ask, and no answer.
  addEventListener("online", ask);
  addEventListener("offline", ask);
  return () => {
    hasEnded = true;
    clearTimeout(timer);
    removeEventListener("online", ask);
    removeEventListener("offline", ask);
    configureApi({ onNoAnswer: undefined });
    noteServerAnswers(true);
  };
}

/** What failed, and what the counter's own copy stood in for. */
function wasReadWithoutServer({ state: { status, data } }: Query): boolean {
  const read = data as { stale?: boolean; pages?: { stale?: boolean }[] } | null | undefined;
  return status === "error" || Boolean(read?.stale ?? read?.pages?.some(({ stale }) => stale));
}

/** What is in view at once, and the rest when it comes into view. */
function readWithServer(queryClient: QueryClient): void {
  // Out of view, a failure would show once more.
  queryClient.removeQueries({
    type: "inactive",
    predicate: ({ state }) => state.status === "error" && state.data === undefined,
  });
  void queryClient.invalidateQueries({ predicate: wasReadWithoutServer });
}

/** Reads again what the counter had to show by itself, as soon as the server is back. */
export function ServerWatch() {
  const queryClient = useQueryClient();
  useEffect(() => followServer(() => readWithServer(queryClient)), [queryClient]);
  return null;
}
