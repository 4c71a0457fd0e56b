import { lineGrossPaise, type MilliUnits, toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ReturnLineTable } from "#ui/kit/record/return-line-table.tsx";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { everythingBack, isEveryLineChosen, leftFor, returnableOf, withQuantity } from "./quantities.ts";
import type { PurchaseReturnForm } from "./use-return-form.ts";

const onHandText = (left: MilliUnits, unit = "") =>
  translate("transfers.form.qtyOver", { qty: `${quantityText(left)} ${unit}` });

/** The lines of the delivery: what is ticked goes back. */
export function PurchaseReturnLines({ form }: { form: PurchaseReturnForm }) {
  const { receipt, onHand, setQuantities } = form;
  const { quantities } = form.values;
  const lines = receipt.lines.map((line) => {
    const returning = quantities[line.purchaseReceiptLineId] ?? 0n;
    const value = () => formatRupees(toRupees(lineGrossPaise(quantityText(returning), line.unitCost)));
    const returnable = returnableOf(line);
    const left = leftFor(line, receipt.lines, quantities, onHand);
    const isShort = left !== null && left < returnable;
    return {
      id: line.purchaseReceiptLineId,
      name: form.nameOf(line),
      price: formatRupees(line.unitCost),
      ...(line.unit && { unit: unitShortLabel(line.unit) }),
      quantity: line.quantityReceived,
      returnedBefore: line.quantityReturned,
      returnable,
      ...(isShort && { usual: left, note: onHandText(left, onHand.get(line.itemId)?.unit) }),
      returning,
      value: returning > 0n ? value() : null,
    };
  });
  return (
    <ReturnLineTable
      lines={lines}
      words="purchaseReturns"
      itemLabel={translate("purchases.detail.colItem")}
      priceLabel={translate("purchases.detail.colRate")}
      guide="purchase-returns.composer"
      isAll={isEveryLineChosen(receipt.lines, quantities, onHand)}
      onAll={(isAll) => setQuantities(isAll ? everythingBack(receipt.lines, onHand) : {})}
      onChange={(id, wanted) => {
        const line = receipt.lines.find((other) => other.purchaseReceiptLineId === id);
        if (line) setQuantities(withQuantity(quantities, line, wanted));
      }}
    />
  );
}
