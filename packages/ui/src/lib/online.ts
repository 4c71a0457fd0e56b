import { useSyncExternalStore } from "react";

/** What the browser says of the network. The server may be away all the same. */
export const isBrowserOnline = () => typeof navigator === "undefined" || navigator.onLine !== false;

function subscribe(changed: () => void) {
  addEventListener("online", changed);
  addEventListener("offline", changed);
  return () => {
    removeEventListener("online", changed);
    removeEventListener("offline", changed);
  };
}

export const useOnline = () => useSyncExternalStore(subscribe, isBrowserOnline, () => true);
