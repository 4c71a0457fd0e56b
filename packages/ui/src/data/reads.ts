import { type QueryKey, type UseQueryResult, useInfiniteQuery, useQuery } from "@tanstack/react-query";

export type MaybeId = string | null | undefined;

interface ReadOptions {
  enabled?: boolean;
  staleTime?: number;
}

/** A record, or what is known of one. Without an id nothing is asked. */
export const useById = <Answer>(
  queryKey: QueryKey,
  id: MaybeId,
  read: (id: string) => Promise<Answer>,
  options?: Pick<ReadOptions, "staleTime">,
) => useQuery({ queryKey, enabled: Boolean(id), queryFn: () => read(id ?? ""), ...options });

/** A list, page by page. */
export const usePages = <Page extends { nextCursor: string | null }>(
  queryKey: QueryKey,
  read: (cursor: string | null) => Promise<Page>,
  options?: ReadOptions,
) =>
  useInfiniteQuery({
    queryKey,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam }) => read(pageParam),
    getNextPageParam: (page) => page.nextCursor,
    ...options,
  });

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
