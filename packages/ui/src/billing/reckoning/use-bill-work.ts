import { useMemo } from "react";
import { api } from "#ui/api/endpoints.ts";
import { useLoyaltyRedemption } from "#ui/data/loyalty-points.ts";
import { useReadNow } from "#ui/data/reads.ts";
import { useLineDiscountUnit } from "../lines/use-line-discount-unit.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { documentFormulaAmounts } from "./formulas.ts";
import { checksOf, rulesFor, termsOf, totalsOf } from "./reckon.ts";
import { useShop } from "./shop.ts";
import { useCorrectedMrp } from "./use-corrected-mrp.ts";

/** What a screen needs to work on its open bill: the rules, the figures, and what they say to it. */
export function useBillWork(bill: OpenBillState) {
  const shop = useShop();
  const { issued, lines, saved, documentDate, proposed, redeemPoints, buyer, customer } = bill;
  const sale = useMemo(() => ({ ...bill.bill, buyer }), [bill.bill, buyer]);
  // The rows of a long cart are drawn again only for other rules.
  const policy = useMemo(
    () => rulesFor({ saved, documentDate, proposed }, shop),
    [saved, documentDate, proposed, shop],
  );

  const bare = useMemo(() => totalsOf(sale, shop, policy), [sale, shop, policy]);
  const takesPoints = bill.docType === "invoice" && !issued;
  const loyalty = useLoyaltyRedemption(customer?.id ?? null, bare, redeemPoints, takesPoints);
  // The points that an issued invoice took stay on it.
  const points = issued?.pointsDiscount ?? loyalty.value;
  const totals = useMemo(
    () => (Number(points) === 0 ? bare : totalsOf(sale, shop, policy, points)),
    [points, bare, sale, shop, policy],
  );

  const checks = useMemo(() => checksOf(sale, shop, policy, totals), [sale, shop, policy, totals]);
  const editability = useReadNow(api.bills.editability, issued?.id).data;
  useCorrectedMrp(bill.id, lines);
  const { cartPolicy, onDiscUnit } = useLineDiscountUnit(bill, policy);

  return {
    policy,
    discountType: bill.discountType ?? policy.defaultDiscountType,
    /** The rules with the discount unit of the cart's column. */
    cartPolicy,
    onDiscUnit,
    totals,
    loyalty,
    checks,
    editability,
    /** What is to be paid, and how as long as nobody has entered anything. */
    terms: termsOf(sale, policy, totals, checks.paymentMode, editability),
    amounts: useMemo(() => documentFormulaAmounts(totals, lines), [totals, lines]),
  };
}

export type BillWork = ReturnType<typeof useBillWork>;
