import { useMemo } from "react";
import { issuedRounding } from "#shared/rules/computation.ts";
import { companyTaxPolicy } from "#shared/rules/tax-policy.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { useToday } from "#ui/data/day.ts";
import { useSettings } from "#ui/data/settings.ts";
import { documentFormulaAmounts } from "../cart/formulas.ts";
import { useBillDetailsState } from "../cart/use-bill-details.ts";
import { useCartColumns } from "../cart/use-cart-columns.ts";
import { useLineDiscountUnit } from "../cart/use-line-discount-unit.ts";
import type { missingBillFieldLabels } from "../controls/details/field-specs.ts";
import { useBillChecks } from "../controls/use-bill-checks.ts";
import { useBillTotals } from "../controls/use-bill-totals.ts";
import { useCartEdits } from "../controls/use-cart-edits.ts";
import type { OpenBillState } from "./use-open-bill.ts";

/**
 * What a screen needs to work on its open bill: the rules, the figures, and what they say to it. The texts are those that
 * the screen has a field for, and that the shop may ask for.
 */
export function useBillWork(bill: OpenBillState, texts: Parameters<typeof missingBillFieldLabels>[1] = {}) {
  const shopPolicy = useBillingPolicy();
  const company = useSettings().company;
  const today = useToday();
  const { issued, lines, documentDate } = bill;
  const taxPolicy = issued?.taxPolicy ?? companyTaxPolicy(company, documentDate || today);
  const discountTaxMode = issued?.discountTaxMode ?? shopPolicy.discountTaxMode;
  const policy = useMemo(
    () => ({
      ...shopPolicy,
      ...(issued?.rounded && issuedRounding(issued.rounded, shopPolicy)),
      ...{ taxPolicy, discountTaxMode },
    }),
    [shopPolicy, issued?.rounded, taxPolicy, discountTaxMode],
  );
  const discountType = bill.discountType ?? policy.defaultDiscountType;

  const details = useBillDetailsState(bill);
  const { cartPolicy, onDiscUnit } = useLineDiscountUnit(lines, bill.setLines, policy);
  const { totals, loyalty } = useBillTotals({ ...bill, discountType }, policy);
  const arePointsUnvalued = loyalty.isAwaited && bill.redeemPoints > 0;
  const fieldValues = { ...details.fieldValues, ...texts };

  return {
    policy,
    discountType,
    details,
    /** The rules with the discount unit of the cart's column. */
    cartPolicy,
    onDiscUnit,
    columns: useCartColumns(bill.id, taxPolicy === "regular"),
    edits: useCartEdits(bill),
    totals,
    loyalty,
    /** The points to spend when the bill is saved now. Unsaid until they are valued, so that a draft keeps its own. */
    redeemPoints: arePointsUnvalued ? undefined : loyalty.value === "0" ? 0 : bill.redeemPoints,
    checks: useBillChecks(bill, { ...details, fieldValues }, totals, policy),
    amounts: useMemo(() => documentFormulaAmounts(totals, lines), [totals, lines]),
  };
}

export type BillWork = ReturnType<typeof useBillWork>;
