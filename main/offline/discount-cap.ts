/*
 * Refuses a priced document whose discounts go beyond the shop's percentages, first line by line
 * and then for the bill as a whole. It returns silently when the limits only warn or when neither
 * is set.
 */
import type { Database } from "better-sqlite3";
import { computedPaise } from "#shared/money/paise.ts";
import { billDiscountBase, grossOf } from "#shared/rules/computation.ts";
import { isOverDiscountCap } from "#shared/rules/discount-cap.ts";
import { DISCOUNT_CAP_NONE } from "#shared/settings/billing.ts";
import type { priceOfflineDocument } from "./pricing.ts";
import { OfflineFinalizeError } from "./refusal.ts";
import { readBillingRules } from "./shop-rules.ts";

/** The page keeps to the shop's discount limit, and the server looks again; without it the counter does. */
export function assertWithinDiscountCap(
  db: Database,
  { lines, totals }: ReturnType<typeof priceOfflineDocument>,
): void {
  const rules = readBillingRules(db);
  const { maxItemDiscountPercent: itemCap, maxCartDiscountPercent: billCap } = rules;
  const hasNone = itemCap >= DISCOUNT_CAP_NONE && billCap >= DISCOUNT_CAP_NONE;
  if (hasNone || rules.discountLimitEnforcement !== "block") return;
  const over = lines.find((line) =>
    isOverDiscountCap(computedPaise(line.discountAmount), grossOf(line), itemCap),
  );
  if (over) {
    throw new OfflineFinalizeError(`${over.itemName}: the discount is over this shop's limit of ${itemCap}%`);
  }
  // The base depends on whether the shop takes discounts before or after tax. With a base of
  // 347.50 and a limit of 2 %, 6.95 passes and 7.00 is refused.
  const base = computedPaise(billDiscountBase(lines, rules.discountTaxMode));
  if (isOverDiscountCap(computedPaise(totals.discountAmount), base, billCap)) {
    throw new OfflineFinalizeError(`The bill's discount is over this shop's limit of ${billCap}%`);
  }
}
