import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees, isZeroAmount, sumAmountsExact } from "#ui/lib/money-format.ts";
import { GstStartLine } from "#ui/session/gst-start-line.tsx";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { CartDiscountBox, TakenOff } from "../summary/cart-discount-box.tsx";
import { RedeemPointsPanel } from "../summary/redeem-points-panel.tsx";
import { GstRows, RoundOffRow, SummaryRow } from "../summary/summary-rows.tsx";

interface QuickCheckoutSummaryProps {
  /** Beside the cart as a table there is room for what changes the amount. */
  checkout: boolean;
  bill: OpenBillState;
  work: BillWork;
}

/** How the amount of the quick bill comes about. */
export function QuickCheckoutSummary({ checkout, bill, work }: QuickCheckoutSummaryProps) {
  const { totals } = work;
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
          <CartDiscountBox
            bill={bill}
            work={work}
            inputGuide="billing.quick-pos.cart-discount"
            typeGuide="billing.quick-pos.cart-discount-type"
          />
          <RedeemPointsPanel bill={bill} counter={work.loyalty} guide="billing.quick-pos" />
          <GstRows totals={totals} guide="billing.quick-pos" />
          <RoundOffRow bill={bill} work={work} />
        </>
      ) : (
        <>
          {!isZeroAmount(discounts) && (
            <SummaryRow label="billing.quickPos.discount">-{formatRupees(discounts)}</SummaryRow>
          )}
          {totals.taxPolicy === "regular" ? (
            <SummaryRow label="billing.pos.gst">{formatRupees(totals.tax)}</SummaryRow>
          ) : (
            <GstStartLine onBill />
          )}
        </>
      )}
    </section>
  );
}
