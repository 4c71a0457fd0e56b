import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees, isZeroAmount, sumAmountsExact } from "#ui/lib/money-format.ts";
import { isCartDiscountOverCap, showCartDiscount } from "../cart/checks.ts";
import { GstRows, SummaryRow } from "../controls/bill-summary.tsx";
import { CartDiscountBox, TakenOff } from "../controls/cart-discount-box.tsx";
import type { BillWork } from "../open-bill/use-bill-work.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";

interface QuickCheckoutSummaryProps {
  /** Beside the cart as a table there is room for what changes the amount. */
  checkout: boolean;
  bill: Pick<OpenBillState, "cartDiscount" | "roundOff" | "patch">;
  work: Pick<BillWork, "totals" | "policy" | "discountType">;
  redeem: ReactNode;
}

/** How the amount of the quick bill comes about. */
export function QuickCheckoutSummary({ checkout, bill, work, redeem }: QuickCheckoutSummaryProps) {
  const { totals, policy, discountType } = work;
  const isTaxed = policy.taxPolicy === "regular";
  const { itemDiscounts, cartDiscount, pointsDiscount } = totals;
  const discounts = sumAmountsExact(itemDiscounts, cartDiscount, pointsDiscount);
  return (
    <section
      aria-label={translate("billing.pos.summary")}
      className={classList("flex flex-col", checkout ? "flex-1 gap-1" : "flex-none")}
    >
      <SummaryRow label="billing.pos.subtotal">{formatRupees(totals.subtotal)}</SummaryRow>
      {checkout ? (
        <>
          {!isZeroAmount(itemDiscounts) && (
            <SummaryRow label="billing.pos.itemDiscounts">
              <TakenOff amount={itemDiscounts} />
            </SummaryRow>
          )}
          {showCartDiscount(policy, totals) && (
            <CartDiscountBox
              discount={bill.cartDiscount}
              discountType={discountType}
              onDiscount={(cartDiscount) => bill.patch({ cartDiscount })}
              onDiscountType={(type) => bill.patch({ discountType: type })}
              amount={cartDiscount}
              overCap={isCartDiscountOverCap(totals, policy)}
              policy={policy}
              inputGuide="billing.quick-pos.cart-discount"
              typeGuide="billing.quick-pos.cart-discount-type"
            />
          )}
          {redeem}
          {isTaxed && <GstRows totals={totals} guide="billing.quick-pos" />}
          {policy.enableRoundOff && policy.showRoundOffLine && (
            <SummaryRow
              label="billing.pos.roundOff"
              control={
                <ToggleSwitch
                  ariaLabel={translate("billing.pos.roundOff")}
                  checked={bill.roundOff}
                  onChange={(roundOff) => bill.patch({ roundOff })}
                />
              }
            >
              {formatRupees(totals.roundOff)}
            </SummaryRow>
          )}
        </>
      ) : (
        <>
          {!isZeroAmount(discounts) && (
            <SummaryRow label="billing.quickPos.discount">-{formatRupees(discounts)}</SummaryRow>
          )}
          {isTaxed && <SummaryRow label="billing.pos.gst">{formatRupees(totals.tax)}</SummaryRow>}
        </>
      )}
    </section>
  );
}
