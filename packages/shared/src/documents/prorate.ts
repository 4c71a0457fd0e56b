import type { GstType } from "#shared/money/gst.ts";
import { divRound, lesser, type Paise, toMilli, toPaise, toRupees } from "#shared/money/paise.ts";
import { grossOf, splitTax } from "#shared/rules/computation.ts";

/** A line of an invoice as it was sold. */
export interface SoldLine {
  quantity: string;
  unitPrice: string;
  discountAmount: string;
  billDiscountShare: string;
  pointsShare?: string | undefined;
  gstRate: string;
  gstType: GstType;
}

/** What a part of a sold line is worth when it comes back: each discount returns in proportion, rounded once. */
export function prorateReturnLine(line: SoldLine, returning: string, discountAfterTax: boolean) {
  const sold = toMilli(line.quantity);
  const back = toMilli(returning);
  const share = (amount: Paise) => (sold === 0n ? 0n : divRound(amount * back, sold));

  const gross = grossOf({ quantity: returning, unitPrice: line.unitPrice });
  const base = gross - lesser(share(toPaise(line.pointsShare ?? "0")), gross);
  const discount = share(toPaise(line.discountAmount) + toPaise(line.billDiscountShare));
  const taxed = discountAfterTax ? base : base - lesser(discount, base);
  const { taxable, tax } = splitTax(taxed, line.gstRate, line.gstType);
  const afterTax = discountAfterTax ? lesser(discount, taxable + tax) : 0n;
  return {
    taxableValue: toRupees(taxable),
    taxAmount: toRupees(tax),
    lineTotal: toRupees(taxable + tax - afterTax),
    afterTaxDiscount: toRupees(afterTax),
  };
}
