/*
 * Shows what has arrived against an order, once as a block of receipts and once as part of its
 * activity. Both get their receipts from `useOrderDeliveries`, which joins the pages read so far
 * into one list, so counts and entries cover only what has been loaded. The activity adds the
 * trail of edits, and the timeline then runs from the oldest event to the newest.
 */
import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { PurchaseReceiptListItem } from "#shared/commerce/deliveries.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { editEntries } from "#ui/activity/edit-entries.ts";
import type { TimelineEntry } from "#ui/activity/entry.ts";
import { api } from "#ui/api/endpoints.ts";
import { useActivity } from "#ui/data/activity.ts";
import { usePages } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { CompleteActivity } from "../complete-activity.tsx";
import { DeliveryPaymentPill } from "../status-pills.tsx";
import { itemCountText } from "../texts.ts";

/** The deliveries against an order, as far as they have been read. */
export function useOrderDeliveries(order: PurchaseOrderResponse) {
  const list = usePages(api.purchasing.receiptsOn, order.id, {});
  // `data` is undefined until the first page is in, and `receipts` is then an empty array, so
  // callers can use its length without a check. Two pages of 20 and 5 receipts give a list of 25.
  return { ...list, receipts: list.data?.pages.flatMap(({ items }) => items) ?? [] };
}

export function OrderDeliveries({ order }: { order: PurchaseOrderResponse }) {
  const { receipts, ...list } = useOrderDeliveries(order);
  // The order's own lines tell of an arrival before the receipts have been read, so the block can
  // already stand there with its spinner. Quantities are turned into numbers first, because a text
  // such as "0" would be truthy.
  const hasArrived = order.lines.some(({ receivedQuantity }) => Number(receivedQuantity) > 0);
  // An order without arrivals shows no block at all, not even while its receipts are being read or
  // when reading them fails.
  if (!hasArrived && receipts.length === 0) return null;
  // The number added to this title counts the receipts loaded so far and grows with each further
  // page. It is left out at zero, so that no "(0)" appears during loading. In the same way a
  // failed read shows its message only while there are no receipts; those already read stay in
  // view.
  const title = translate("purchasing.detail.receipts");
  return (
    <div className="mb-4.5" {...guideId("purchasing.purchase-orders.detail-receipts")}>
      <DetailBlock label={receipts.length > 0 ? `${title} (${receipts.length})` : title}>
        {list.isPending && <Spinner size="sm" />}
        {list.error && receipts.length === 0 && <LoadFailed error={list.error} refetch={list.refetch} />}
        {receipts.map((receipt) => (
          <OrderReceipt key={receipt.id} receipt={receipt} />
        ))}
        <LoadMoreButton list={list} size="md" className="mt-2 w-full" />
      </DetailBlock>
    </div>
  );
}

/**
 * One receipt as a small row. The mark for a posted delivery depends on `journalEntryId` alone,
 * not on the payment status.
 */
function OrderReceipt({ receipt }: { receipt: PurchaseReceiptListItem }) {
  const { receiptNumber, paymentStatus, totalCost, receivedAt, lineCount, receivedByName, notes } = receipt;
  // A missing name or date is dropped before joining, so that no separator is left hanging.
  const facts = [formatDayMonthYear(receivedAt), itemCountText(lineCount), receivedByName];
  return (
    <div className="border-b border-line-soft py-1.5 last:border-b-0">
      <div className="flex items-center gap-2">
        <span className="input-mono min-w-0 truncate font-medium">{receiptNumber}</span>
        <DeliveryPaymentPill status={paymentStatus} />
        <span className="ml-auto font-medium">{formatRupees(totalCost)}</span>
      </div>
      <p className="text-label text-ink-3">{facts.filter(Boolean).join(" · ")}</p>
      {receipt.journalEntryId && (
        <p className="flex items-center gap-1 text-label text-success-ink">
          <Icon name="check" size={12} />
          {translate("purchasing.detail.posted")}
        </p>
      )}
      {notes && <p className="text-label whitespace-pre-line text-ink-2">{notes}</p>}
    </div>
  );
}

export function PurchaseOrderActivity({ order }: { order: PurchaseOrderResponse }) {
  // The activity reads the deliveries through the same hook as the block, so both take them from
  // the same request.
  const deliveries = useOrderDeliveries(order);
  // Only an edited order has a trail of its own.
  const trail = useActivity("purchase_order", order.editCount > 0 ? order.id : null);
  // Both readings are passed along with the entries, and the entries come as a function, so the
  // timeline is built only when it is called for. Until the trail is there, or when the order was
  // never edited, an empty list takes its place.
  return (
    <CompleteActivity
      readings={[deliveries, trail]}
      entries={() => orderTimeline(order, trail.data?.entries ?? [], deliveries.receipts)}
      guide="purchasing.purchase-orders.detail-activity"
    />
  );
}

/** What happened to an order: raised, then changed, then delivered. The trail and the deliveries come newest first. */
function orderTimeline(
  order: Pick<PurchaseOrderResponse, "createdByName" | "createdAt">,
  trail: readonly ActivityEntry[],
  receipts: readonly PurchaseReceiptListItem[],
): TimelineEntry[] {
  // The three groups are put one after another without sorting by `at`, so the sequence rests on
  // edits coming before deliveries. `toReversed` returns a copy, which turns the receipts oldest
  // first and leaves the list passed in as it was. Notes become a second detail only when there
  // are any.
  return [
    {
      tone: "green",
      title: translate("purchasing.activity.created"),
      actor: order.createdByName,
      at: order.createdAt,
    },
    ...editEntries(trail, translate("purchasing.activity.edited")),
    ...receipts.toReversed().map((receipt) => ({
      tone: "green" as const,
      title: translate("purchasing.activity.received"),
      details: [
        [receipt.receiptNumber, itemCountText(receipt.lineCount), formatRupees(receipt.totalCost)].join(
          " · ",
        ),
        ...(receipt.notes ? [receipt.notes] : []),
      ],
      actor: receipt.receivedByName,
      at: receipt.receivedAt,
    })),
  ];
}
