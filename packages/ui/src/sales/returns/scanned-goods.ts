import type { ReturnableLine } from "#shared/commerce/sales-returns.ts";
import type { FoundByCode } from "#ui/goods/find-by-code.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ReturningQuantities, returnableOf, withQuantity } from "./figures.ts";

const ONE_UNIT = 1000n;

/**
 * One more of the scanned unit comes back, of a line of the invoice that has some left; a box is no piece of it. Of half a
 * kilogram that was sold all of it does.
 */
export function withScanned(
  lines: readonly ReturnableLine[],
  quantities: ReturningQuantities,
  { item, packId }: FoundByCode,
): ReturningQuantities | string {
  const unit = item.itemUnits.find(({ id }) => id === packId)?.code ?? item.uom;
  const sold = lines.filter(({ itemId, uom }) => itemId === item.id && uom === unit);
  // Boxes of 12 and of 24 are both boxes: the invoice tells no more of them than their prices.
  const hasSizes = item.itemUnits.filter(({ code }) => code === unit).length > 1;
  if (hasSizes && sold.some(({ unitPrice }) => Number(unitPrice) !== Number(sold[0]?.unitPrice)))
    return translate("returns.compose.whichPack");
  const wanted = (line: ReturnableLine) => (quantities[line.billItemId] ?? 0n) + ONE_UNIT;
  const left = (line: ReturnableLine) => returnableOf(line) - (quantities[line.billItemId] ?? 0n);
  const open = sold.find((line) => left(line) >= ONE_UNIT) ?? sold.find((line) => left(line) > 0n);
  if (open) return withQuantity(quantities, open, wanted(open));
  return translate(sold.length > 0 ? "returns.compose.noneLeft" : "returns.compose.notOnInvoice");
}
