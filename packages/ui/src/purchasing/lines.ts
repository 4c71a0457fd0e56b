import { quotedCost } from "#shared/commerce/supplier-prices.ts";
import type { GstType, PurchaseTaxType } from "#shared/money/gst.ts";
import { divRound, type MilliUnits, paiseOrZero, toMilli, toRupees } from "#shared/money/paise.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { tidyAmountText } from "#ui/lib/money-format.ts";

/** For a quantity that may not be typed yet: none is 0. */
export function milliOrZero(typed: string): MilliUnits {
  try {
    return toMilli(typed);
  } catch {
    return 0n;
  }
}

export const isAboveZero = (typed: string) => Number(typed) > 0;

interface PricedLine {
  quantity: string;
  unitCost: string;
  gstRate: string;
}

/** A line whose cost the program proposes until somebody types another. */
export interface QuotedLine {
  unitCost: string;
  gstRate: string;
  /** Without GST. Nothing once a cost was typed. */
  proposedCost?: string | null;
}

/** The cost that is proposed for a line, as its supplier writes it. */
export function quotedLine<Line extends QuotedLine>(line: Line, gstType: GstType): Line {
  const cost = Number(line.proposedCost || Number.NaN);
  if (!(cost >= 0)) return line;
  const unitCost = tidyAmountText(quotedCost(cost.toFixed(4), { gstType, gstRate: line.gstRate || "0" }));
  return unitCost === line.unitCost ? line : { ...line, unitCost };
}

/** What an order comes to. Lines without a quantity or a cost count nowhere. */
export function purchaseLinesTotals(lines: readonly PricedLine[], mode: GstType) {
  const priced = lines.filter((line) => milliOrZero(line.quantity) > 0n && paiseOrZero(line.unitCost) > 0n);
  let subtotal = 0n;
  let gst = 0n;
  for (const { quantity, unitCost, gstRate } of priced) {
    const value = divRound(milliOrZero(quantity) * paiseOrZero(unitCost), 1000n);
    const { taxable, tax } = splitTax(value, gstRate || "0", mode);
    subtotal += taxable;
    gst += tax;
  }
  const cgst = (gst + 1n) / 2n;
  const [uniformRate, ...otherRates] = new Set(priced.map(({ gstRate }) => gstRate));
  return {
    subtotal: toRupees(subtotal),
    gstTotal: toRupees(gst),
    cgst: toRupees(cgst),
    sgst: toRupees(gst - cgst),
    total: toRupees(subtotal + gst),
    /** Null where the lines have several. */
    uniformRate: otherRates.length === 0 ? (uniformRate ?? null) : null,
  };
}

/** What goods should come to: taxed as their delivery is booked, at prices as the supplier writes them. */
export const expectedTotals = (lines: readonly PricedLine[], gstType: GstType, taxType: PurchaseTaxType) =>
  purchaseLinesTotals(
    taxType === "no_gst" ? lines.map((line) => ({ ...line, gstRate: "0" })) : lines,
    gstType,
  );
