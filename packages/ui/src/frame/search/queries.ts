import { useQuery } from "@tanstack/react-query";
import { SEARCH_MIN_QUERY_LENGTH, type SearchScope } from "#shared/commerce/search.ts";
import { api } from "#ui/api/endpoints.ts";
import { useAnswer } from "#ui/data/answer.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { useOpenPath } from "#ui/session/places.ts";
import { searchResultPaths } from "./result.ts";

export const searchQueryKeys = {
  all: ["search"],
  query: (scope: SearchScope, q: string) => ["search", "query", scope, q],
} as const;

export const isSearchable = (text: string) => text.trim().length >= SEARCH_MIN_QUERY_LENGTH;

/** Asks the server for every kind of record at once; the last answer stays while the next one comes. */
export function useGlobalSearch(text: string, scope: SearchScope) {
  const q = soughtText(text);
  const openPath = useOpenPath();
  const read = useQuery({
    queryKey: searchQueryKeys.query(scope, q),
    queryFn: () => api.search.query({ q, scope }),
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
