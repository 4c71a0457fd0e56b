import { useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { api } from "#ui/api/endpoints.ts";
import { ACCOUNTING_STALE_MS, useAccountingWrite } from "#ui/data/accounting.ts";
import type { Change } from "#ui/data/writes.ts";

export const gstSettlementQueryKeys = {
  position: (registrationId: string | null, period: string | null) => [
    "accounting",
    "gst-settlement",
    "position",
    registrationId ?? "",
    period ?? "",
  ],
  list: (registrationId: string | null) => ["accounting", "gst-settlement", "list", registrationId ?? ""],
} as const;

/** Without a registration or a month, the server answers for those that are next to settle. */
export const useGstSettlementPosition = (registrationId: string | null, period: string | null) =>
  useQuery({
    queryKey: gstSettlementQueryKeys.position(registrationId, period),
    staleTime: ACCOUNTING_STALE_MS,
    queryFn: () => api.accounting.gstSettlementPosition({ registrationId, period }),
  });

export const useGstSettlements = (registrationId: string | null) =>
  useInfiniteQuery({
    queryKey: gstSettlementQueryKeys.list(registrationId),
    enabled: Boolean(registrationId),
    staleTime: ACCOUNTING_STALE_MS,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: cursor }) => api.accounting.gstSettlements({ registrationId, cursor }),
    getNextPageParam: (page) => page.nextCursor,
  });

export const useCreateGstSettlement = () => useAccountingWrite(api.accounting.createGstSettlement);
export const useVoidGstSettlement = () =>
  useAccountingWrite(({ id, input }: Change<typeof api.accounting.voidGstSettlement>) =>
    api.accounting.voidGstSettlement(id, input),
  );
