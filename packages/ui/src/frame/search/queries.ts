import { useQuery } from "@tanstack/react-query";
import {
  SEARCH_MIN_QUERY_LENGTH,
  SEARCH_SCOPE_TYPES,
  type SearchResponse,
  type SearchScope,
} from "#shared/commerce/search.ts";
import { businessDateOfTimestamp } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useAnswer } from "#ui/data/last-answer.ts";
import { withOfflineFallback } from "#ui/data/offline-read.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { useOpenPath } from "#ui/session/places.ts";
import { searchResultPaths } from "./result.ts";

export const searchQueryKeys = {
  all: ["search"],
  query: (scope: SearchScope, q: string) => ["search", "query", scope, q],
} as const;

export const isSearchable = (text: string) => text.trim().length >= SEARCH_MIN_QUERY_LENGTH;

const OFFLINE_BILL_LIMIT = 20;

/** Of the counter's own copy: also a bill that was just made here, and whose receipt did not come out. */
async function findBillsHere(db: Platform["db"], q: string, scope: SearchScope): Promise<SearchResponse> {
  const bills = SEARCH_SCOPE_TYPES[scope].includes("invoice")
    ? await db.bills({ search: q, limit: OFFLINE_BILL_LIMIT })
    : [];
  const results = bills.map((bill) => ({
    ...({ type: "invoice", code: null, stock: null } as const),
    id: bill.id,
    title: bill.number ?? "",
    subtitle: bill.customerName,
    amount: bill.total,
    date: bill.invoiceDate ?? businessDateOfTimestamp(bill.createdAt),
    status: bill.status,
  }));
  const groups = results.length > 0 ? [{ type: "invoice" as const, results }] : [];
  return { query: q, scope, groups, count: results.length, truncated: false };
}

/**
 * Asks the server for every kind of record at once; the last answer stays while the next one comes. Without it only bills are
 * found, and that there is no other record is not known.
 */
export function useGlobalSearch(text: string, scope: SearchScope) {
  const q = soughtText(text);
  const openPath = useOpenPath();
  const { db } = usePlatform();
  const read = useQuery({
    queryKey: searchQueryKeys.query(scope, q),
    queryFn: async () => {
      const online = () => api.search.query({ q, scope });
      const hasFound = ({ count }: SearchResponse) => count > 0;
      const { data, stale } = await withOfflineFallback(
        db,
        online,
        () => findBillsHere(db, q, scope),
        hasFound,
      );
      return { ...data, isOffline: stale };
    },
    enabled: isSearchable(q),
    staleTime: 0,
    retry: false,
    // What the person could not open is not found.
    select: ({ groups, ...answer }) => ({
      ...answer,
      groups: groups
        .map((group) => ({
          ...group,
          results: group.results.filter((result) => openPath(searchResultPaths(result))),
        }))
        .filter(({ results }) => results.length > 0),
    }),
  });
  return { ...useAnswer(null, read), isFetching: read.isFetching };
}
