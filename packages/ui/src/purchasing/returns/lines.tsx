import { lineGrossPaise, toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ReturnLineTable } from "#ui/kit/record/return-line-table.tsx";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { everythingBack, isEveryLineChosen, returnableOf, withQuantity } from "./quantities.ts";
import type { PurchaseReturnDraft } from "./use-return-draft.ts";

/** The lines of the delivery: what is ticked goes back. */
export function PurchaseReturnLines({ draft }: { draft: PurchaseReturnDraft }) {
  const { receipt, quantities, setQuantities } = draft;
  const lines = receipt.lines.map((line) => {
    const returning = quantities[line.purchaseReceiptLineId] ?? 0n;
    const value = () => formatRupees(toRupees(lineGrossPaise(quantityText(returning), line.unitCost)));
    return {
      id: line.purchaseReceiptLineId,
      name: line.name ?? "-",
      price: formatRupees(line.unitCost),
      quantity: line.quantityReceived,
      returnedBefore: line.quantityReturned,
      returnable: returnableOf(line),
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
      isAll={isEveryLineChosen(receipt.lines, quantities)}
      onAll={(isAll) => setQuantities(isAll ? everythingBack(receipt.lines) : {})}
      onChange={(id, wanted) => {
        const line = receipt.lines.find((other) => other.purchaseReceiptLineId === id);
        if (line) setQuantities(withQuantity(quantities, line, wanted));
      }}
    />
  );
}
