/*
 * Shows how a bill's total is made up. BillTotals passes the bill to DocumentTotals together with
 * its tax rows and a plate that carries bill.total as stored. TaxRows derives the rows from items,
 * charges and supply kind, so the bill must come with all three.
 */
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { taxSummaryByRate } from "#shared/documents/money.ts";
import { useSgstLabel } from "#ui/data/sgst-label.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { formatAmount, formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { DocumentTotals } from "#ui/sales/document-totals.tsx";
import { halfRateText, isAboveZero } from "./figures.ts";

/** How the total of a bill comes about, with its GST rate by rate and the total on the plate. */
export const BillTotals = ({ bill }: { bill: BillDetailResponse }) => (
  <DocumentTotals
    document={bill}
    gst={<TaxRows bill={bill} />}
    total={
      <Plate
        inline
        className="mt-2"
        label={translate("billing.pos.total")}
        amount={formatAmount(bill.total)}
      />
    }
  />
);

/**
 * Rates whose tax is not above zero are dropped, so a bill without tax yields no rows.
 */
function TaxRows({ bill: { items, charges, supplyKind } }: { bill: BillDetailResponse }) {
  // Called ahead of any branch to keep the hook order fixed. The name is taken by the label, hence
  // stateTax for the amount below.
  const sgst = useSgstLabel(translate("billing.bills.sgst"));
  return taxSummaryByRate([...items, ...charges], supplyKind)
    .filter(({ taxAmount }) => isAboveZero(taxAmount))
    .map(({ gstRate, igst, cgst, sgst: stateTax }) => {
      // One IGST row at the full rate, against a CGST and SGST pair for any other supply.
      if (supplyKind === "inter") {
        const label = `${translate("billing.bills.igst")} ${formatQty(gstRate)}%`;
        return <FigureRow key={gstRate} label={label} amount={formatRupees(igst)} />;
      }
      // Both halves share this text: a rate of 18 reads as 9 on each row.
      const half = `${halfRateText(gstRate)}%`;
      return (
        <div key={gstRate}>
          <FigureRow label={`${translate("billing.bills.cgst")} ${half}`} amount={formatRupees(cgst)} />
          <FigureRow label={`${sgst} ${half}`} amount={formatRupees(stateTax)} />
        </div>
      );
    });
}
