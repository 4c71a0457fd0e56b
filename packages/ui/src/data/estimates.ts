import type {
  EstimateDetailResponse,
  EstimateResponse,
  ListEstimatesQuery,
} from "#shared/commerce/estimates.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import type { Platform } from "#ui/platform/platform.ts";
import { heldHere, useCounts, useOfflinePages, useRecordView, withOfflineFallback } from "./offline-read.ts";
import { countEach, type MaybeId } from "./reads.ts";
import { ESTIMATE_QUERY_KEYS } from "./sales-keys.ts";

/** Wanted only while the server is away. */
const fromMirror = () => import("./estimates-from-mirror.ts");

/** An estimate is billed once; from then on it can neither change nor go. */
export const isBilled = ({ status, convertedBillId }: EstimateResponse) =>
  status === "converted" || Boolean(convertedBillId);

type EstimateFilters = Filters<Omit<ListEstimatesQuery, "limit" | "cursor">>;

export const ESTIMATE_PAGE_SIZE = 50;

/** While the server is away: what was made on this counter. */
export const useEstimateList = (query: EstimateFilters) =>
  useOfflinePages<EstimateResponse>({
    queryKey: ESTIMATE_QUERY_KEYS.list(query),
    online: (cursor) => api.estimates.list({ ...query, limit: ESTIMATE_PAGE_SIZE, cursor }),
    local: async (db, found) => (await db.estimates(found)).map((await fromMirror()).estimateFromCounter),
    search: query.search,
  });

async function readMade(db: Platform["db"], id: string): Promise<EstimateDetailResponse> {
  const { estimateFromCounter, findCounterEstimate } = await fromMirror();
  return estimateFromCounter(heldHere(await findCounterEstimate(db, id)));
}

/** While the server is away: as it was made on this counter. */
export const readEstimate = (db: Platform["db"], id: string) =>
  withOfflineFallback(
    db,
    () => api.estimates.get(id),
    () => readMade(db, id),
  );

export const useEstimate = (id: MaybeId) =>
  useRecordView(ESTIMATE_QUERY_KEYS.detail(id), id, api.estimates.get, readMade);

/** How many estimates there are, and how many of them are open. */
export const useEstimateCounts = () =>
  useCounts(ESTIMATE_QUERY_KEYS.counts, () =>
    countEach(api.estimates.list, [
      { key: "all", asks: {} },
      { key: "open", asks: { status: "open" } },
    ]),
  );
