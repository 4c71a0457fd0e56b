import { useCallback, useMemo } from "react";
import { classifySupply } from "#shared/rules/tax-policy.ts";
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
  | "redeemPoints"
  | "setRedeemPoints"
  | "docType"
  | "issued"
> & { discountType: DiscountType };

/**
 * What the open bill comes to. Worked out again only when something that it depends on has changed. `billingState` is where
 * the bill goes, when its details say so.
 */
export function useBillTotals(bill: BillToTotal, policy: BillingPolicy, billingState: string) {
  const { lines, charges, cartDiscount, discountType, customer, issued } = bill;
  const { taxPolicy, roundOffMode, discountTaxMode } = policy;
  const roundOff = bill.roundOff && policy.enableRoundOff;
  const shopState = useSettings().company.state;
  const supplyKind = classifySupply(shopState, billingState.trim() || customer?.state);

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
  const totals = useMemo(() => (Number(value) === 0 ? bare : totalsWith(value)), [value, bare, totalsWith]);
  return { totals, loyalty };
}
