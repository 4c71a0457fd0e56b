import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { PaymentInput } from "#shared/commerce/bill-payments.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { isTaxableCategory } from "#shared/money/gst.ts";
import {
  computedPaise,
  type Paise,
  toPaise,
  toPaiseSigned,
  toRupees,
  trimTendersToDue,
} from "#shared/money/paise.ts";
import { chargedRate, isTaxed } from "#shared/rules/tax-policy.ts";
import type { OfflineReckoning } from "#shared/sync/offline-documents.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { stripTrailingZeros } from "#ui/lib/decimal-text.ts";
import { formatQty, formatRupees, formatUnitPrice } from "#ui/lib/money-format.ts";
import { canonicalGstRate } from "../lines/gst-slab.ts";
import type { CartLine } from "../lines/line.ts";
import { typedPrice } from "../lines/prices.ts";
import type { CartTotals } from "../reckoning/totals.ts";

type ReckonedLine = Pick<BillItemResponse, "unitPrice" | "gstRate" | "gstType" | "taxCategory">;

/** A bill as the shop works it out, with its rates and rules of this moment. */
export type Reckoning = Pick<
  BillDetailResponse,
  "total" | "taxAmount" | "roundOff" | "taxPolicy" | "supplyKind" | "pointsDiscount"
> & { items: readonly ReckonedLine[] };

/** An estimate says less of itself. */
type Reckoned = Omit<Reckoning, "items" | "pointsDiscount"> &
  Partial<Pick<Reckoning, "pointsDiscount">> & { items: readonly Omit<ReckonedLine, "taxCategory">[] };

/** What the customer was asked for. */
export interface OnScreen {
  lines: readonly CartLine[];
  totals: CartTotals;
}

/** What the invoice is to say. */
export interface Agreed {
  total: string;
  payments: readonly PaymentInput[];
}

export const agreedOnScreen = ({ totals, payments }: OnScreen & Pick<Agreed, "payments">): Agreed => ({
  total: totals.total,
  payments,
});

export const reckonedHere = ({ lines, totals, ...tax }: OfflineReckoning): Reckoning => ({
  ...totals,
  taxPolicy: tax.taxPolicy ?? "regular",
  supplyKind: tax.supplyKind ?? "intra",
  items: lines,
});

/** "GST on Ceiling fan is 18% now: ₹118.00, not ₹105.00" */
export function otherTotalText(change: string, { total, before }: { total: string; before: string }): string {
  if (computedPaise(total) === computedPaise(before)) return change;
  const sums = { total: formatRupees(total), before: formatRupees(before) };
  return translate("billing.agree.otherTotal", { change, ...sums });
}

export function isAsOnScreen({ total, supplyKind, taxAmount }: Reckoning, { totals }: OnScreen): boolean {
  // IGST in place of CGST and SGST comes to the same sum.
  const isOtherTax = supplyKind !== totals.supplyKind && Number(taxAmount) > 0;
  return computedPaise(total) === computedPaise(totals.total) && !isOtherTax;
}

/** Goods on the screen that a document does not have, or not so many of: "Tea 1, Salt 2" */
export function goodsMissingOn(
  items: readonly Pick<BillItemResponse, "itemId" | "itemName" | "uom" | "quantity">[],
  lines: readonly CartLine[],
): string {
  const left = new Map<string, number>();
  const keyOf = (itemId: string | null, name: string, uom: string) => `${itemId ?? name} ${uom}`;
  for (const { itemId, itemName, uom, quantity } of items) {
    const key = keyOf(itemId, itemName, uom);
    left.set(key, (left.get(key) ?? 0) + Number(quantity));
  }
  const missing = lines.flatMap(({ itemId, name, uom, quantity }) => {
    const key = keyOf(itemId, name, uom);
    const more = Number(quantity) - (left.get(key) ?? 0);
    left.set(key, Math.max(0, -more));
    return more > 0 ? `${name} ${formatQty(more)}` : [];
  });
  return missing.join(", ");
}

/** What the shop reckons otherwise than the screen, in words. */
export function changeIn(shop: Reckoned, { lines, totals }: OnScreen): string {
  if (shop.taxPolicy !== totals.taxPolicy) return translate("billing.agree.registration");
  for (const [at, line] of lines.entries()) {
    const reckoned = shop.items[at];
    const change = reckoned && changeOfLine(line, reckoned, totals);
    if (change) return change;
  }
  return translate(changeOfRules(shop, totals));
}

function changeOfLine(
  line: CartLine,
  reckoned: Omit<ReckonedLine, "taxCategory">,
  { taxPolicy }: CartTotals,
): string | null {
  const { unitPrice, gstRate, gstType } = reckoned;
  const say = (text: TextKey) => {
    const values = {
      item: line.name,
      rate: stripTrailingZeros(gstRate),
      price: `₹${formatUnitPrice(unitPrice)}`,
    };
    return translate(text, values);
  };
  if (Number(gstRate) !== Number(chargedRate(taxPolicy, line))) return say("billing.agree.gstRate");
  if (Number(unitPrice) !== Number(line.unitPrice)) return say("billing.agree.price");
  if (Number(gstRate) === 0 || gstType === line.gstType) return null;
  return say(gstType === "inclusive" ? "billing.agree.gstIncluded" : "billing.agree.gstOnTop");
}

function changeOfRules(shop: Reckoned, totals: CartTotals): TextKey {
  const exact = ({ total, roundOff }: Pick<CartTotals, "total" | "roundOff">) =>
    computedPaise(total) - toPaiseSigned(roundOff);
  if (Number(shop.pointsDiscount ?? "0") !== Number(totals.pointsDiscount)) return "billing.agree.points";
  if (exact(shop) === exact(totals)) {
    if (shop.total !== totals.total) return "billing.agree.rounding";
    return shop.supplyKind === "inter" ? "billing.agree.igst" : "billing.agree.cgst";
  }
  return "billing.agree.rules";
}

/** The lines with the prices and the tax that the shop has worked out for them. */
export function asReckoned(lines: readonly CartLine[], { items, taxPolicy }: Reckoning): readonly CartLine[] {
  if (lines.length !== items.length) return lines;
  return lines.map((line, at) => {
    const reckoned = items[at];
    if (!reckoned) return line;
    const { unitPrice, gstRate, gstType, taxCategory } = reckoned;
    // Where no GST is charged, "0" is not the rate of the goods.
    const isRated = isTaxed(taxPolicy) && isTaxableCategory(taxCategory);
    return {
      ...line,
      ...(Number(unitPrice) !== Number(line.unitPrice) && typedPrice(unitPrice)),
      ...(isRated && { gstRate: canonicalGstRate(gstRate) }),
      ...{ gstType, taxCategory },
    };
  });
}

/** Who was to pay all of it pays all of the new total; what was to stand on account does so still. */
export function paidOver(
  payments: readonly PaymentInput[],
  { before, total }: { before: string; total: string },
): PaymentInput[] {
  const paid = payments.reduce((sum, { amount }) => sum + toPaise(amount), 0n);
  const more = computedPaise(total) - computedPaise(before);
  const last = payments.at(-1);
  if (!last || paid < computedPaise(before) || more <= 0n) return trimTendersToDue(payments, total);
  return [...payments.slice(0, -1), { ...last, amount: toRupees(toPaise(last.amount) + more) }];
}

/** The change that was worked out for one total, over another. */
export function changeOver(change: string, { before, total }: { before: string; total: string }): string {
  const given = toPaiseSigned(change);
  const left: Paise = given + computedPaise(before) - computedPaise(total);
  return toRupees(given >= 0n && left < 0n ? 0n : left);
}
