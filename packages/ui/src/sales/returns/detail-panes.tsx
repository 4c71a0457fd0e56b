/*
 * Draws the two panes of a return's detail view from one ReturnResponse. The summary pane formats
 * amounts that arrive already computed and leaves out rows that would be zero, so no money is
 * calculated here. The activity pane turns the same record, plus the trail of edits it reads for
 * an edited return, into timeline entries. Both panes word the refund through refundLabel, so the
 * totals and the timeline name it alike.
 */
import { Link } from "react-router";
import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { ActivityList } from "#ui/activity/activity-list.tsx";
import { editEntries } from "#ui/activity/edit-entries.ts";
import type { TimelineEntry } from "#ui/activity/entry.ts";
import { useActivity } from "#ui/data/activity.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees, formatUnitPrice, isZeroAmount } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { DocumentItem } from "../document-items.tsx";

/**
 * The invoice number decides the second block: without one, the open-invoice text stands alone,
 * with neither link nor customer name. An invoice without a customer name is shown as a walk-in.
 * The replacement row needs both the id and the number of the new bill. The number in the items
 * heading counts lines, not units: two lines of 5 pieces each read as (2).
 */
export function ReturnSummaryPane({ goods }: { goods: ReturnResponse }) {
  const { note, billNumber, rebillBillId, rebillBillNumber, lines } = goods;
  // Any refund method other than "credit" is worded as cash.
  const isCredit = goods.refundMethod === "credit";
  // The hook runs once for all lines and gives back a lookup, because a hook may not be called
  // inside the map over the lines below.
  const modelOf = useModels(lines);
  return (
    <>
      <DetailBlock
        label={translate("returns.detail.details")}
        facts={[
          ["returns.detail.date", formatDayMonthYear(goods.returnDate)],
          ["returns.detail.reason", translate(`returns.compose.reasons.${goods.reason}`)],
          ["returns.detail.refundMode", translate(`billing.pos.method.${isCredit ? "credit" : "cash"}`)],
        ]}
      >
        {note && <p className="mt-1 border-l-2 border-line-strong pl-3 whitespace-pre-line">{note}</p>}
      </DetailBlock>
      <DetailBlock label={translate("returns.detail.againstInvoice")}>
        {billNumber ? (
          <>
            <Link to={BILLING_ROUTES.bill(goods.billId)} {...guideId("returns.return-detail.invoice-link")}>
              {billNumber}
            </Link>{" "}
            · {goods.customerName || translate("words.walkIn")}
          </>
        ) : (
          <p className="text-ink-3">{translate("returns.detail.openInvoice")}</p>
        )}
        {rebillBillId && rebillBillNumber && (
          <DetailLine label={translate("returns.detail.replacedBy")}>{rebillBillNumber}</DetailLine>
        )}
      </DetailBlock>
      <DetailBlock label={`${translate("returns.detail.items")} (${lines.length})`}>
        {lines.map((line) => (
          <DocumentItem
            key={line.id}
            line={line}
            model={modelOf(line)}
            notes={[`₹${formatUnitPrice(line.unitPrice)}`]}
          />
        ))}
      </DetailBlock>
      <ReturnTotals goods={goods} />
    </>
  );
}

/**
 * Two wordings cover every refund method: "credit" is credited, anything else is refunded.
 */
const refundLabel = ({ refundMethod }: ReturnResponse) =>
  translate(refundMethod === "credit" ? "returns.detail.credited" : "returns.detail.refunded");

/** What the credit note comes to, and where the money went. */
function ReturnTotals({ goods }: { goods: ReturnResponse }) {
  // A round-off that is undefined is read as "0", which hides its row just as a real zero does.
  // The discount and the part applied to the invoice are hidden at zero too, while subtotal, GST,
  // total and refund are shown whatever they come to.
  const { afterTaxDiscount, roundOff = "0", appliedToInvoice, refunded } = goods;
  return (
    <>
      <FigureRow label={translate("returns.detail.subtotal")} amount={formatRupees(goods.subtotal)} />
      <FigureRow label={translate("returns.detail.gst")} amount={formatRupees(goods.taxAmount)} />
      {!isZeroAmount(afterTaxDiscount) && (
        <FigureRow
          label={translate("billing.pos.discountAfterTax")}
          amount={`-${formatRupees(afterTaxDiscount)}`}
        />
      )}
      {!isZeroAmount(roundOff) && (
        <FigureRow label={translate("billing.pos.roundOff")} amount={formatRupees(roundOff)} />
      )}
      <FigureRow isSum label={translate("returns.detail.total")} amount={`-${formatRupees(goods.total)}`} />
      {!isZeroAmount(appliedToInvoice) && (
        <FigureRow label={translate("returns.detail.applied")} amount={formatRupees(appliedToInvoice)} />
      )}
      <FigureRow label={refundLabel(goods)} amount={formatRupees(refunded)} />
      {goods.creditAllocations.map(({ billId, billNumber, amount }) => (
        <div key={billId} className="pl-3">
          <FigureRow
            label={translate("returns.detail.settled", { ref: billNumber ?? "-" })}
            amount={formatRupees(amount)}
          />
        </div>
      ))}
    </>
  );
}

/** What happened to a return, oldest first. `trail` are its edits, newest first. */
function returnTimeline(goods: ReturnResponse, trail: readonly ActivityEntry[]): TimelineEntry[] {
  // Nothing sorts these entries by time: their order is the order in which they are put in. The
  // issue comes first, the edits follow, and a cancellation is added last.
  const entries: TimelineEntry[] = [
    {
      tone: "green",
      title: translate("returns.detail.actIssued"),
      details: [
        ...goods.lines.map(
          (line) => `${line.itemName} × ${formatQty(line.quantity)} ${unitShortLabel(line.uom)}`,
        ),
        `${refundLabel(goods)}: ${formatRupees(goods.refunded)}`,
      ],
      actor: goods.createdByName,
      at: goods.createdAt,
    },
    ...editEntries(trail, translate("returns.detail.actEdited")),
  ];
  // The void time alone decides whether there is a cancellation entry. A missing or empty reason
  // gives an empty list of details, not a blank line.
  if (goods.voidedAt) {
    entries.push({
      tone: "gray",
      title: translate("returns.detail.actCancelled"),
      details: goods.voidReason ? [goods.voidReason] : [],
      actor: goods.voidedByName,
      at: goods.voidedAt,
    });
  }
  return entries;
}

/**
 * The hook has to run on every render, so a return without edits passes null in place of its id:
 * an editCount of 0 gives null, 2 gives goods.id. Until the trail has been read, or if that fails,
 * the empty list stands in and the issue and cancellation entries still show.
 */
export function ReturnActivityPane({ goods }: { goods: ReturnResponse }) {
  // Only an edited return has a trail of its own.
  const trail = useActivity("sales_return", goods.editCount > 0 ? goods.id : null).data?.entries ?? [];
  return <ActivityList entries={returnTimeline(goods, trail)} />;
}
