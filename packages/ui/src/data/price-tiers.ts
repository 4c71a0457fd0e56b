import { useQuery } from "@tanstack/react-query";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import type { SyncPriceTier } from "#shared/sync/tables.ts";
import { api } from "#ui/api/endpoints.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { lookFirst } from "./look-first.ts";
import { withOfflineFallback } from "./offline-read.ts";
import { type Change, useSaveOnce, useWrite } from "./writes.ts";

export const PRICE_TIER_QUERY_KEYS = {
  all: ["price-tiers"],
  list: (activeOnly: boolean) => ["price-tiers", { activeOnly }],
} as const;

/** The shop's price tiers; offline every tier that the counter knows. */
export function usePriceTiers(activeOnly = true) {
  const { db } = usePlatform();
  return useQuery({
    queryKey: PRICE_TIER_QUERY_KEYS.list(activeOnly),
    staleTime: 5 * 60_000,
    queryFn: async () => {
      const read = await withOfflineFallback(
        db,
        () => api.priceTiers.list(activeOnly),
        async () => (await db.priceTiers()).map(localTierToApiTier),
      );
      return read.data;
    },
  });
}

export function localTierToApiTier({ id, name, isDefault }: SyncPriceTier): PriceTierResponse {
  return { id, name, isDefault, isActive: true, isBuiltin: false, sortOrder: 0, itemPriceCount: 0 };
}

const newTier = lookFirst(api.priceTiers.create, async ({ name }) =>
  (await api.priceTiers.list(false)).filter((tier) => tier.name === name),
);
export const useCreatePriceTier = () =>
  useSaveOnce(
    { ...newTier, about: ({ name }) => `price tier ${name}`, nameOf: ({ name }) => name },
    "settings",
  );
export const useUpdatePriceTier = () =>
  useWrite(
    ({ id, input }: Change<typeof api.priceTiers.update>) => api.priceTiers.update(id, input),
    "settings",
  );
export const useDeletePriceTier = () => useWrite(api.priceTiers.delete, "settings");
