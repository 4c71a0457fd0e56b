import { useMemo } from "react";
import { classifySupply } from "#shared/rules/tax-policy.ts";
import type { DiscountType } from "#shared/settings/billing.ts";
import { useSettingsBundle } from "#ui/data/settings.ts";
import { type Charge, chargesTotals } from "../cart/charges.ts";
import type { CartLine } from "../cart/line.ts";
import type { BillingPolicy } from "../cart/policy.ts";
import { cartTotals } from "../cart/totals.ts";

interface BillToTotal {
  lines: readonly CartLine[];
  charges: readonly Charge[];
  cartDiscount: string;
  discountType: DiscountType;
  roundOff: boolean;
  /** Where the goods go; the first that is known holds. */
  states: readonly (string | null | undefined)[];
  pointsValue?: string;
}

/** The totals of the open bill, worked out again only when something that they depend on has changed. */
export function useBillTotals(bill: BillToTotal, policy: BillingPolicy) {
  const { lines, charges, cartDiscount, discountType, roundOff, pointsValue = "0" } = bill;
  const { taxPolicy, roundOffMode, discountTaxMode, enableRoundOff } = policy;
  const shopState = useSettingsBundle().data?.company.state;
  const supplyKind = classifySupply(
    shopState,
    bill.states.find((state) => state?.trim()),
  );

  return useMemo(
    () =>
      cartTotals(lines, {
        cartDiscount,
        discountType,
        roundOff: roundOff && enableRoundOff,
        roundOffMode,
        charges: chargesTotals(charges, taxPolicy),
        discountTaxMode,
        supplyKind,
        taxPolicy,
        pointsDiscount: pointsValue,
      }),
    [
      lines,
      charges,
      cartDiscount,
      discountType,
      roundOff,
      enableRoundOff,
      roundOffMode,
      discountTaxMode,
      supplyKind,
      taxPolicy,
      pointsValue,
    ],
  );
}
