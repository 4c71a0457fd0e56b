import {
  infiniteQueryOptions,
  type QueryKey,
  queryOptions,
  type UseQueryResult,
  useInfiniteQuery,
  useQuery,
} from "@tanstack/react-query";
import { nameOf } from "#ui/api/endpoints.ts";
import { eachOnce } from "./each-once.ts";

export type MaybeId = string | null | undefined;

type Endpoint<Asked extends unknown[], Answer> = (...asked: Asked) => Promise<Answer>;

/** What a screen asks for may still have to be chosen. */
type Perhaps<Asked extends unknown[]> = { [Part in keyof Asked]: Asked[Part] | null | undefined };

const isKnown = (asked: readonly unknown[]) => asked.length === 0 || (asked[0] ?? "") !== "";

/**
 * What an endpoint is asked, as a query: its answer is kept under the endpoint's name and what was asked. Without an id
 * nothing is asked.
 */
export const readOf = <Asked extends unknown[], Answer>(
  endpoint: Endpoint<Asked, Answer>,
  ...asked: Perhaps<Asked>
) =>
  queryOptions({
    queryKey: [...nameOf(endpoint), ...asked] as QueryKey,
    queryFn: () => endpoint(...(asked as Asked)),
    enabled: isKnown(asked),
  });

export const useRead = <Asked extends unknown[], Answer>(
  endpoint: Endpoint<Asked, Answer>,
  ...asked: Perhaps<Asked>
) => useQuery(readOf(endpoint, ...asked));

/** Asked anew whenever it is shown: money is paid by it, or it says what may be changed by now. */
export const useReadNow = <Asked extends unknown[], Answer>(
  endpoint: Endpoint<Asked, Answer>,
  ...asked: Perhaps<Asked>
) => useQuery({ ...readOf(endpoint, ...asked), staleTime: 0 });

/** A list, page by page; the last that is asked tells which rows are wanted. */
export const pagesOf = <Asked extends unknown[], Page extends { nextCursor: string | null }>(
  endpoint: Endpoint<Asked, Page>,
  ...asked: Perhaps<Asked>
) =>
  infiniteQueryOptions({
    queryKey: [...nameOf(endpoint), "pages", ...asked] as QueryKey,
    enabled: isKnown(asked),
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) =>
      endpoint(...([...asked.slice(0, -1), { ...(asked.at(-1) as object), cursor }] as Asked)),
    getNextPageParam: (page) => page.nextCursor,
    select: eachOnce<Page, string | null>,
  });

export const usePages = <Asked extends unknown[], Page extends { nextCursor: string | null }>(
  endpoint: Endpoint<Asked, Page>,
  ...asked: Perhaps<Asked>
) => useInfiniteQuery(pagesOf(endpoint, ...asked));

/** How many records a list holds of each kind, which may be the tabs above it. */
export async function countEach<Filter, Kind extends string>(
  list: (filter?: Filter) => Promise<{ total?: number }>,
  kinds: readonly { key: Kind; asks: NoInfer<Filter> }[],
): Promise<Record<Kind, number>> {
  const counted = kinds.map(async ({ key, asks }) => {
    const { total = 0 } = await list({ ...asks, limit: 1, withTotal: true });
    return [key, total];
  });
  return Object.fromEntries(await Promise.all(counted));
}

export const useCountEach = <Filter, Kind extends string>(
  ...asked: Parameters<typeof countEach<Filter, Kind>>
) => useQuery({ queryKey: [...nameOf(asked[0]), "counts", asked[1]], queryFn: () => countEach(...asked) });

/** A whole list, of which no more is read than is asked for. */
export async function* everyPage<Page extends { nextCursor: string | null }>(
  read: (cursor: string | null) => Promise<Page>,
): AsyncGenerator<Page> {
  let cursor: string | null = null;
  do {
    const page: Page = await read(cursor);
    yield page;
    cursor = page.nextCursor;
  } while (cursor);
}

interface BookPage {
  rows: readonly unknown[];
  nextCursor: string | null;
}

/** A whole book in one answer, for exports and paper. It grows at its end, so only the last page's sums fit all rows. */
export async function readWhole<Page extends BookPage>(
  read: (cursor: string | null) => Promise<Page>,
  from: string | null = null,
): Promise<Page> {
  const rows: unknown[] = [];
  let cursor = from;
  for (;;) {
    const page: Page = await read(cursor);
    rows.push(...page.rows);
    cursor = page.nextCursor;
    if (cursor === null) return { ...page, rows };
  }
}

export type Read = Pick<UseQueryResult, "data" | "error" | "refetch">;

/** What is still missing of several readings that are shown together; null once all are there. */
export function missingOf(reads: readonly Read[]) {
  const missing = reads.filter(({ data }) => !data);
  if (missing.length === 0) return null;
  return {
    error: missing.find(({ error }) => error)?.error,
    refetch: () => Promise.all(missing.map((read) => read.refetch())),
  };
}
