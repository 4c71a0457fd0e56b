import {
  type QueryClient,
  type QueryKey,
  queryOptions,
  useInfiniteQuery,
  useQuery,
} from "@tanstack/react-query";
import type { Page } from "#ui/api/calls.ts";
import { API_UNREACHABLE, ApiError, isApiUnreachable, isSignedOutError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { isOnline, useOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { eachOnce } from "./each-once.ts";
import type { MaybeId } from "./reads.ts";

type Mirror = Platform["db"];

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

/** A record out of the counter's copy. One that it does not hold waits for the server. */
export function heldHere<Row>(row: Row | null | undefined): Row {
  if (!row) throw new ApiError(API_UNREACHABLE, translate("common.networkError"), 0);
  return row;
}

/** A record to look at. The counter's own copy stands in for the server until that answers again. */
export function useRecordView<Data>(
  queryKey: QueryKey,
  id: MaybeId,
  online: (id: string) => Promise<Data>,
  local: (db: Mirror, id: string) => Promise<Data>,
) {
  const { db } = usePlatform();
  return useQuery({
    queryKey,
    enabled: Boolean(id),
    queryFn: () =>
      withOfflineFallback(
        db,
        () => online(id ?? ""),
        () => local(db, id ?? ""),
      ),
    refetchInterval: ({ state }) => state.data?.stale && STALE_RETRY_MS,
  });
}

/** How long the server may take for what every bill rests on, before the counter's own copy stands in. */
const PATIENCE_MS = 1_000;
const ONE_MINUTE = 60_000;

interface RuleSource<Data> {
  queryKey: QueryKey;
  db: { readonly supported: boolean };
  online: () => Promise<Data>;
  /** Null where the counter holds none. */
  local: () => Promise<Data | null>;
}

/**
 * A rule that prices and taxes rest on. The counter's copy answers also for a server that refuses, fails or takes long: no
 * bill may be reckoned without it. What the server has said is kept while it is there and says nothing else.
 */
export function ruleQuery<Data>({ queryKey, db, online, local }: RuleSource<Data>) {
  async function readCopy(): Promise<OfflineRead<Data> | null> {
    const data = db.supported ? await local().catch(() => null) : null;
    return data && { data, stale: true };
  }
  async function readEither(client: QueryClient): Promise<OfflineRead<Data>> {
    const known = () => client.getQueryData<OfflineRead<Data>>(queryKey);
    const hasCopy = Boolean(known());
    const copy = isOnline() ? null : await readCopy();
    if (copy) return copy;
    const asked = online().then((data) => ({ data, stale: false }));
    const isLate = new Promise<null>((resolve) => {
      if (!hasCopy) setTimeout(resolve, PATIENCE_MS, null);
    });
    const answer = await Promise.race([asked, isLate]).catch((error) => {
      if (isSignedOutError(error)) throw error;
      return null;
    });
    if (answer) return answer;
    const standIn = await readCopy();
    // What comes late is newer all the same.
    const replace = (late: OfflineRead<Data>) => known()?.stale && client.setQueryData(queryKey, late);
    if (standIn) asked.then(replace, () => {});
    return standIn ?? asked;
  }
  async function readNewer(): Promise<OfflineRead<Data>> {
    try {
      return { data: await online(), stale: false };
    } catch (error) {
      // Read after the failure: the copy alone has the bills that are made in an outage.
      const copy = isApiUnreachable(error) && (await readCopy());
      if (copy) return copy;
      throw error;
    }
  }
  return queryOptions({
    queryKey,
    queryFn: ({ client }): Promise<OfflineRead<Data>> => {
      const known = client.getQueryData<OfflineRead<Data>>(queryKey);
      return known?.stale === false ? readNewer() : readEither(client);
    },
    staleTime: ONE_MINUTE,
    gcTime: Number.POSITIVE_INFINITY,
    refetchInterval: ({ state }) => (state.data?.stale ? STALE_RETRY_MS : ONE_MINUTE),
    select: ({ data }) => data,
  });
}

/** A counter without a single row does not know that there are none: its list then says that it could not be read. */
export const holdsRows =
  (isNarrowed: boolean) =>
  ({ items }: { items: readonly unknown[] }) =>
    isNarrowed || items.length > 0;

interface ListSource<Row> {
  queryKey: QueryKey;
  online: (cursor: string | null) => Promise<Page<Row>>;
  /** `found`: what the counter's tables are asked for. */
  local: (db: Mirror, found: { limit: number; search?: string }) => Promise<Row[]>;
  search?: string | null | undefined;
  /** Also by something else than the search. */
  isNarrowed?: boolean;
  /** It stands open all day: what the office changes comes by itself. */
  isLasting?: boolean;
}

/** A list, page by page; while the server is away, one page of what the counter has. */
export function useOfflinePages<Row>(source: ListSource<Row>) {
  const { queryKey, online, local, search, isNarrowed = Boolean(search), isLasting } = source;
  const { db } = usePlatform();
  const found = { limit: OFFLINE_LIST_LIMIT, ...(search && { search }) };
  return useInfiniteQuery({
    queryKey,
    initialPageParam: null as string | null,
    queryFn: async ({ pageParam: cursor }) => {
      const { data, stale } = await withOfflineFallback<Page<Row>>(
        db,
        () => online(cursor),
        async () => ({ items: cursor ? [] : await local(db, found), nextCursor: null }),
        holdsRows(isNarrowed || cursor !== null),
      );
      return { ...data, stale };
    },
    getNextPageParam: (page) => page.nextCursor,
    select: eachOnce,
    refetchInterval: ({ state }) =>
      state.data?.pages.some(({ stale }) => stale) ? STALE_RETRY_MS : isLasting && ONE_MINUTE,
  });
}

/** True while screens work from the counter's own copy and leave out what needs the server. */
export function useOfflineMode(): boolean {
  const online = useOnline();
  return usePlatform().db.supported && !online;
}

/** How many records there are of a kind, which the server alone can tell; nothing while offline. */
export function useCounts<Counts>(queryKey: QueryKey, queryFn: () => Promise<Counts>) {
  const offline = useOfflineMode();
  const { data } = useQuery({ queryKey, enabled: !offline, staleTime: 30_000, queryFn });
  return { data: offline ? undefined : data };
}
