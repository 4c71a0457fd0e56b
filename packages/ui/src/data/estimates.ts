import type {
  EstimateDetailResponse,
  EstimateResponse,
  ListEstimatesQuery,
} from "#shared/commerce/estimates.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import {
  heldHere,
  OFFLINE_LIST_LIMIT,
  useCounts,
  useOfflinePages,
  useRecordView,
  withOfflineFallback,
} from "./offline-read.ts";
import type { MaybeId } from "./reads.ts";
import { ESTIMATE_QUERY_KEYS } from "./sales-keys.ts";

/** Wanted only while the server is away. */
const fromMirror = () => import("./estimates-from-mirror.ts");

export type EstimateFilters = Filters<Omit<ListEstimatesQuery, "limit" | "cursor">>;

export const ESTIMATE_PAGE_SIZE = 50;

/** While the server is away: what was made on this counter. */
export function useEstimateList(query: EstimateFilters) {
  const { db } = usePlatform();
  const { search } = query;
  return useOfflinePages<EstimateResponse>({
    queryKey: ESTIMATE_QUERY_KEYS.list(query),
    online: (cursor) => api.estimates.list({ ...query, limit: ESTIMATE_PAGE_SIZE, cursor }),
    local: async () => {
      const made = await db.estimates({ limit: OFFLINE_LIST_LIMIT, ...(search && { search }) });
      return made.map((await fromMirror()).estimateFromCounter);
    },
    isNarrowed: Boolean(search),
  });
}

/** While the server is away: as it was made on this counter. */
export const readEstimate = (db: Platform["db"], id: string) =>
  withOfflineFallback<EstimateDetailResponse>(
    db,
    () => api.estimates.get(id),
    async () => {
      const { estimateFromCounter, findCounterEstimate } = await fromMirror();
      return estimateFromCounter(heldHere(await findCounterEstimate(db, id)));
    },
  );

export function useEstimate(id: MaybeId) {
  const { db } = usePlatform();
  return useRecordView(ESTIMATE_QUERY_KEYS.detail(id), id, (estimateId) => readEstimate(db, estimateId));
}

/** How many estimates there are, and how many of them are open. */
export const useEstimateCounts = () =>
  useCounts(ESTIMATE_QUERY_KEYS.counts, async () => {
    const count = { limit: 1, withTotal: true };
    const [all, open] = await Promise.all([
      api.estimates.list(count),
      api.estimates.list({ ...count, status: "open" }),
    ]);
    return { all: all.total ?? 0, open: open.total ?? 0 };
  });
