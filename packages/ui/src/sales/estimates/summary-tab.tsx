/*
 * Lays out the summary of one estimate: its dates, status and salesperson, the invoice it became,
 * the customer, the items and the totals. All but the salesperson's name comes with the estimate;
 * the name is read by id. The label of the tax total is worked out from the rates of items and
 * charges together.
 */
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { PlaceLink } from "#ui/session/place-link.tsx";
import { DocumentItems } from "../document-items.tsx";
import { DocumentTotals } from "../document-totals.tsx";
import { formatDateOrDash } from "./estimate.ts";

export function EstimateSummaryTab({ estimate }: { estimate: EstimateDetailResponse }) {
  const { salespersonId, convertedBillId, convertedBillNumber, customerName, customerPhone, items } =
    estimate;
  // Until the name has been read this is undefined, and the salesperson fact is passed without a
  // value.
  const salesperson = useRead(api.salespersons.get, salespersonId).data?.name;
  return (
    <>
      <DetailBlock
        label={translate("estimates.drawer.details")}
        facts={[
          ["estimates.drawer.estimateDate", formatDateOrDash(estimate.estimateDate)],
          ["estimates.list.colValid", formatDateOrDash(estimate.validUntil)],
          ["words.status", translate(`estimates.status.${estimate.status}`)],
          ["words.salesperson", salesperson],
        ]}
      >
        {convertedBillId && convertedBillNumber && (
          <DetailLine label={translate("estimates.drawer.convertedInvoice")}>
            <PlaceLink
              to={BILLING_ROUTES.bill(convertedBillId)}
              {...guideId("estimates.estimate-list.summary-invoice-link")}
            >
              {convertedBillNumber}
            </PlaceLink>
          </DetailLine>
        )}
      </DetailBlock>
      <DetailBlock label={translate("billing.pos.customer")}>
        <p className="font-medium">{customerName || translate("estimates.list.walkin")}</p>
        {customerPhone && <p className="text-ink-2">{customerPhone}</p>}
      </DetailBlock>
      <DocumentItems items={items} charges={estimate.charges} />
      <DocumentTotals document={estimate} gst={gstLabel([...items, ...estimate.charges])} />
    </>
  );
}

/** "GST (5%)" where every line has that rate. */
export function gstLabel(lines: readonly { gstRate: string }[]): string {
  // Rates are compared as numbers, so "5" and "5.00" count as one. Lines at 5, 5 and 5 leave
  // `rate` at 5 and `others` empty; lines at 5 and 18 leave 18 in `others`.
  const [rate, ...others] = new Set(lines.map(({ gstRate }) => Number(gstRate)));
  const label = translate("billing.pos.gst");
  // Mixed rates and an empty list both give the plain label. The test is for undefined, not for a
  // falsy rate, so that a shared rate of 0 is still named.
  return rate === undefined || others.length > 0 ? label : `${label} (${formatQty(rate)}%)`;
}
