import { type ItemPrices, listedPrice } from "#shared/commerce/listed-price.ts";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

type Tiers = readonly (Pick<PriceTierResponse, "id" | "name"> & { isDefault?: boolean })[];

const ONE = { priceOverride: null, factorToStock: "1", factorToPrimary: "1" };

/**
 * Which price the till charges in place of the item's own: that of the shop's usual tier, or of this branch. A new selling
 * price reaches no bill then.
 */
export function tillChargesNote(
  { sellingPrice, branchSellingPrice }: Pick<ItemPrices, "sellingPrice" | "branchSellingPrice">,
  tiers: Tiers,
  priceInTier: (id: string) => string | null | undefined,
): string | undefined {
  const tier = tiers.find(({ isDefault }) => isDefault);
  const tierPrice = (tier && priceInTier(tier.id)) || null;
  const prices = { tierPrice, branchSellingPrice: branchSellingPrice || null, sellingPrice };
  const charged = Number(listedPrice(prices, ONE, "1"));
  if (charged === Number(sellingPrice)) return undefined;
  if (!tier || charged !== Number(tierPrice)) {
    return translate("purchasing.receive.branchPriceStays", { price: formatRupees(String(charged)) });
  }
  const words = { tier: tier.name, price: formatRupees(tierPrice) };
  return fillPlaceholders(translate("inventory.form.tillCharges"), words);
}
