import { isApiUnreachable } from "#ui/api/errors.ts";
import { isOnline, useOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";

/** What was read; stale when it is the counter's own copy, which may lag behind the server. */
export interface OfflineRead<Data> {
  data: Data;
  stale: boolean;
}

/** How often the server is asked again while the counter's own copy stands in for it. */
export const STALE_RETRY_MS = 30_000;

/** The most rows that a list takes from the counter's own copy. */
export const OFFLINE_LIST_LIMIT = 200;

/**
 * Reads from the server, or from the counter's own copy while the server is out of reach. A refusal is
 * an answer and stands. Keep `online` to the call alone: any other mistake in it looks like a server
 * that is away.
 */
export async function withOfflineFallback<Data>(
  db: { readonly supported: boolean },
  online: () => Promise<Data>,
  local: () => Promise<Data>,
  isHeld: (copy: Data) => boolean = () => true,
): Promise<OfflineRead<Data>> {
  const readCopy = async () => {
    const data = await local();
    return isHeld(data) ? { data, stale: true } : null;
  };
  const copy = db.supported && !isOnline() ? await readCopy() : null;
  if (copy) return copy;
  try {
    return { data: await online(), stale: false };
  } catch (error) {
    const standIn = db.supported && isApiUnreachable(error) ? await readCopy() : null;
    if (!standIn) throw error;
    return standIn;
  }
}

/** A counter without a single row does not know that there are none: its list then says that it could not be read. */
export const holdsRows =
  (isNarrowed: boolean) =>
  ({ items }: { items: readonly unknown[] }) =>
    isNarrowed || items.length > 0;

/** True while screens work from the counter's own copy and leave out what needs the server. */
export function useOfflineMode(): boolean {
  const online = useOnline();
  return usePlatform().db.supported && !online;
}
