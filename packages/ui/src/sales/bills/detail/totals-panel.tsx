import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { taxSummaryByRate } from "#shared/documents/money.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useSgstLabel } from "#ui/data/sgst-label.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { DetailValue } from "#ui/kit/record/detail-line.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatAmount, formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { DocumentTotals } from "#ui/sales/document-totals.tsx";
import { BillBranchLine, BillCustomer, BillSeriesLine } from "./bill-facts.tsx";
import { BillDocumentDetails } from "./document-details.tsx";
import { gstModeText, halfRateText, isAboveZero } from "./figures.ts";
import { BillPayments } from "./payments.tsx";
import { BillReturnsSummary } from "./returns.tsx";
import { BalanceDueBox } from "./settlement.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

const gstModeOf = ({ taxPolicy, items }: BillDetailResponse) =>
  taxPolicy === "regular" ? gstModeText(items) : translate(`billing.taxPolicy.${taxPolicy}`);

/** Everything about a whole bill but its lines. */
export function BillTotalsPanel({ shown }: { shown: ShownBill }) {
  const { bill, returns } = shown;
  const { invoiceDate, dueDate } = bill;
  return (
    <>
      <BalanceDueBox bill={bill} />
      <DetailBlock label={translate("billing.pos.customer")}>
        <BillCustomer bill={bill} guide="billing.bills.exp-customer" />
        {!bill.customerId && <p className="text-ink-3">{translate("billing.bills.walkInSale")}</p>}
      </DetailBlock>
      <BillDocumentDetails bill={bill} />
      <DetailBlock label={translate("billing.bills.invoiceDetails")}>
        <DetailValue
          label={translate("billing.pos.date")}
          value={invoiceDate && formatDayMonthYear(invoiceDate)}
        />
        <DetailValue
          label={translate("billing.bills.fieldType")}
          value={translate("billing.bills.posInvoice")}
        />
        <BillBranchLine bill={bill} />
        <BillSeriesLine bill={bill} />
        <DetailValue label={translate("billing.bills.fieldBilledBy")} value={bill.billedByName} />
        <DetailValue label={translate("billing.bills.gstMode")} value={gstModeOf(bill)} />
        <DetailValue
          label={translate("billing.bills.dueDate")}
          value={dueDate && formatDayMonthYear(dueDate)}
        />
      </DetailBlock>
      <DetailBlock label={translate("billing.bills.taxTotals")}>
        <BillTotals bill={bill} />
      </DetailBlock>
      <BillPayments shown={shown} />
      <BillReturnsSummary returns={returns} />
    </>
  );
}

/** How the total of a bill comes about, with its GST rate by rate and the total on the plate. */
const BillTotals = ({ bill }: { bill: BillDetailResponse }) => (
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
