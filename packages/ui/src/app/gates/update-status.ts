import { useEffect, useState } from "react";
import type { Platform } from "#ui/platform/platform.ts";

type Updates = Platform["updates"];
type UpdateStatus = Awaited<ReturnType<Updates["status"]>>;

const UPDATE_POLL_MS = 3000;

/** Looks for a newer build and follows it while it is being fetched; null until something is known. */
export function useUpdateStatus(updates: Updates): UpdateStatus | null {
  const [status, setStatus] = useState<UpdateStatus | null>(null);

  useEffect(() => {
    if (!updates.supported) return;
    let isShown = true;
    let timer: ReturnType<typeof setTimeout> | undefined;

    async function read() {
      const now = await updates.status().catch(() => null);
      if (!isShown) return;
      setStatus(now);
      if (now?.supported && now.state === "checking") timer = setTimeout(read, UPDATE_POLL_MS);
    }

    updates
      .check()
      .catch(() => {})
      .then(read);
    return () => {
      isShown = false;
      clearTimeout(timer);
    };
  }, [updates]);

  return status;
}
