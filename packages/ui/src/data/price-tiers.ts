/*
 * Reads price tiers through one query that pairs a server call with the counter's own database,
 * and creates or changes them on the server. Rows from the database are first brought into the
 * server's shape, so that screens and the search for the usual tier handle one type. Both writes
 * are declared as moving "settings".
 */
import { useQuery } from "@tanstack/react-query";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import type { SyncPriceTier } from "#shared/sync/tables.ts";
import { api } from "#ui/api/endpoints.ts";
import { isOnline } from "#ui/lib/online.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { lookFirst } from "./look-first.ts";
import { ruleQuery } from "./offline-read.ts";
import { useSettings } from "./settings.ts";
import { useSaveOnce, useUpdate } from "./writes.ts";

/**
 * Each `list` key begins with `all`, so a refresh by that prefix reaches the active list and the
 * full one.
 */
export const PRICE_TIER_QUERY_KEYS = {
  all: ["price-tiers"],
  list: (activeOnly: boolean) => ["price-tiers", { activeOnly }],
} as const;

export const priceTiersQuery = ({ db }: Pick<Platform, "db">, activeOnly = true) =>
  ruleQuery({
    queryKey: PRICE_TIER_QUERY_KEYS.list(activeOnly),
    db,
    online: () => api.priceTiers.list(activeOnly),
    // It does not say which of them are switched off.
    local: async () => (activeOnly || !isOnline() ? (await db.priceTiers()).map(localTierToApiTier) : null),
  });

/** That of whoever has none of his own. */
export function useUsualTier(): PriceTierResponse | undefined {
  // The tier chosen in the settings wins. If its id isn't among the active tiers, the one marked
  // as default stands in; while the tiers are still loading the list is empty and the answer is
  // undefined.
  const { defaultPriceTierId } = useSettings().billing;
  const { data: tiers = [] } = usePriceTiers();
  return tiers.find(({ id }) => id === defaultPriceTierId) ?? tiers.find(({ isDefault }) => isDefault);
}

/** The shop's price tiers; offline every tier that the counter knows. */
export const usePriceTiers = (activeOnly = true) => useQuery(priceTiersQuery(usePlatform(), activeOnly));

export function localTierToApiTier({ id, name, isDefault }: SyncPriceTier): PriceTierResponse {
  // The counter's row supplies three fields and the rest are fixed fillers: an `itemPriceCount` of
  // 0 here doesn't mean that no item has a price in this tier.
  return { id, name, isDefault, isActive: true, isBuiltin: false, sortOrder: 0, itemPriceCount: 0 };
}

/**
 * Asks with `false`, so that a tier of this name is also found among those switched off. Names
 * have to match exactly, capitals included.
 */
const newTier = lookFirst(api.priceTiers.create, async ({ name }) =>
  (await api.priceTiers.list(false)).filter((tier) => tier.name === name),
);
export const useCreatePriceTier = () =>
  useSaveOnce(
    { ...newTier, about: ({ name }) => `price tier ${name}`, nameOf: ({ name }) => name },
    "settings",
  );
export const useUpdatePriceTier = () => useUpdate(api.priceTiers.update, "settings");
