import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { chargedPrice, pricesAtTiers } from "#shared/commerce/listed-price.ts";
import { isAboveMrp } from "#shared/money/paise.ts";
import { fullName } from "#ui/goods/names-of.ts";
import { givenAwayText, isNothing } from "#ui/goods/odd-prices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { isAboveZero } from "#ui/purchasing/lines.ts";
import type { ReceiptLineDraft } from "./lines.ts";

/** What a delivery says of the price that its goods are sold at. */
export const isRepriced = ({ quantity, mrp, sellingPrice }: ReceiptLineDraft) =>
  isAboveZero(quantity) && (mrp.trim() !== "" || isNothing(sellingPrice));

/** What the till makes of the prices that came with a delivery, where somebody may not have meant it. */
export function oddPricesOf(
  lines: readonly ReceiptLineDraft[],
  items: ReadonlyMap<string, ItemWithCostResponse>,
  { usualTierId, batchPricing }: { usualTierId: string | undefined; batchPricing: boolean },
): string[] {
  return lines.filter(isRepriced).flatMap((line) => {
    const item = items.get(line.itemId ?? "");
    const name = fullName({ name: line.name, model: line.model ?? item?.model });
    // Where stock sells by batch, the till goes down to the MRP of each by itself.
    if (isNothing(line.sellingPrice) || (batchPricing && isNothing(line.mrp))) return givenAwayText(name);
    if (!item || batchPricing) return [];
    const { usualTierPrice } = pricesAtTiers(item, { tierId: null, usualTierId });
    const price = chargedPrice({
      branchSellingPrice: item.branchSellingPrice,
      usualTierPrice,
      sellingPrice: line.sellingPrice.trim() || item.sellingPrice,
    });
    if (!isAboveMrp(price, line.mrp, item.gstRate, item.gstType)) return [];
    const words = { name, price: formatRupees(price), mrp: formatRupees(line.mrp) };
    return translate("purchasing.receive.aboveNewMrp", words);
  });
}
