import {
  ReceivedQtyString,
  SentQtyString,
  type StockTransferLine,
} from "#shared/commerce/stock-transfers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatQty } from "#ui/lib/money-format.ts";

/** Why so much cannot be sent; null when it can. */
export function sendProblem(line: { quantity: string; onHand: string | null; unit: string }): string | null {
  const { quantity, onHand, unit } = line;
  if (!SentQtyString.safeParse(quantity).success) return translate("transfers.form.qtyInvalid");
  if (onHand === null || Number(quantity) <= Number(onHand)) return null;
  return translate("transfers.form.qtyOver", { qty: `${formatQty(onHand)} ${unit}` });
}

/** Why so much cannot have arrived; null when it can. */
export function arrivalProblem(arrived: string, { quantitySent }: StockTransferLine): string | null {
  if (!ReceivedQtyString.safeParse(arrived).success) return translate("transfers.form.qtyInvalid");
  return Number(arrived) > Number(quantitySent) ? translate("transfers.view.moreThanSent") : null;
}
