/*
 * Lays out one bill as a run of blocks, from the balance due down to payments and returns.
 * BillTotalsPanel splits shown into bill and returns; BillPayments alone receives the whole of
 * shown. BillTotals hands DocumentTotals the bill with two ready-made pieces: the tax rows and the
 * plate with the total. TaxRows works out its rows from the bill's items and charges at each
 * render, while the total on the plate is read from the bill.
 */
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { taxSummaryByRate } from "#shared/documents/money.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useSgstLabel } from "#ui/data/sgst-label.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Plate } from "#ui/kit/plate/plate.tsx";
import { DetailFacts } from "#ui/kit/record/detail-line.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatAmount, formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { DocumentTotals } from "#ui/sales/document-totals.tsx";
import { BillBranchLine, BillCustomer, BillSeriesLine, billReferences } from "./bill-facts.tsx";
import { BillDocumentDetails } from "./document-details.tsx";
import { gstModeText, halfRateText, isAboveZero } from "./figures.ts";
import { BillPayments } from "./payments.tsx";
import { BillReturnsSummary } from "./returns.tsx";
import { BalanceDueBox } from "./settlement.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

/**
 * Only the regular policy has its mode read from the items. Any other policy is looked up by its
 * own name under billing.taxPolicy, so a new policy needs a text there.
 */
const gstModeOf = ({ taxPolicy, items }: BillDetailResponse) =>
  taxPolicy === "regular" ? gstModeText(items) : translate(`billing.taxPolicy.${taxPolicy}`);

/** Everything about a whole bill but its lines. */
export function BillTotalsPanel({ shown }: { shown: ShownBill }) {
  const { bill, returns } = shown;
  // Either date may be absent. The && below then hands on the empty value as it is, so
  // formatDayMonthYear is called only with a date.
  const { invoiceDate, dueDate } = bill;
  // The walk-in line hangs on customerId alone: a sale with no linked customer gets it, whatever
  // BillCustomer shows above it.
  return (
    <>
      <BalanceDueBox bill={bill} />
      <DetailBlock label={translate("billing.pos.customer")}>
        <BillCustomer bill={bill} guide="billing.bills.exp-customer" />
        {!bill.customerId && <p className="text-ink-3">{translate("billing.bills.walkInSale")}</p>}
      </DetailBlock>
      <BillDocumentDetails bill={bill} />
      <DetailBlock
        label={translate("billing.bills.invoiceDetails")}
        facts={[
          ["billing.pos.date", invoiceDate && formatDayMonthYear(invoiceDate)],
          ["words.type", translate("billing.bills.posInvoice")],
        ]}
      >
        <BillBranchLine bill={bill} />
        <BillSeriesLine bill={bill} />
        <DetailFacts
          of={[
            ["billing.bills.fieldBilledBy", bill.billedByName],
            ["billing.bills.gstMode", gstModeOf(bill)],
            ["billing.edit.field.dueDate", dueDate && formatDayMonthYear(dueDate)],
            ...billReferences(bill),
          ]}
        />
      </DetailBlock>
      <DetailBlock label={translate("billing.invoice.taxAndTotals")}>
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

/**
 * With tax at rates 5 and 18, an inter supply gives two rows and any other supply two pairs. If no
 * rate bears tax, the list is empty and no row is drawn.
 */
function TaxRows({ bill: { items, charges, supplyKind } }: { bill: BillDetailResponse }) {
  // A hook, so it runs before the supply kind is looked at, even though inter rows never use the
  // label.
  const sgst = useSgstLabel(translate("billing.pos.sgst"));
  // Charges are taxed along with the items, so both go into one summary. gstRate serves as the
  // React key below, which needs each rate to come up once.
  return taxSummaryByRate([...items, ...charges], supplyKind)
    .filter(({ taxAmount }) => isAboveZero(taxAmount))
    .map(({ gstRate, igst, cgst, sgst: stateTax }) => {
      // An inter supply bears one tax, IGST, at the full rate.
      if (supplyKind === "inter") {
        const label = `${translate("billing.pos.igst")} ${formatQty(gstRate)}%`;
        return <FigureRow key={gstRate} label={label} amount={formatRupees(igst)} />;
      }
      // Otherwise the rate is split evenly: 18 is labelled as 9 for CGST and 9 for SGST. The
      // amounts come from the summary and are not halved here.
      const half = `${halfRateText(gstRate)}%`;
      return (
        <div key={gstRate}>
          <FigureRow label={`${translate("billing.pos.cgst")} ${half}`} amount={formatRupees(cgst)} />
          <FigureRow label={`${sgst} ${half}`} amount={formatRupees(stateTax)} />
        </div>
      );
    });
}
