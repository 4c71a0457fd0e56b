import { isNotFound } from "#ui/api/errors.ts";
import { useCustomerView } from "#ui/data/customers.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { tierInForce } from "../lines/prices.ts";
import { usePriceTierOf } from "../sale/use-price-tier.ts";

interface Document {
  customerId: string | null;
  /** Estimates do not tell theirs. */
  priceTierId?: string | null;
  items: readonly { itemId: string | null }[];
}

const NO_ITEMS = new Map<string, never>();

/**
 * Reads what a saved document does not say itself: its customer, who may be gone, whose prices he usually has, and its
 * items as they are sold now.
 */
export function useKnownOf(document: Document | undefined) {
  // Without the server too: by his record he has his own prices, and pays on account.
  const { data: read, isSuccess, isError, error } = useCustomerView(document?.customerId);
  const customer = read?.data ?? null;
  const ids = new Set(document?.items.flatMap(({ itemId }) => itemId ?? []));
  const items = useItemLookup([...ids], { toSell: true });
  const isCustomerSettled = !document?.customerId || isSuccess || isError;
  const areTiersSettled = !usePriceTiers().isPending;
  const tierOf = usePriceTierOf();
  const usualTierId = tierInForce(tierOf({ priceTierId: "", customer }));
  const ownTierId = document?.priceTierId === usualTierId ? "" : document?.priceTierId;
  const tier = tierOf({ priceTierId: ownTierId ?? "", customer });
  const catalogue = ids.size === 0 ? NO_ITEMS : items.data;
  const isSettled = document && isCustomerSettled && areTiersSettled;
  return {
    error: items.error,
    known:
      isSettled && catalogue
        ? { customer, isCustomerGone: isNotFound(error), catalogue, usualTierId, tier }
        : null,
  };
}
