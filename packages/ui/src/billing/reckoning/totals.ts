import type { SupplyKind, TaxPolicy } from "#shared/money/gst.ts";
import { computedPaise, lesser, toRupees } from "#shared/money/paise.ts";
import {
  billDiscountBase,
  computeDocument,
  type LineResult,
  pointsDiscountBase,
} from "#shared/rules/computation.ts";
import { type GstHeads, isTaxed, sumGstHeads } from "#shared/rules/tax-policy.ts";
import type { DiscountTaxMode, DiscountType, RoundOffMode } from "#shared/settings/billing.ts";
import { documentLine } from "../lines/amounts.ts";
import { type ChargesTotals, NO_CHARGES } from "../lines/charges.ts";
import { parseMilli, parsePaise, percentOf } from "../lines/decimals.ts";
import type { CartLine } from "../lines/line.ts";

/** What the cart computes with besides its lines. */
export interface CartRules {
  /** As typed, in the unit of `discountType`. */
  cartDiscount?: string;
  discountType?: DiscountType;
  roundOff: boolean;
  roundOffMode?: RoundOffMode;
  charges?: ChargesTotals;
  discountTaxMode?: DiscountTaxMode;
  supplyKind?: SupplyKind;
  taxPolicy?: TaxPolicy;
  /** The worth of the redeemed points, in rupees. */
  pointsDiscount?: string;
}

export interface CartTotals {
  /** The bill before discounts, as the summary shows it. */
  subtotal: string;
  taxable: string;
  itemDiscounts: string;
  cartDiscount: string;
  afterTaxDiscount: string;
  discountAfterTax: boolean;
  /** What the cart discount is measured against, and the most that it may take off. */
  cartBase: string;
  pointsDiscount: string;
  /** The most that points may take off. */
  pointsBase: string;
  chargesTotal: string;
  tax: string;
  gst: GstHeads;
  roundOff: string;
  total: string;
  /** By which rules it is taxed. */
  taxPolicy: TaxPolicy;
  supplyKind: SupplyKind;
  itemCount: number;
  unitCount: number;
  /** Each line with its share of what is taken off the whole bill. */
  priced: readonly LineResult[];
}

/** Prices the open bill with the computation that the server and the offline counter price it with. */
export function cartTotals(lines: readonly CartLine[], rules: CartRules): CartTotals {
  const { cartDiscount = "", discountTaxMode = "beforeTax", charges = NO_CHARGES } = rules;
  const { taxPolicy = "regular", supplyKind = "intra" } = rules;
  const taxed = isTaxed(taxPolicy);
  const inputs = lines.map((line) => documentLine(line, taxed));

  const pointsBase = pointsDiscountBase(inputs);
  const points = toRupees(lesser(parsePaise(rules.pointsDiscount ?? "0"), computedPaise(pointsBase)));
  const cartBase = billDiscountBase(inputs, discountTaxMode, points);
  const base = computedPaise(cartBase);
  const asked = rules.discountType === "flat" ? parsePaise(cartDiscount) : percentOf(base, cartDiscount);

  const { lines: priced, totals } = computeDocument({
    lines: inputs,
    billDiscount: toRupees(lesser(asked, base)),
    charges: [{ taxableValue: charges.taxable, taxAmount: taxed ? charges.tax : "0" }],
    rounding: { enabled: rules.roundOff, mode: rules.roundOffMode },
    mode: discountTaxMode,
    pointsDiscount: points,
  });

  const itemDiscounts = inputs.reduce((sum, line) => sum + computedPaise(line.discountAmount), 0n);
  const takenBeforeTax = totals.discountAfterTax ? 0n : computedPaise(totals.discountAmount) + itemDiscounts;
  const taxes = priced.map((line) => line.taxAmount);
  const units = lines.reduce((sum, line) => sum + parseMilli(line.quantity), 0n);

  return {
    subtotal: toRupees(
      computedPaise(totals.subtotal) + takenBeforeTax + computedPaise(totals.pointsDiscount),
    ),
    taxable: totals.subtotal,
    itemDiscounts: toRupees(itemDiscounts),
    cartDiscount: totals.discountAmount,
    afterTaxDiscount: totals.afterTaxDiscount,
    discountAfterTax: totals.discountAfterTax,
    cartBase,
    pointsDiscount: totals.pointsDiscount,
    pointsBase,
    chargesTotal: charges.taxable,
    tax: totals.taxAmount,
    gst: sumGstHeads(taxed ? [...taxes, ...charges.taxes] : taxes, supplyKind),
    roundOff: totals.roundOff,
    total: totals.total,
    taxPolicy,
    supplyKind,
    itemCount: lines.length,
    unitCount: Number(units) / 1000,
    priced,
  };
}
