/*
 * Puts together the summary of one bill from top to bottom: balance due, facts, customer, document
 * details, items, totals, payments and returns. It keeps no state and loads nothing. Most parts
 * get the bare bill, but the payments need the whole shown record, because they must know whether
 * payments and returns could be read. Parts with nothing to say leave themselves out, so few
 * conditions stand here.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { ESTIMATE_ROUTES } from "#ui/paths/sales.ts";
import { billDay } from "#ui/sales/bills/bill-day.ts";
import { DocumentItems } from "#ui/sales/document-items.tsx";
import { DocumentTotals } from "#ui/sales/document-totals.tsx";
import { PlaceLink } from "#ui/session/place-link.tsx";
import { BillBranchLine, BillCustomer, BillSeriesLine } from "./bill-facts.tsx";
import { BillDocumentDetails } from "./document-details.tsx";
import { BillPayments } from "./payments.tsx";
import { BillReturnsSummary } from "./returns.tsx";
import { BalanceDueBox } from "./settlement.tsx";
import type { ShownBill } from "./use-bill-detail.ts";

/** A bill at a glance, beside the list. */
export function BillSummaryPane({ shown }: { shown: ShownBill }) {
  // The returns go on unfiltered: BillReturnsSummary shows voided ones too and leaves them out of
  // its sum itself.
  const { bill, returns } = shown;
  // The link needs both: the id for its address, the number for its text. With either one missing
  // the row is dropped.
  const { convertedFromEstimateId, convertedFromEstimateNumber } = bill;
  // The section of returns that the strip above the bill jumps to is drawn in this pane, which is
  // why the summary tab must be open before the page can scroll there.
  return (
    <>
      <BalanceDueBox bill={bill} />
      <DetailBlock label={translate("billing.bills.invoiceDetails")}>
        <DetailLine label={translate("billing.pos.date")}>
          {Object.values(billDay(bill)).join(" · ")}
        </DetailLine>
        <DetailLine label={translate("billing.pos.billType")}>
          {translate("billing.bills.posInvoice")}
        </DetailLine>
        <BillBranchLine bill={bill} />
        <BillSeriesLine bill={bill} />
        <DetailLine label={translate("billing.bills.statusLabel")}>
          {translate(`billing.bills.status.${bill.status}`)}
        </DetailLine>
        {convertedFromEstimateId && convertedFromEstimateNumber && (
          <DetailLine label={translate("billing.bills.fromEstimate")}>
            <PlaceLink
              to={ESTIMATE_ROUTES.estimate(convertedFromEstimateId)}
              {...guideId("billing.bills.summary-from-estimate")}
            >
              {convertedFromEstimateNumber}
            </PlaceLink>
          </DetailLine>
        )}
      </DetailBlock>
      <DetailBlock label={translate("billing.pos.customer")}>
        <BillCustomer bill={bill} guide="billing.bills.summary-customer" />
      </DetailBlock>
      <BillDocumentDetails bill={bill} />
      <DocumentItems items={bill.items} charges={bill.charges} />
      <div className="mb-4.5">
        <DocumentTotals document={bill} gst={translate("billing.pos.gst")} />
      </div>
      <BillPayments shown={shown} />
      <BillReturnsSummary returns={returns} />
    </>
  );
}
