import { isNothing } from "#ui/goods/odd-prices.ts";
import { labelledFields } from "./field-places.ts";
import type { ItemFormSituation } from "./validate.ts";
import type { ItemFormValues } from "./values.ts";

type Priced = Pick<ItemFormValues, "name" | "sellingPrice" | "tierPrices" | "branchPrices" | "itemUnits">;

const pricesOf = ({ tierPrices, branchPrices, itemUnits }: Priced) => [
  ...Object.entries(tierPrices).map(([id, price]) => [`tierPrices.${id}`, price] as const),
  ...Object.entries(branchPrices).map(([id, price]) => [`branchPrices.${id}`, price] as const),
  ...itemUnits.map(({ priceOverride }, index) => [`itemUnits.${index}`, priceOverride] as const),
];

/**
 * Whether a price of 0 was typed for the item, "Butter 100 g", and for which tiers, branches and packs, "Butter 100 g
 * (Wholesale)". Left empty, they had the item's.
 */
export function givenAway(now: Priced, before: Priced, situation: ItemFormSituation): string[] {
  const known = new Map(pricesOf(before));
  const names = pricesOf(now).flatMap(([name, price]) =>
    isNothing(price) && !isNothing(known.get(name)) ? name : [],
  );
  const own = isNothing(now.sellingPrice) && !isNothing(before.sellingPrice) ? [now.name] : [];
  return [...own, ...labelledFields(names, situation).map(({ label }) => `${now.name} (${label})`)];
}
