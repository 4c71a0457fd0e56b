import { chargedPrice, type ItemPrices, priceInForce } from "#shared/commerce/listed-price.ts";
import type { PriceTierResponse } from "#shared/commerce/price-tiers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

type Tier = Pick<PriceTierResponse, "id" | "name">;

/**
 * Which price the till charges in place of the item's own: that of the shop's usual tier, or of this branch. A new selling
 * price reaches no bill then.
 */
export function tillChargesNote(
  { sellingPrice, branchSellingPrice }: Pick<ItemPrices, "sellingPrice" | "branchSellingPrice">,
  usualTier: Tier | undefined,
  priceInTier: (id: string) => string | null | undefined,
): string | undefined {
  const usualTierPrice = usualTier && priceInTier(usualTier.id);
  const prices = { usualTierPrice, branchSellingPrice, sellingPrice };
  const charged = chargedPrice(prices);
  if (Number(charged) === Number(sellingPrice)) return undefined;
  const price = formatRupees(charged);
  return priceInForce(prices) === "usualTierPrice"
    ? translate("inventory.form.tillCharges", { tier: usualTier?.name ?? "", price })
    : translate("purchasing.receive.branchPriceStays", { price });
}
