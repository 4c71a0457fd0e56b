/*
 * Prices the lines of a document and adds them up, in whole paise held as bigint, with decimal
 * text only at the way in and out. Each line is read once, then points are shared out, then the
 * bill discount over what the points leave, and only then is tax split off; each step needs the
 * one before. Totals are sums of lines already rounded, so the printed lines add up to the printed
 * total. The functions that give limits and single shares use the same steps as `computeDocument`,
 * so their figures agree with it.
 */
import type { GstType } from "#shared/money/gst.ts";
import {
  type BasisPoints,
  computedPaise,
  divRound,
  lineGrossPaise,
  type Paise,
  rateToBps,
  sumPaise,
  toPaiseSigned,
  toRupees,
} from "#shared/money/paise.ts";
import {
  type DiscountTaxMode,
  ROUND_OFF_MODES,
  ROUND_OFF_STEP_PAISE,
  type RoundOffMode,
} from "#shared/settings/billing.ts";

/**
 * `discountAmount` comes off the whole line, not off each unit. With `gstType` "inclusive" the
 * unit price already contains the tax.
 */
export interface LineInput {
  quantity: string;
  unitPrice: string;
  discountAmount: string;
  gstRate: string;
  gstType: GstType;
}

/**
 * With discounts after tax, `lineTotal` is less than taxable value plus tax by the discounts taken
 * off.
 */
export interface LineResult {
  taxableValue: string;
  taxAmount: string;
  lineTotal: string;
}

/**
 * Leaving things out means rounding to the nearest rupee: only `enabled: false` switches it off,
 * and a mode other than "down" or "up" counts as nearest.
 */
export interface RoundOffPolicy {
  enabled?: boolean | undefined;
  mode?: string | undefined;
}

/**
 * Charges bring their own tax already worked out. They are added as given and take no share of
 * points or bill discount.
 */
export interface DocumentInput {
  lines: readonly LineInput[];
  billDiscount: string;
  charges?: readonly { taxableValue: string; taxAmount: string }[] | undefined;
  rounding?: RoundOffPolicy | undefined;
  mode: DiscountTaxMode;
  pointsDiscount?: string | undefined;
}

export interface DocumentLineResult extends LineResult {
  billDiscountShare: string;
  pointsShare: string;
}

/**
 * `subtotal` and `taxAmount` include the charges, while `discountAmount` is the bill discount
 * alone. `roundOff` is signed: negative when the total was rounded down.
 */
export interface DocumentTotals {
  subtotal: string;
  taxAmount: string;
  discountAmount: string;
  chargesTotal: string;
  roundOff: string;
  total: string;
  afterTaxDiscount: string;
  discountAfterTax: boolean;
  pointsDiscount: string;
}

export interface DocumentResult {
  lines: DocumentLineResult[];
  totals: DocumentTotals;
}

export function splitTax(value: Paise, gstRate: string, gstType: GstType): TaxSplit {
  return splitAt(value, rateToBps(gstRate), gstType);
}

interface TaxSplit {
  taxable: Paise;
  tax: Paise;
}

function splitAt(value: Paise, rate: BasisPoints, gstType: GstType): TaxSplit {
  if (gstType === "inclusive") {
    // Only the taxable part is rounded and the tax is what remains, so the two add up to the price
    // exactly: 97.62 at 18% gives 82.73 and 14.89. Rounding both could lose or add a paisa.
    const taxable = divRound(value * 10_000n, 10_000n + rate);
    return { taxable, tax: value - taxable };
  }
  return { taxable: value, tax: divRound(value * rate, 10_000n) };
}

export function grossOf(line: Pick<LineInput, "quantity" | "unitPrice">): Paise {
  return lineGrossPaise(line.quantity, line.unitPrice);
}

/** A line's texts, read once: most of the time that a long bill takes goes into reading them. */
interface LineAmounts {
  gross: Paise;
  discount: Paise;
  rate: BasisPoints;
  gstType: GstType;
}

function readLine(line: LineInput): LineAmounts {
  const gross = grossOf(line);
  const discount = computedPaise(line.discountAmount);
  // Keeps a line's worth from falling below zero, which the sharing by weight relies on. A
  // discount equal to the gross passes.
  if (discount > gross) throw new Error("Line discount exceeds the line value");
  return { gross, discount, rate: rateToBps(line.gstRate), gstType: line.gstType };
}

/** What the line is worth after its own discount: what redeemed points are spread over. */
export function pointsWeightOf(line: LineInput): Paise {
  return ownValue(readLine(line));
}

function ownValue(line: LineAmounts): Paise {
  return line.gross - line.discount;
}

/**
 * Prices a line on its own, with no share of points or bill discount. Its own discount lowers the
 * taxable value.
 */
export function computeLine(line: LineInput): LineResult {
  return priceDocumentLine(line, 0n, "beforeTax", 0n);
}

/** Rounds a total to whole rupees, unless the shop has switched that off. */
export function applyRounding(value: Paise, policy?: RoundOffPolicy): Paise {
  if (policy?.enabled === false) return value;
  const step = ROUND_OFF_STEP_PAISE;
  if (policy?.mode === "down") return (value / step) * step;
  // Bigint division drops the fraction, so one paisa less than a step is added first: 123.01
  // becomes 124.00, while 124.00 stays.
  if (policy?.mode === "up") return ((value + step - 1n) / step) * step;
  return divRound(value, step) * step;
}

interface RoundingRules {
  enableRoundOff: boolean;
  roundOffMode: RoundOffMode;
}

/** What tells how a saved document was rounded. */
export interface RoundedSum {
  total: string;
  roundOff: string;
  roundOffWaived: boolean;
}

/** The rules by which an issued document was rounded. Where its sum fits any of them, those of now hold. */
export function issuedRounding(sum: RoundedSum, now: RoundingRules): RoundingRules {
  const total = computedPaise(sum.total);
  // The stored total is the exact sum plus the round-off, so subtracting gives back the sum before
  // rounding.
  const exact = total - toPaiseSigned(sum.roundOff);
  const isWhole = total % ROUND_OFF_STEP_PAISE === 0n;
  // A whole total without round-off fits every mode and so tells nothing about the one used.
  if (sum.roundOffWaived || (total === exact && isWhole)) return now;
  const fits = (mode: RoundOffMode) => applyRounding(exact, { mode }) === total;
  // The present mode is tried first and wins where several fit. An exact 192.52 that became 193.00
  // fits "nearest" and "up", but not "down".
  const roundOffMode = [now.roundOffMode, ...ROUND_OFF_MODES].find(fits) ?? now.roundOffMode;
  // Rounding always ends on a whole rupee, so a total with odd paise shows that it was off.
  return { enableRoundOff: isWhole, roundOffMode };
}

/** Splits an amount by weight to the paisa: the odd ones go where the cut was largest, then to earlier lines. */
export function apportion(total: Paise, weights: readonly Paise[]): Paise[] {
  const sum = sumPaise(weights);
  // Without any weight there is nothing to divide by, and the shares are all zero even if `total`
  // is not. Callers here refuse an amount above the sum of the weights beforehand.
  if (total === 0n || sum === 0n) return weights.map(() => 0n);
  const parts = weights.map((weight) => ({
    share: (total * weight) / sum,
    cut: (total * weight) % sum,
  }));
  const left = total - sumPaise(parts.map((part) => part.share));
  // The sort is stable, so equal cuts stay in line order. It orders a new array of the same
  // objects, so raising a share below also changes `parts`, which keeps the order of the lines.
  const largestCutFirst = parts.toSorted((a, b) => (a.cut === b.cut ? 0 : a.cut > b.cut ? -1 : 1));
  // Fewer paise are left than there are lines with a cut, so a line of zero weight never gets one.
  // For 2000 over 10800 and 10000 the shares are 1038 and 961, and the second line, cut by more,
  // becomes 962.
  for (const part of largestCutFirst.slice(0, Number(left))) part.share += 1n;
  return parts.map((part) => part.share);
}

export function pointsShares(lines: readonly LineInput[], pointsDiscount?: string): Paise[] {
  return sharePoints(lines.map(readLine), pointsDiscount);
}

function sharePoints(lines: readonly LineAmounts[], pointsDiscount = "0"): Paise[] {
  const points = computedPaise(pointsDiscount);
  const weights = lines.map(ownValue);
  // With points no larger than the sum of the weights, no line's share can exceed its own worth,
  // not even after an odd paisa.
  if (points > sumPaise(weights)) throw new Error("Points redeemed exceed the bill value");
  return apportion(points, weights);
}

/** What the line brings to the base of the bill discount. Points come off the price first, in both modes. */
function weigh(line: LineAmounts, mode: DiscountTaxMode, points: Paise): Paise {
  // After tax, the weight is the line's total with tax, less its own discount and points, so of
  // two equal lines the one with the higher rate carries more of an added-tax bill's discount.
  return mode === "beforeTax" ? ownValue(line) - points : price(line, 0n, mode, points).total;
}

/**
 * The shares must come from sharing over the whole document; this checks neither against the other
 * lines.
 */
export function priceDocumentLine(
  line: LineInput,
  share: Paise,
  mode: DiscountTaxMode,
  points: Paise,
): LineResult {
  return written(price(readLine(line), share, mode, points));
}

interface PricedLine extends TaxSplit {
  total: Paise;
}

/**
 * Points lower the price before the split in both modes. The other discounts do so only before
 * tax; after tax they come off the total and leave the tax alone: 118.00 less 20.14 gives 97.86,
 * with the tax still 18.00.
 */
function price(line: LineAmounts, share: Paise, mode: DiscountTaxMode, points: Paise): PricedLine {
  const discounts = line.discount + share;
  const value = line.gross - points;
  if (mode === "beforeTax") {
    const { taxable, tax } = splitAt(value - discounts, line.rate, line.gstType);
    return { taxable, tax, total: taxable + tax };
  }
  const { taxable, tax } = splitAt(value, line.rate, line.gstType);
  return { taxable, tax, total: taxable + tax - discounts };
}

function written({ taxable, tax, total }: PricedLine): LineResult {
  return { taxableValue: toRupees(taxable), taxAmount: toRupees(tax), lineTotal: toRupees(total) };
}

export function computeDocument(input: DocumentInput): DocumentResult {
  const { mode, charges = [] } = input;
  const lines = input.lines.map(readLine);
  const points = sharePoints(lines, input.pointsDiscount);
  const weights = lines.map((line, index) => weigh(line, mode, points[index] ?? 0n));
  const billDiscount = computedPaise(input.billDiscount);
  // Must stand before `apportion`, which would share out a larger amount without complaint.
  if (billDiscount > sumPaise(weights)) throw new Error("Bill discount exceeds the bill value");
  const shares = apportion(billDiscount, weights);
  const priced = lines.map((line, index) => price(line, shares[index] ?? 0n, mode, points[index] ?? 0n));

  const chargesTotal = sumPaise(charges.map((charge) => computedPaise(charge.taxableValue)));
  const subtotal = sumPaise(priced.map((line) => line.taxable)) + chargesTotal;
  const tax =
    sumPaise(priced.map((line) => line.tax)) +
    sumPaise(charges.map((charge) => computedPaise(charge.taxAmount)));
  // Before tax this stays zero, since the discounts are already out of the taxable values and
  // would otherwise be subtracted twice.
  const afterTaxDiscount =
    mode === "afterTax" ? sumPaise(lines.map((line) => line.discount)) + billDiscount : 0n;
  const exact = subtotal + tax - afterTaxDiscount;
  const total = applyRounding(exact, input.rounding);

  return {
    lines: priced.map((line, index) => ({
      ...written(line),
      billDiscountShare: toRupees(shares[index] ?? 0n),
      pointsShare: toRupees(points[index] ?? 0n),
    })),
    totals: {
      subtotal: toRupees(subtotal),
      taxAmount: toRupees(tax),
      discountAmount: toRupees(billDiscount),
      chargesTotal: toRupees(chargesTotal),
      roundOff: toRupees(total - exact),
      total: toRupees(total),
      afterTaxDiscount: toRupees(afterTaxDiscount),
      discountAfterTax: mode === "afterTax",
      pointsDiscount: toRupees(sumPaise(points)),
    },
  };
}

/** The most that redeemed points may take off. */
export function pointsDiscountBase(lines: readonly LineInput[]): string {
  return toRupees(sumPaise(lines.map(pointsWeightOf)));
}

/** The most that a bill discount may take off, once the points are applied. */
export function billDiscountBase(
  lines: readonly LineInput[],
  mode: DiscountTaxMode,
  pointsDiscount?: string,
): string {
  // Follows the same steps as `computeDocument`, so this is exactly the limit enforced there. It
  // throws too when the points exceed the lines' worth.
  const amounts = lines.map(readLine);
  const points = sharePoints(amounts, pointsDiscount);
  return toRupees(sumPaise(amounts.map((line, index) => weigh(line, mode, points[index] ?? 0n))));
}
