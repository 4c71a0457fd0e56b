import { useEffect } from "react";
import { useNotificationFeed } from "./queries.ts";

/** Keeps the alerts fresh on every screen, also on those without a bell. */
export function NotificationFeedWatcher(): null {
  const { refetch } = useNotificationFeed();
  useEffect(() => {
    const readAgain = () => void refetch();
    window.addEventListener("focus", readAgain);
    return () => window.removeEventListener("focus", readAgain);
  }, [refetch]);
  return null;
}
