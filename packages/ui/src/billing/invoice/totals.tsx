import type { ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { isCartDiscountOverCap, showCartDiscount } from "../cart/checks.ts";
import { GstRows, SummaryRow } from "../controls/bill-summary.tsx";
import { CartDiscountBox, TakenOff } from "../controls/cart-discount-box.tsx";
import type { BillWork } from "../open-bill/use-bill-work.ts";
import type { OpenBillState } from "../open-bill/use-open-bill.ts";
import { InvoiceSectionLabel } from "./section-label.tsx";

interface InvoiceTotalsProps {
  bill: Pick<OpenBillState, "cartDiscount" | "patch">;
  work: Pick<BillWork, "totals" | "policy" | "discountType">;
  redeem: ReactNode;
}

/** How the amount of the document comes about. */
export function InvoiceTotals({ bill, work, redeem }: InvoiceTotalsProps) {
  const { totals, policy, discountType } = work;
  return (
    <section aria-label={translate("billing.invoice.taxAndTotals")} className="flex flex-col">
      <InvoiceSectionLabel>{translate("billing.invoice.taxAndTotals")}</InvoiceSectionLabel>
      <SummaryRow label="billing.pos.subtotal">{formatRupees(totals.subtotal)}</SummaryRow>
      <SummaryRow label="billing.pos.itemDiscounts">
        <TakenOff amount={totals.itemDiscounts} />
      </SummaryRow>
      {Number(totals.chargesTotal) > 0 && (
        <SummaryRow label="billing.invoice.additionalCharges">{formatRupees(totals.chargesTotal)}</SummaryRow>
      )}
      {showCartDiscount(policy, totals) && (
        <CartDiscountBox
          discount={bill.cartDiscount}
          discountType={discountType}
          onDiscount={(cartDiscount) => bill.patch({ cartDiscount })}
          onDiscountType={(type) => bill.patch({ discountType: type })}
          amount={totals.cartDiscount}
          overCap={isCartDiscountOverCap(totals, policy)}
          policy={policy}
          inputGuide="billing.invoice.cart-discount-input"
          typeGuide="billing.invoice.cart-discount-type"
        />
      )}
      {redeem}
      {policy.taxPolicy === "regular" && <GstRows totals={totals} guide="billing.invoice" />}
      {policy.enableRoundOff && policy.showRoundOffLine && (
        <SummaryRow label="billing.pos.roundOff">{formatRupees(totals.roundOff)}</SummaryRow>
      )}
      <div className="mt-1 flex items-baseline justify-between border-t border-line pt-1 pr-3 font-semibold">
        {translate("billing.pos.total")}
        <span className="text-figure">{formatRupees(totals.total)}</span>
      </div>
    </section>
  );
}
