/*
 * Builds the history of one delivery from three sources: the delivery itself, the returns made
 * against it and the trail of its edits. The component starts the reads and passes them to
 * CompleteActivity, which asks for the entries only when no read has failed or is still loading.
 * Each source is turned into timeline entries, and these are sorted together at the end.
 */
import type { ActivityEntry } from "#shared/accounting/activity-log.ts";
import type { PurchaseReceiptListItem, PurchaseReceiptResponse } from "#shared/commerce/deliveries.ts";
import type { PurchaseReturnListItem } from "#shared/commerce/purchase-returns.ts";
import { editEntries } from "#ui/activity/edit-entries.ts";
import { oldestFirst, type TimelineEntry } from "#ui/activity/entry.ts";
import { useActivity } from "#ui/data/activity.ts";
import { useDeliveryReturns } from "#ui/data/purchasing-returns.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CompleteActivity } from "../complete-activity.tsx";

interface PurchaseReceiptActivityProps {
  receipt: PurchaseReceiptResponse;
  /**
   * Used only for the name of who received the goods; when null, that entry names nobody.
   */
  listing: PurchaseReceiptListItem | null;
}

export function PurchaseReceiptActivity({ receipt, listing }: PurchaseReceiptActivityProps) {
  // Handed to the read of the returns as its second argument. Where that read holds no data, the
  // timeline is built with an empty list of returns.
  const seesReturns = usePermission("purchasing.return.view");
  const returns = useDeliveryReturns(receipt.id, seesReturns);
  // Only an edited delivery has a trail of its own.
  const trail = useActivity("purchase_receipt", receipt.editCount > 0 ? receipt.id : null);
  return (
    <CompleteActivity
      readings={[returns, trail]}
      entries={() => receiptTimeline(receipt, listing, returns.data ?? [], trail.data?.entries ?? [])}
      guide="purchasing.purchases.detail-activity"
    />
  );
}

const withNumber = (key: TextKey, number: string) => translate(key, { number });

/** What happened to a delivery, oldest first. */
function receiptTimeline(
  receipt: PurchaseReceiptResponse,
  listing: Pick<PurchaseReceiptListItem, "receivedByName"> | null,
  returns: readonly PurchaseReturnListItem[],
  trail: readonly ActivityEntry[],
): TimelineEntry[] {
  // All three are optional details of the first entry: an empty one adds no line, so a delivery
  // without them shows only its title.
  const { poNumber, supplierInvoiceNumber, notes } = receipt;
  const entries: TimelineEntry[] = [
    {
      tone: "green",
      title: translate("purchases.activity.received"),
      details: [
        ...(poNumber ? [withNumber("purchases.activity.against", poNumber)] : []),
        ...(supplierInvoiceNumber
          ? [withNumber("purchases.activity.supplierInvoice", supplierInvoiceNumber)]
          : []),
        ...(notes ? [notes] : []),
      ],
      actor: listing?.receivedByName ?? null,
      at: receipt.receivedAt,
    },
    ...returns.flatMap(returnEntries),
    ...editEntries(trail, translate("purchases.activity.edited")),
  ];
  // Sorted last, because the entries above are grouped by source and not by time: an edit may lie
  // between two returns.
  return oldestFirst(entries);
}

/**
 * Gives one entry for a standing return and two for a voided one. Voiding does not take the first
 * away, as the goods were still returned at that time; each entry carries its own moment, so other
 * events may end up between them.
 */
function returnEntries(goods: PurchaseReturnListItem): TimelineEntry[] {
  const { returnNumber, total, reason, createdAt, voidedAt, voidReason } = goods;
  const issued: TimelineEntry = {
    tone: "amber",
    title: withNumber("purchases.activity.returned", returnNumber),
    details: [formatRupees(total), reason],
    actor: null,
    at: createdAt,
  };
  if (!voidedAt) return [issued];
  return [
    issued,
    {
      tone: "gray",
      title: withNumber("purchases.activity.returnVoided", returnNumber),
      details: voidReason ? [voidReason] : [],
      actor: null,
      at: voidedAt,
    },
  ];
}
