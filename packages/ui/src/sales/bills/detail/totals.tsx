import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { billDiscountSummary, taxSummaryByRate } from "#shared/documents/money.ts";
import { billDiscountLabel } from "#ui/data/bill-texts.ts";
import { useSgstLabel } from "#ui/data/sgst-label.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/figures/plate.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { formatAmount, formatQty, formatRupees, isZeroAmount } from "#ui/lib/money-format.ts";
import { halfRateText, isAboveZero } from "./figures.ts";

/** How the total of a bill comes about; `byRate` has its GST rate by rate, and the total on the plate. */
export function BillTotals({ bill, byRate = false }: { bill: BillDetailResponse; byRate?: boolean }) {
  const { subtotal, discount } = billDiscountSummary(bill);
  return (
    <>
      <FigureRow label={translate("billing.pos.subtotal")} amount={formatRupees(subtotal)} />
      {isAboveZero(discount) && (
        <FigureRow label={billDiscountLabel(bill)} amount={`-${formatRupees(discount)}`} />
      )}
      {byRate ? (
        <TaxRows bill={bill} />
      ) : (
        <FigureRow label={translate("billing.pos.gst")} amount={formatRupees(bill.taxAmount)} />
      )}
      {!isZeroAmount(bill.roundOff) && (
        <FigureRow label={translate("billing.pos.roundOff")} amount={formatRupees(bill.roundOff)} />
      )}
      {byRate ? (
        <Plate
          inline
          className="mt-2"
          label={translate("billing.pos.total")}
          amount={formatAmount(bill.total)}
        />
      ) : (
        <FigureRow isSum label={translate("billing.pos.total")} amount={formatRupees(bill.total)} />
      )}
    </>
  );
}

function TaxRows({ bill: { items, charges, supplyKind } }: { bill: BillDetailResponse }) {
  const sgst = useSgstLabel(translate("billing.bills.sgst"));
  return taxSummaryByRate([...items, ...charges], supplyKind)
    .filter(({ taxAmount }) => isAboveZero(taxAmount))
    .map(({ gstRate, igst, cgst, sgst: stateTax }) => {
      if (supplyKind === "inter") {
        const label = `${translate("billing.bills.igst")} ${formatQty(gstRate)}%`;
        return <FigureRow key={gstRate} label={label} amount={formatRupees(igst)} />;
      }
      const half = `${halfRateText(gstRate)}%`;
      return (
        <div key={gstRate}>
          <FigureRow label={`${translate("billing.bills.cgst")} ${half}`} amount={formatRupees(cgst)} />
          <FigureRow label={`${sgst} ${half}`} amount={formatRupees(stateTax)} />
        </div>
      );
    });
}
