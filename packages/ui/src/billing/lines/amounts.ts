import type { TaxPolicy } from "#shared/money/gst.ts";
import { lesser, type Paise, toRupees } from "#shared/money/paise.ts";
import { type LineInput, priceDocumentLine } from "#shared/rules/computation.ts";
import { chargedRate, isTaxed, UNTAXED_RATE } from "#shared/rules/tax-policy.ts";
import type { DiscountTaxMode } from "#shared/settings/billing.ts";
import {
  cartLineGross,
  gstRateTextOrZero,
  parsePaise,
  percentOf,
  quantityTextOrZero,
  rateTextOrZero,
} from "./decimals.ts";
import type { CartLine } from "./line.ts";
import { oncePerLine } from "./once-per-line.ts";

interface CartLineAmounts {
  gross: string;
  discount: string;
  taxable: string;
  tax: string;
  total: string;
}

export type Discounted = Pick<CartLine, "quantity" | "unitPrice" | "discountValue" | "discountIsFlat">;

/** The line's own discount, at most what the line is worth. */
export function lineDiscount(line: Discounted, gross = cartLineGross(line.quantity, line.unitPrice)): Paise {
  const asked = line.discountIsFlat ? parsePaise(line.discountValue) : percentOf(gross, line.discountValue);
  return lesser(asked, gross);
}

const taxedLine = oncePerLine(
  (line): LineInput => ({
    quantity: quantityTextOrZero(line.quantity),
    unitPrice: rateTextOrZero(line.unitPrice),
    discountAmount: toRupees(lineDiscount(line)),
    gstRate: gstRateTextOrZero(chargedRate("regular", line)),
    gstType: line.gstType,
  }),
);

/** The line as the common computation of documents takes it: it never refuses one of these. */
export const documentLine = (line: CartLine, taxed: boolean): LineInput =>
  taxed ? taxedLine(line) : { ...taxedLine(line), gstRate: UNTAXED_RATE };

/** A row's figures. They leave out its share of the bill discount and of redeemed points. */
export function cartLineAmounts(
  line: CartLine,
  mode: DiscountTaxMode = "beforeTax",
  policy: TaxPolicy = "regular",
): CartLineAmounts {
  const input = documentLine(line, isTaxed(policy));
  const priced = priceDocumentLine(input, 0n, mode, 0n);
  return {
    gross: toRupees(cartLineGross(line.quantity, line.unitPrice)),
    discount: input.discountAmount,
    taxable: priced.taxableValue,
    tax: priced.taxAmount,
    total: priced.lineTotal,
  };
}
