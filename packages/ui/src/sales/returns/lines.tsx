/*
 * Connects the return form to the generic line table. Each invoice line becomes a row with its
 * price, what can still come back and what is coming back now. Ticks and quantities go back into
 * the form as a new quantities map, from which the rows are drawn again.
 */
import { translate } from "#ui/i18n/translate.ts";
import { ReturnLineTable } from "#ui/kit/record/return-line-table.tsx";
import { formatUnitPrice } from "#ui/lib/money-format.ts";
import { everythingBack, isEverythingBack, paiseText, returnableOf, withQuantity } from "./figures.ts";
import type { ReturnForm } from "./use-return-form.ts";

/** The lines of the invoice: what is ticked comes back. */
export function ReturnLines({ form }: { form: ReturnForm }) {
  const { bill, quantities, setQuantities, figures } = form;
  const lines = bill.lines.map((line) => {
    // Figures hold only the lines that come back, each with the very object from bill.lines, so
    // comparing by identity works. A line that stays has no match and gets null, not a zero
    // amount.
    const value = figures.lines.find((other) => other.line === line)?.value;
    return {
      id: line.billItemId,
      name: line.itemName,
      description: line.description,
      price: `₹${formatUnitPrice(line.unitPrice).replace(/\.00$/, "")}`,
      unit: line.uom,
      quantity: line.quantitySold,
      returnedBefore: line.quantityReturned,
      returnable: returnableOf(line),
      returning: quantities[line.billItemId] ?? 0n,
      value: value === undefined ? null : paiseText(value),
    };
  });
  return (
    <ReturnLineTable
      lines={lines}
      words="returns.compose"
      itemLabel={translate("billing.pos.colItem")}
      priceLabel={translate("billing.pos.colPrice")}
      guide="returns.return-composer"
      isAll={isEverythingBack(bill.lines, quantities)}
      onAll={(isAll) => setQuantities(isAll ? everythingBack(bill.lines) : {})}
      onChange={(id, wanted) => {
        // The table reports ids, so the line is looked up first and an unknown id changes nothing.
        // withQuantity then caps the wish: 5000n wanted with 3000n returnable stores 3000n, and 0n
        // removes the entry.
        const line = bill.lines.find((other) => other.billItemId === id);
        if (line) setQuantities(withQuantity(quantities, line, wanted));
      }}
    />
  );
}
