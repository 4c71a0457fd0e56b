import { type QueryClient, useQuery } from "@tanstack/react-query";
import type {
  BillDetailResponse,
  BillListSummaryQuery,
  BillResponse,
  ListBillsQuery,
} from "#shared/commerce/bills.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { isApiUnreachable } from "#ui/api/errors.ts";
import { useMe } from "#ui/session/me.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { movedOn } from "./moved-money.ts";
import {
  heldHere,
  type OfflineRead,
  STALE_RETRY_MS,
  useOfflineMode,
  useOfflinePages,
  useRecordView,
} from "./offline-read.ts";
import { type MaybeId, readOf, useReadNow } from "./reads.ts";
import { BILL_QUERY_KEYS } from "./sales-keys.ts";

/** Wanted only while the server is away. */
const readMirrored = async () => (await import("./bills-from-mirror.ts")).billFromMirror;

type BillFilters = Filters<Omit<ListBillsQuery, "cursor">>;

/** A bill that the counter alone has is pending. */
interface SyncMark {
  pendingSync?: boolean;
}
export type ListedBill = BillResponse & SyncMark;
export type ViewedBill = BillDetailResponse & SyncMark;

/** Bills page by page; offline one page of the newest, narrowed by the search alone. */
export const useBillList = (query: BillFilters = {}) =>
  useOfflinePages<ListedBill>({
    queryKey: BILL_QUERY_KEYS.list(query),
    online: (cursor) => api.bills.list({ ...query, cursor }),
    local: async (db, found) => (await db.bills(found)).map(await readMirrored()),
    search: query.search,
  });

/** Count and sums of a list; nothing while offline. */
export function useBillSummary(query: Filters<BillListSummaryQuery> = {}, { enabled = true } = {}) {
  const offline = useOfflineMode();
  const { data, isLoadingError } = useQuery({
    ...readOf(api.bills.summary, query),
    enabled: enabled && !offline,
    refetchInterval: ({ state: { error } }) => error !== null && isApiUnreachable(error) && STALE_RETRY_MS,
  });
  return { data: offline ? undefined : data, isLoadingError };
}

/**
 * One bill to work on: always as the server has it now. Another counter may have changed it since it was last read
 * here, and saving the older copy would undo that.
 */
export function useBill(id: MaybeId) {
  const { data, isSuccess, isError, error, isFetchedAfterMount } = useReadNow(api.bills.get, id);
  return { data: isSuccess && isFetchedAfterMount ? data : undefined, isError, error };
}

/** One bill to look at, also while the server is away. */
export const useBillView = (id: MaybeId) =>
  useRecordView<ViewedBill>(BILL_QUERY_KEYS.view(id), id, api.bills.get, async (db, billId) =>
    (await readMirrored())(heldHere(await db.bill({ id: billId }))),
  );

/**
 * Whether somebody without the right may only look at a draft: his own and those of others are two rights. A draft doesn't say
 * who made it, but the list can be asked. Undefined while it is.
 */
export function useIsLockedDraft(draft: BillDetailResponse | undefined): boolean | undefined {
  const userId = useMe().data?.user.id;
  const mayChange = {
    own: usePermission("billing.invoice.edit_own"),
    others: usePermission("billing.invoice.edit_others"),
  };
  const search = draft?.draftNumber;
  const isAsked = Boolean(search) && mayChange.own !== mayChange.others;
  const { data: isOwn, isError } = useQuery({
    queryKey: BILL_QUERY_KEYS.maker(draft?.id),
    enabled: isAsked && userId !== undefined,
    retry: false,
    queryFn: async () => {
      const query = { search, status: "draft" } as const;
      const lists = [query, { ...query, createdByIds: [userId ?? ""] }].map(api.bills.list);
      const [isListed, isMine] = (await Promise.all(lists)).map(({ items }) =>
        items.some(({ id }) => id === draft?.id),
      );
      // What another branch has is in neither list.
      return isListed ? isMine : null;
    },
  });
  if (!isAsked) return Boolean(search) && !mayChange.own;
  if (isError || isOwn === null) return false;
  return isOwn === undefined ? undefined : !mayChange[isOwn ? "own" : "others"];
}

/** The answer is the bill as it stands now: an open detail shows it at once. */
export function showBill(cache: QueryClient, bill: BillDetailResponse) {
  const view: OfflineRead<ViewedBill> = { data: bill, stale: false };
  cache.setQueryData(readOf(api.bills.get, bill.id).queryKey, bill);
  cache.setQueryData(BILL_QUERY_KEYS.view(bill.id), view);
}

/**
 * A write for a bill that somebody is asked about now; it answers with the money that it moved, too. What was paid before is
 * read meanwhile; who says yes at once waits for it, or would not hear what to give back.
 */
export function movingWrite<Input>(
  cache: QueryClient,
  id: string,
  write: (input: Input) => Promise<BillDetailResponse>,
) {
  const read = api.bills.get(id).catch(() => null);
  return async (input: Input) => {
    const before = (await read) ?? (await api.bills.get(id).catch(() => null));
    const bill = await write(input);
    showBill(cache, bill);
    return { bill, moved: movedOn(before, bill) };
  };
}
