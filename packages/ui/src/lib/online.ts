import { useSyncExternalStore } from "react";
import { create } from "zustand";

/** Whether the shop's server answered when it was last asked. */
const useServerAnswers = create(() => ({ answers: true }));
export const noteServerAnswers = (answers: boolean) => useServerAnswers.setState({ answers });

const hasNetwork = () => typeof navigator === "undefined" || navigator.onLine !== false;

/** Whether the shop's server can be asked. */
export const isOnline = () => hasNetwork() && useServerAnswers.getState().answers;

function subscribe(changed: () => void) {
  addEventListener("online", changed);
  addEventListener("offline", changed);
  return () => {
    removeEventListener("online", changed);
    removeEventListener("offline", changed);
  };
}

export function useOnline(): boolean {
  const answers = useServerAnswers((store) => store.answers);
  return useSyncExternalStore(subscribe, hasNetwork, () => true) && answers;
}
