import type { ReturnableLine } from "#shared/commerce/sales-returns.ts";
import type { FoundByCode } from "#ui/goods/find-by-code.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ReturningQuantities, returnableOf, withQuantity } from "./figures.ts";

const ONE_UNIT = 1000n;

/** One more of the scanned unit comes back, of a line of the invoice that has some left; a box is no piece of it. */
export function withScanned(
  lines: readonly ReturnableLine[],
  quantities: ReturningQuantities,
  { item, packId }: FoundByCode,
): ReturningQuantities | string {
  const unit = item.itemUnits.find(({ id }) => id === packId)?.code ?? item.uom;
  const sold = lines.filter(({ itemId, uom }) => itemId === item.id && uom === unit);
  const wanted = (line: ReturnableLine) => (quantities[line.billItemId] ?? 0n) + ONE_UNIT;
  const open = sold.find((line) => wanted(line) <= returnableOf(line));
  if (open) return withQuantity(quantities, open, wanted(open));
  return translate(sold.length > 0 ? "returns.compose.noneLeft" : "returns.compose.notOnInvoice");
}
