import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { PurchaseReceiptListItem } from "#shared/commerce/goods-receipts.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { editEntries } from "#ui/activity/edit-entries.ts";
import type { TimelineEntry } from "#ui/activity/entry.ts";
import { useActivity } from "#ui/data/activity.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { CompleteActivity } from "../complete-activity.tsx";
import { itemCountText } from "../texts.ts";
import { useOrderReceipts } from "./deliveries.tsx";

export function PurchaseOrderActivity({ order }: { order: PurchaseOrderResponse }) {
  const deliveries = useOrderReceipts(order);
  // Only an edited order has a trail of its own.
  const trail = useActivity("purchase_order", order.editCount > 0 ? order.id : null);
  return (
    <CompleteActivity
      readings={[deliveries, trail]}
      entries={() => orderTimeline(order, trail.data?.entries ?? [], deliveries.receipts)}
      guide="purchasing.purchase-orders.detail-activity"
    />
  );
}

/** What happened to an order: raised, then changed, then delivered. The trail and the receipts come newest first. */
function orderTimeline(
  order: Pick<PurchaseOrderResponse, "createdByName" | "createdAt">,
  trail: readonly ActivityEntry[],
  receipts: readonly PurchaseReceiptListItem[],
): TimelineEntry[] {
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
