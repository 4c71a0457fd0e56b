import { agreesToOddPrices, givenAwayTexts, isNothing } from "#ui/goods/odd-prices.ts";
import type { BulkGridRow } from "../rows.ts";

/** One price fills a whole column: a 0 in it would give all of them away. */
export function mayCostThat(rows: readonly BulkGridRow[]): Promise<boolean> {
  const free = rows.filter(({ values }) => isNothing(values.sellingPrice));
  return agreesToOddPrices(givenAwayTexts(free.map(({ values }) => values.name ?? "")));
}
