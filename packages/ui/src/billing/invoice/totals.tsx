/*
 * Shows step by step how the total of the document comes about, from the goods through discounts,
 * charges, points, tax and rounding. Apart from the goods row, the figures come ready-made in
 * `work`. The discount box and the points panel are handed the bill itself as well.
 */
import { computedPaise, toRupees } from "#shared/money/paise.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { CartDiscountBox, TakenOff } from "../summary/cart-discount-box.tsx";
import { RedeemPointsPanel } from "../summary/redeem-points-panel.tsx";
import { GstRows, RoundOffRow, SummaryRow } from "../summary/summary-rows.tsx";
import { InvoiceSectionLabel } from "./section-label.tsx";

interface InvoiceTotalsProps {
  bill: OpenBillState;
  work: BillWork;
}

/** How the amount of the document comes about. */
export function InvoiceTotals({ bill, work }: InvoiceTotalsProps) {
  // `subtotal` includes the charges, so they are taken off for the goods row: 1,100.00 with
  // charges of 100.00 shows 1,000.00, and the 100.00 follows in its own row. Otherwise the charges
  // would appear twice. The subtraction is done in paise, not on rupee text.
  const { totals } = work;
  // Charges have a row of their own here.
  const goods = toRupees(computedPaise(totals.subtotal) - computedPaise(totals.chargesTotal));
  // The charges row is left out at zero. The test goes through `Number`, because "0.00" as text
  // would be truthy.
  return (
    <section aria-label={translate("billing.invoice.taxAndTotals")} className="flex flex-col">
      <InvoiceSectionLabel>{translate("billing.invoice.taxAndTotals")}</InvoiceSectionLabel>
      <SummaryRow label="billing.pos.subtotal">{formatRupees(goods)}</SummaryRow>
      <SummaryRow label="billing.pos.itemDiscounts">
        <TakenOff amount={totals.itemDiscounts} />
      </SummaryRow>
      {Number(totals.chargesTotal) > 0 && (
        <SummaryRow label="billing.invoice.additionalCharges">{formatRupees(totals.chargesTotal)}</SummaryRow>
      )}
      <CartDiscountBox
        bill={bill}
        work={work}
        inputGuide="billing.invoice.cart-discount-input"
        typeGuide="billing.invoice.cart-discount-type"
      />
      <RedeemPointsPanel bill={bill} counter={work.loyalty} guide="billing.invoice" />
      <GstRows totals={totals} guide="billing.invoice" />
      <RoundOffRow work={work} />
      <div className="mt-1 flex items-baseline justify-between border-t border-line pt-1 pr-3 font-semibold">
        {translate("billing.pos.total")}
        <span className="text-figure">{formatRupees(totals.total)}</span>
      </div>
    </section>
  );
}
