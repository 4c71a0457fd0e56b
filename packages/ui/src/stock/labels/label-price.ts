import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { chargedPrice, pricesAtTiers } from "#shared/commerce/listed-price.ts";
import type { StockBatchOption } from "#shared/commerce/stock.ts";

export type Lot = Pick<
  StockBatchOption,
  "id" | "batchSeq" | "effectiveSellingPrice" | "isPriced" | "mrp" | "qtyRemaining"
>;

export interface LabelPrice {
  /** Per price unit. */
  amount: string;
  isMrp: boolean;
  /** Of which goods in stock; null where all of them cost the same. */
  lot: Lot | null;
}

interface PriceList {
  /** The tier at which the shop sells to everybody. */
  usualTierId: string | null;
  /** No bill goes below an item's lowest price. */
  keepsFloor: boolean;
}

type PricedItem = Pick<
  ItemWithCostResponse,
  "mrp" | "minSellingPrice" | "sellingPrice" | "branchSellingPrice" | "tierPrices"
>;

function priceOf(item: PricedItem, { usualTierId, keepsFloor }: PriceList, lot: Lot | null): LabelPrice {
  const mrp = lot?.mrp ?? item.mrp;
  if (mrp) return { amount: mrp, isMrp: true, lot };
  const { usualTierPrice } = pricesAtTiers(item, { usualTierId });
  const floor = keepsFloor ? Number(item.minSellingPrice ?? 0) : 0;
  const amount = chargedPrice({
    ...item,
    batchPrice: lot?.isPriced ? lot.effectiveSellingPrice : null,
    usualTierPrice: usualTierPrice && Number(usualTierPrice) < floor ? item.minSellingPrice : usualTierPrice,
  });
  return { amount, isMrp: false, lot };
}

/**
 * What a label may say: the MRP, else what a customer without a price list of his own pays. Several where the goods in stock
 * have different ones, those first that are sold next.
 */
export function labelPrices(
  item: PricedItem,
  list: PriceList,
  lots: readonly Lot[] = [],
): [LabelPrice, ...LabelPrice[]] {
  const prices: LabelPrice[] = [];
  for (const lot of lots.filter(({ qtyRemaining }) => Number(qtyRemaining) > 0)) {
    const price = priceOf(item, list, lot);
    if (!prices.some(({ amount }) => Number(amount) === Number(price.amount))) prices.push(price);
  }
  const [next, ...others] = prices;
  if (!next) return [priceOf(item, list, null)];
  return others.length > 0 ? [next, ...others] : [{ ...next, lot: null }];
}
