import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import type { ListPurchaseReceiptsQuery } from "#shared/commerce/goods-receipts.ts";
import type { ListPurchaseOrdersQuery } from "#shared/commerce/purchase-orders.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import {
  NEXT_ORDER_NUMBER_QUERY_KEY,
  purchaseOrderQueryKeys,
  purchaseReceiptQueryKeys,
} from "./purchasing-keys.ts";
import { type Change, useWrite } from "./writes.ts";

type MaybeId = string | null | undefined;
type Paging = "limit" | "cursor" | "withTotal";
export type PurchaseOrderFilters = Filters<Omit<ListPurchaseOrdersQuery, Paging>>;
export type PurchaseReceiptFilters = Filters<Omit<ListPurchaseReceiptsQuery, Paging>>;

const PAGE_SIZE = 50;

export const usePurchaseOrders = (filter: PurchaseOrderFilters, { enabled = true } = {}) =>
  useInfiniteQuery({
    queryKey: purchaseOrderQueryKeys.list(filter),
    enabled,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) =>
      api.purchasing.list({ ...filter, limit: PAGE_SIZE, withTotal: true, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });

export const usePurchaseOrder = (id: MaybeId) =>
  useQuery({
    queryKey: purchaseOrderQueryKeys.detail(id),
    enabled: Boolean(id),
    queryFn: () => api.purchasing.get(id ?? ""),
  });

/** The number that the next order will get; null while nobody knows. */
export function useNextPurchaseOrderNumber(enabled: boolean): string | null {
  const { data } = useQuery({
    queryKey: NEXT_ORDER_NUMBER_QUERY_KEY,
    enabled,
    staleTime: 60_000,
    retry: false,
    queryFn: api.purchasing.nextOrderNumber,
  });
  return data?.number ?? null;
}

/** Every delivery that the shop took in. */
export const usePurchases = (filter: PurchaseReceiptFilters) =>
  useInfiniteQuery({
    // Apart from the deliveries of one order or supplier, which are read in pages of another size.
    queryKey: purchaseReceiptQueryKeys.list({ ...filter, screen: "purchases" }),
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) =>
      api.purchasing.listReceipts({ ...filter, limit: PAGE_SIZE, withTotal: true, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });

/** The deliveries of one order or supplier. */
export const usePurchaseOrderReceipts = (filter: PurchaseReceiptFilters, enabled = true) =>
  useInfiniteQuery({
    queryKey: purchaseReceiptQueryKeys.list(filter),
    enabled: enabled && Boolean(filter.purchaseOrderId || filter.supplierId),
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) => api.purchasing.listReceipts({ ...filter, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });

export const useGoodsReceipt = (id: MaybeId) =>
  useQuery({
    queryKey: purchaseReceiptQueryKeys.detail(id),
    enabled: Boolean(id),
    queryFn: () => api.purchasing.getReceipt(id ?? ""),
  });

/** Asked anew whenever a screen opens: the edit window closes by itself. */
export const useReceiptEditability = (id: MaybeId) =>
  useQuery({
    queryKey: purchaseReceiptQueryKeys.editability(id),
    enabled: Boolean(id),
    staleTime: 0,
    queryFn: () => api.purchasing.receiptEditability(id ?? ""),
  });

export const useCreatePurchaseOrder = () => useWrite(api.purchasing.create);

export const useUpdatePurchaseOrder = () =>
  useWrite(({ id, input }: Change<typeof api.purchasing.update>) => api.purchasing.update(id, input));

export const useSendPurchaseOrder = () => useWrite(api.purchasing.send);

export const useCancelPurchaseOrder = () =>
  useWrite(({ id, input }: Change<typeof api.purchasing.cancel>) => api.purchasing.cancel(id, input));

export const useReceivePurchaseOrder = () =>
  useWrite(({ id, input }: Change<typeof api.purchasing.receive>) => api.purchasing.receive(id, input));

export const useDirectReceive = () => useWrite(api.purchasing.directReceive);

export const useEditPurchaseReceipt = () =>
  useWrite(({ id, input }: Change<typeof api.purchasing.editReceipt>) =>
    api.purchasing.editReceipt(id, input),
  );
