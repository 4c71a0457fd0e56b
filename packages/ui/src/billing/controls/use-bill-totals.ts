import { useCallback, useMemo } from "react";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import { classifySupply } from "#shared/rules/tax-policy.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { useLoyaltyRedemption } from "#ui/data/loyalty-points.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { type Charge, chargesTotals } from "../cart/charges.ts";
import type { CartLine } from "../cart/line.ts";
import { cartTotals } from "../cart/totals.ts";

interface BillToTotal {
  lines: readonly CartLine[];
  charges: readonly Charge[];
  cartDiscount: string;
  discountType: DiscountType;
  roundOff: boolean;
  customer: CustomerResponse | null;
  redeemPoints: number;
  setRedeemPoints: (points: number) => void;
}

interface Circumstances {
  /** Where the bill goes, when its details say so. */
  billingState: string;
  /** Whether points may be spent on it. */
  redeems: boolean;
}

/** What the open bill comes to. Worked out again only when something that it depends on has changed. */
export function useBillTotals(
  bill: BillToTotal,
  policy: BillingPolicy,
  { billingState, redeems }: Circumstances,
) {
  const { lines, charges, cartDiscount, discountType, customer } = bill;
  const { taxPolicy, roundOffMode, discountTaxMode } = policy;
  const roundOff = bill.roundOff && policy.enableRoundOff;
  const shopState = useSettingsBundle().data?.company.state;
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
    redeems,
  );
  const { value } = loyalty;
  const totals = useMemo(() => (value === "0" ? bare : totalsWith(value)), [value, bare, totalsWith]);
  return { totals, loyalty };
}
