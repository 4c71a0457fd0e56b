import type { GstType, SupplyKind } from "#shared/money/gst.ts";
import {
  computedPaise,
  divRound,
  type Paise,
  rateToBps,
  sumPaise,
  toPaise,
  toRupees,
} from "#shared/money/paise.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { type GstHeads, splitGstHeads, sumGstHeads } from "#shared/rules/tax-policy.ts";

export interface TaxSummaryRow extends GstHeads {
  gstRate: string;
  taxableValue: string;
  taxAmount: string;
}

/** The tax table of a document: one row a rate, lowest first. */
export function taxSummaryByRate(
  lines: readonly { gstRate: string; taxableValue: string; taxAmount: string }[],
  supplyKind: SupplyKind,
): TaxSummaryRow[] {
  const rates = new Map<number, typeof lines>();
  for (const line of lines) {
    const rate = Number(line.gstRate);
    rates.set(rate, [...(rates.get(rate) ?? []), line]);
  }
  return [...rates]
    .toSorted(([rate], [other]) => rate - other)
    .map(([rate, ofRate]) => ({
      gstRate: String(rate),
      taxableValue: sumOf(ofRate.map((line) => line.taxableValue)),
      taxAmount: sumOf(ofRate.map((line) => line.taxAmount)),
      ...sumGstHeads(
        ofRate.map((line) => line.taxAmount),
        supplyKind,
      ),
    }))
    .filter((row) => row.taxableValue !== "0.00" || row.taxAmount !== "0.00");
}

const sumOf = (amounts: readonly string[]) => toRupees(sumPaise(amounts.map(toPaise)));

/** Reads an expense's amount while it is typed: "12." is 12 rupees, ".5" half a rupee, nonsense nothing. */
export function lenientPaise(typed: string): Paise {
  const match = /^(?=.*\d)(\d*)(?:\.(\d*))?$/.exec(typed.trim());
  return match ? BigInt(`${match[1]}${(match[2] ?? "").slice(0, 2).padEnd(2, "0")}`) : 0n;
}

export interface ExpenseSplit extends GstHeads {
  baseAmount: string;
  taxAmount: string;
  total: string;
}

/** What part of an expense, entered with its GST, is tax. */
export function splitInclusiveExpense(
  amount: string,
  taxed: boolean,
  gstRate: string,
  supplyKind: SupplyKind,
): ExpenseSplit {
  const total = lenientPaise(amount);
  const { taxable, tax } = taxed ? splitTax(total, gstRate, "inclusive") : { taxable: total, tax: 0n };
  const taxAmount = toRupees(tax);
  return {
    baseAmount: toRupees(taxable),
    ...splitGstHeads(taxAmount, supplyKind),
    taxAmount,
    total: toRupees(total),
  };
}

/** Subtotal and discount as a document prints them: what came off before tax is added back to both. */
export function billDiscountSummary(bill: {
  subtotal: string;
  discountAmount: string;
  afterTaxDiscount?: string | undefined;
  discountAfterTax: boolean;
  pointsDiscount?: string | undefined;
}): { subtotal: string; discount: string } {
  const afterTax = toPaise(bill.afterTaxDiscount ?? bill.discountAmount);
  const beforeTax = bill.discountAfterTax ? 0n : toPaise(bill.discountAmount) - afterTax;
  const addedBack = (beforeTax > 0n ? beforeTax : 0n) + toPaise(bill.pointsDiscount ?? "0");
  return {
    subtotal: toRupees(toPaise(bill.subtotal) + addedBack),
    discount: toRupees(addedBack + afterTax),
  };
}

/** What redeemed points take off a bill, rounded down to the paisa. */
export function pointsRedeemValue(points: number, blockPoints: number, blockValue: string): string {
  if (points <= 0 || blockPoints <= 0) return "0.00";
  return toRupees((BigInt(points) * toPaise(blockValue)) / BigInt(blockPoints));
}

/** What a purchased unit costs the shop: without the GST that it can claim back. */
export function purchaseCostWithItc(purchase: {
  enteredCost: string;
  gstRate: string;
  costPriceType: GstType;
  itcRecognised: boolean;
}): { cost: string; inputTax: string; taxableValue: string } {
  const { taxable, tax } = splitTax(toPaise(purchase.enteredCost), purchase.gstRate, purchase.costPriceType);
  return {
    cost: toRupees(purchase.itcRecognised ? taxable : taxable + tax),
    inputTax: toRupees(purchase.itcRecognised ? tax : 0n),
    taxableValue: toRupees(taxable),
  };
}

/** Profit over cost in percent, or null for an item that costs nothing. */
export function marginPercent(item: {
  cost: string;
  gstRate: string;
  sellingPrice: string;
  gstType: GstType;
}): number | null {
  const cost = computedPaise(item.cost);
  if (cost === 0n) return null;
  // Per tonne, what was typed per gram outgrows an amount.
  const price = computedPaise(item.sellingPrice);
  const net =
    item.gstType === "inclusive" ? divRound(price * 10_000n, 10_000n + rateToBps(item.gstRate)) : price;
  return (Number(net - cost) / Number(cost)) * 100;
}
