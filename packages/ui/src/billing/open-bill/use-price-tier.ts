/*
 * Gives a function that settles a bill's price tier from the tiers on file and the billing rules.
 * It stays the same until one of these changes, so hooks may depend on it.
 */
import { useCallback } from "react";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import type { PriceTier } from "../cart/prices.ts";

/**
 * One shared array: a new one at each render would change the callback while no tiers are there.
 */
const NO_TIERS: readonly PriceTierResponse[] = [];

export type TierOf = (bill: {
  priceTierId: string;
  customer: Pick<CustomerResponse, "defaultPriceTierId"> | null;
  shopTierId?: string | null | undefined;
}) => PriceTier;

/** Whose prices hold for a bill: those of its own tier, the customer's, the shop's for billing, else of the default one. */
export function usePriceTierOf(): TierOf {
  const { defaultPriceTierId, minSellingPrice } = useBillingPolicy();
  const tiers = usePriceTiers().data ?? NO_TIERS;
  return useCallback(
    ({ priceTierId, customer, shopTierId }) => {
      const wanted = [priceTierId, customer?.defaultPriceTierId, shopTierId, defaultPriceTierId];
      // An id that is "", null or no longer on file matches nothing, and the next is tried.
      const known = wanted.find((id) => tiers.some((tier) => tier.id === id));
      const id = known ?? tiers.find(({ isDefault }) => isDefault)?.id ?? null;
      return { id, keepsFloor: minSellingPrice === "block" };
    },
    [defaultPriceTierId, minSellingPrice, tiers],
  );
}
