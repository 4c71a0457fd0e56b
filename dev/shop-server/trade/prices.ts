import { chargedPrice, type ItemPrices, pricesAtTiers } from "#shared/commerce/listed-price.ts";
import { priceAboveMrp, rateToBps, toPaise, toRupees } from "#shared/money/paise.ts";
import { settingsOf } from "../call.ts";
import type { ItemRow, Shop, StockLayer } from "../store.ts";

/** An item's own price at a branch, where it has one. */
export const branchPriceOf = ({ branchPrices }: ItemRow, branchId: string | undefined) =>
  branchPrices.find((own) => own.branchId === branchId)?.sellingPrice;

/** Whose prices hold for whoever has none of his own: those of the tier for billing, else of the one marked as default. */
export function usualTier(shop: Shop) {
  const tiers = shop.priceTiers.all().filter((tier) => tier.isActive);
  const { defaultPriceTierId } = settingsOf(shop).billing;
  return tiers.find(({ id }) => id === defaultPriceTierId) ?? tiers.find(({ isDefault }) => isDefault);
}

/** What an item costs at a branch in the tiers of a bill, per price unit; without a batch. */
export const itemPrices = (
  shop: Shop,
  item: ItemRow,
  at: { branchId: string | undefined; tierId?: string | null },
): ItemPrices => ({
  ...pricesAtTiers(item, { ...at, usualTierId: usualTier(shop)?.id }),
  branchSellingPrice: branchPriceOf(item, at.branchId),
  sellingPrice: item.sellingPrice,
});

/** What everybody pays at a branch who has no price of his own. */
export function usualPriceAt(shop: Shop, item: ItemRow, branchId: string | undefined): string {
  return chargedPrice(itemPrices(shop, item, { branchId }));
}

/** The price that a batch was given, but never more than is printed on it; null where it sells as the others. */
export function batchPriceOf(
  shop: Shop,
  item: ItemRow,
  { sellingPrice, mrp, branchId }: StockLayer,
): string | null {
  const { gstRate, gstType } = item;
  const price = sellingPrice ?? usualPriceAt(shop, item, branchId);
  if (!mrp || !priceAboveMrp({ price, mrp, gstRate, gstType })) return sellingPrice;
  const taxOnTop = gstType === "exclusive" ? rateToBps(gstRate) : 0n;
  return toRupees((toPaise(mrp) * 10_000n) / (10_000n + taxOnTop));
}
