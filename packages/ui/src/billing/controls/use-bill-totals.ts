/*
 * Works out the bill in two passes, because the points that may be redeemed depend on what the
 * bill comes to without them. The first pass, `bare`, goes to the loyalty hook; the points
 * discount that comes back goes through the same `totalsWith` for the second. Both passes share
 * every other input, so they can differ only by the points.
 */
import { useCallback, useMemo } from "react";
import { classifySupply } from "#shared/documents/gst-states.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { useLoyaltyRedemption } from "#ui/data/loyalty-points.ts";
import { useSettings } from "#ui/data/settings.ts";
import { chargesTotals } from "../cart/charges.ts";
import { cartTotals } from "../cart/totals.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";

type BillToTotal = Pick<
  OpenBillState,
  | "lines"
  | "charges"
  | "cartDiscount"
  | "roundOff"
  | "customer"
  | "party"
  | "redeemPoints"
  | "setRedeemPoints"
  | "docType"
  | "issued"
> & { discountType: DiscountType };

/**
 * What the open bill comes to. Worked out again only when something that it depends on has changed.
 */
export function useBillTotals(bill: BillToTotal, policy: BillingPolicy) {
  const { lines, charges, cartDiscount, discountType, customer, issued } = bill;
  const { taxPolicy, roundOffMode, discountTaxMode } = policy;
  // Both have to agree: the bill's own switch has no effect where the policy turns rounding off.
  const roundOff = bill.roundOff && policy.enableRoundOff;
  const supplyKind = classifySupply(useSettings().company, bill.party);

  // Whatever the calculation reads besides the points must be in the dependency list, or both
  // memos below keep an old total.
  const totalsWith = useCallback(
    (pointsDiscount: string) =>
      cartTotals(lines, {
        cartDiscount,
        discountType,
        roundOff,
        roundOffMode,
        charges: chargesTotals(charges, taxPolicy),
        discountTaxMode,
        supplyKind,
        taxPolicy,
        pointsDiscount,
      }),
    [
      lines,
      charges,
      cartDiscount,
      discountType,
      roundOff,
      roundOffMode,
      discountTaxMode,
      supplyKind,
      taxPolicy,
    ],
  );

  const bare = useMemo(() => totalsWith("0"), [totalsWith]);
  const loyalty = useLoyaltyRedemption(
    customer?.id ?? null,
    bare,
    bill.redeemPoints,
    bill.setRedeemPoints,
    bill.docType === "invoice" && !issued,
  );
  // The points that an issued invoice took stay on it.
  const value = issued?.pointsDiscount ?? loyalty.value;
  // Compared as a number, so "0" and "0.00" both give back the `bare` object itself without a
  // second calculation; "50" runs `totalsWith("50")`.
  const totals = useMemo(() => (Number(value) === 0 ? bare : totalsWith(value)), [value, bare, totalsWith]);
  return { totals, loyalty };
}
