import { useQuery } from "@tanstack/react-query";
import type { ListPurchaseReturnsQuery, PurchaseReturnListItem } from "#shared/commerce/purchase-returns.ts";
import type { Filters, Page } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { purchaseReturnQueryKeys } from "./purchasing-keys.ts";
import { type Change, useWrite } from "./writes.ts";

type MaybeId = string | null | undefined;

export const usePurchaseReturns = (filter: Filters<ListPurchaseReturnsQuery>, enabled = true) =>
  useQuery({
    queryKey: purchaseReturnQueryKeys.list(filter),
    enabled,
    queryFn: async () => rowsOf(await api.purchaseReturns.list(filter)),
  });

/** Servers answer with the rows alone, or with a page of them. */
const rowsOf = (answer: Page<PurchaseReturnListItem> | PurchaseReturnListItem[]) =>
  "items" in answer ? answer.items : answer;

export const usePurchaseReturn = (id: MaybeId) =>
  useQuery({
    queryKey: purchaseReturnQueryKeys.detail(id),
    enabled: Boolean(id),
    queryFn: () => api.purchaseReturns.get(id ?? ""),
  });

/** What can still go back of a delivery. While a return is edited, its own goods count as not returned yet. */
export const useReturnableReceipt = (receiptId: MaybeId, returnId?: MaybeId) =>
  useQuery({
    queryKey: purchaseReturnQueryKeys.returnable(receiptId, returnId),
    enabled: Boolean(receiptId),
    queryFn: () => api.purchaseReturns.returnable(receiptId ?? "", returnId),
  });

/** Asked anew whenever a screen opens: the edit window closes by itself. */
export const usePurchaseReturnEditability = (id: MaybeId) =>
  useQuery({
    queryKey: purchaseReturnQueryKeys.editability(id),
    enabled: Boolean(id),
    staleTime: 0,
    queryFn: () => api.purchaseReturns.editability(id ?? ""),
  });

export const useCreatePurchaseReturn = () => useWrite(api.purchaseReturns.create);
export const useEditPurchaseReturn = () =>
  useWrite(({ id, input }: Change<typeof api.purchaseReturns.edit>) => api.purchaseReturns.edit(id, input));
export const useVoidPurchaseReturn = () =>
  useWrite(({ id, reason }: { id: string; reason: string }) => api.purchaseReturns.void(id, reason));
export const useDeletePurchaseReturn = () =>
  useWrite(({ id, input }: Change<typeof api.purchaseReturns.remove>) =>
    api.purchaseReturns.remove(id, input),
  );
