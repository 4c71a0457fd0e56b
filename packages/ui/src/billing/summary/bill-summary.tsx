import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BEGINS_SALE } from "../hand-over/next-customer.ts";
import type { BillWork } from "../reckoning/use-bill-work.ts";
import type { OpenBillState } from "../sale/use-open-bill.ts";
import { CartDiscountBox, TakenOff } from "./cart-discount-box.tsx";
import { RedeemPointsPanel } from "./redeem-points-panel.tsx";
import { GstRows, RoundOffRow, SummaryRow } from "./summary-rows.tsx";

interface BillSummaryProps {
  bill: OpenBillState;
  work: BillWork;
}

/** How the amount comes about. */
export function BillSummary({ bill, work }: BillSummaryProps) {
  const { totals } = work;
  return (
    <section
      aria-label={translate("billing.pos.summary")}
      className="flex flex-1 flex-col gap-1"
      {...BEGINS_SALE}
    >
      <h2 className="text-label font-medium text-ink-2">{translate("billing.pos.summary")}</h2>
      <SummaryRow label="billing.pos.subtotal">{formatRupees(totals.subtotal)}</SummaryRow>
      <SummaryRow label="billing.pos.itemDiscounts">
        <TakenOff amount={totals.itemDiscounts} />
      </SummaryRow>
      <CartDiscountBox
        bill={bill}
        work={work}
        inputGuide="billing.pos.cart-discount-input"
        typeGuide="billing.pos.cart-discount-type"
      />
      <RedeemPointsPanel bill={bill} counter={work.loyalty} guide="billing.pos" />
      <GstRows totals={totals} guide="billing.pos" />
      <RoundOffRow bill={bill} work={work} />
    </section>
  );
}
