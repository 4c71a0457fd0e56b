import type { ReactNode } from "react";
import { Link } from "react-router";
import type {
  PurchaseReceiptListItem,
  PurchaseReceiptResponse,
  ReceiptLineResponse,
} from "#shared/commerce/deliveries.ts";
import { computedPaise, lineGrossPaise, type Paise, sumPaise, toRupees } from "#shared/money/paise.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useDeliveryReturns } from "#ui/data/purchasing-returns.ts";
import { useModels } from "#ui/goods/use-models.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { FigureRow } from "#ui/kit/record/figure-row.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { ReceiptAttachmentsList } from "../attachments.tsx";
import { GoodsRow } from "../goods-row.tsx";
import { usePurchaseItemOpener } from "../use-purchase-item-opener.ts";

export const lineValue = ({
  quantityReceived,
  unitCost,
}: Pick<ReceiptLineResponse, "quantityReceived" | "unitCost">) => lineGrossPaise(quantityReceived, unitCost);

interface PurchaseReceiptSummaryProps {
  receipt: PurchaseReceiptResponse;
  listing: PurchaseReceiptListItem | null;
  supplierCard: ReactNode;
}

/** A delivery to read. */
export function PurchaseReceiptSummary({ receipt, listing, supplierCard }: PurchaseReceiptSummaryProps) {
  const { openItem, dialog } = usePurchaseItemOpener();
  const keepsFiles = useEditionCapability("cloudFiles");
  const { lines } = receipt;
  const modelOf = useModels(lines);
  // The lines stand as on the supplier's invoice, which may count the GST in.
  const written = sumPaise(lines.map(lineValue));
  const value = listing ? computedPaise(listing.totalCost) : written;
  return (
    <>
      <DeliveryDetails receipt={receipt} listing={listing} />
      <DetailBlock label={translate("words.supplier")}>{supplierCard}</DetailBlock>
      <DetailBlock label={`${translate("purchases.detail.items")} (${lines.length})`}>
        {lines.map((line) => (
          <GoodsRow
            key={line.id}
            name={line.name}
            model={modelOf(line)}
            itemId={line.itemId}
            onOpen={openItem}
            value={formatRupees(toRupees(lineValue(line)))}
          >
            {formatQty(line.quantityReceived)} {unitShortLabel(line.unit)} × {formatRupees(line.unitCost)}
          </GoodsRow>
        ))}
      </DetailBlock>
      <FigureRow
        isSum
        label={translate(value < written ? "purchases.detail.valueWithoutGst" : "purchases.detail.value")}
        amount={formatRupees(toRupees(value))}
      />
      <ReceiptReturns receiptId={receipt.id} value={value} />
      {listing && (
        <div className="mt-2 border-t border-line pt-1">
          <FigureRow
            label={translate("purchases.detail.payable")}
            amount={formatRupees(listing.amountPayable)}
            className="text-title font-semibold"
          />
          <FigureRow label={translate("purchases.detail.paid")} amount={formatRupees(listing.amountPaid)} />
          <FigureRow
            label={translate("purchases.detail.balance")}
            amount={formatRupees(listing.amountDue)}
            className={Number(listing.amountDue) > 0 ? "font-medium text-danger-ink" : undefined}
          />
        </div>
      )}
      {keepsFiles && (
        <div className="mt-3 border-t border-line pt-3">
          <ReceiptAttachmentsList receiptId={receipt.id} />
        </div>
      )}
      {dialog}
    </>
  );
}

function DeliveryDetails({ receipt, listing }: Omit<PurchaseReceiptSummaryProps, "supplierCard">) {
  const { purchaseOrderId, notes } = receipt;
  const further = [
    ["supplierInvoice", receipt.supplierInvoiceNumber],
    ["invoiceDate", formatDayMonthYear(receipt.supplierInvoiceDate)],
    ["taxType", translate(`purchasing.taxType.${receipt.taxType}`)],
    ["lrNumber", receipt.lrNumber],
    ["shippingAddress", receipt.shippingAddress],
    ["receivedBy", listing?.receivedByName],
  ] as const;
  const order = purchaseOrderId ? (
    <Link to={PURCHASE_ORDER_ROUTES.edit(purchaseOrderId)}>{receipt.poNumber}</Link>
  ) : (
    <span className="text-ink-3">{translate("purchases.noOrder")}</span>
  );
  return (
    <DetailBlock
      label={translate("purchases.detail.delivery")}
      facts={[
        ["purchases.detail.receivedOn", formatDayMonthYear(receipt.receivedAt)],
        ["purchases.detail.order", order],
        ...further.map(([name, text]) => text && ([`purchases.detail.${name}`, text] as const)),
      ]}
    >
      {notes && <p className="mt-1 border-l-2 border-line-strong pl-3 whitespace-pre-line">{notes}</p>}
    </DetailBlock>
  );
}

/** What went back of a delivery, and what is left of its value. */
function ReceiptReturns({ receiptId, value }: { receiptId: string; value: Paise }) {
  const canView = usePermission("purchasing.return.view");
  const reading = useDeliveryReturns(receiptId, canView);
  const { data = [], error, refetch } = reading;
  if (error && !reading.data) {
    return <LoadFailed error={error} refetch={refetch} title={translate("purchaseReturns.loadError")} />;
  }
  const returns = data.filter(({ status }) => status === "issued");
  if (returns.length === 0) return null;
  const returned = sumPaise(returns.map((goods) => computedPaise(goods.receiptValue || goods.subtotal)));
  return (
    <div className="mt-3" {...guideId("purchasing.purchases.detail-returns")}>
      <h3 className="font-semibold">{translate("purchases.detail.returns")}</h3>
      {returns.map((goods) => (
        <FigureRow
          key={goods.id}
          label={`${goods.returnNumber} · ${formatDayMonthYear(goods.returnDate)}`}
          amount={`-${formatRupees(goods.receiptValue || goods.subtotal)}`}
        />
      ))}
      <FigureRow
        label={translate("purchases.detail.returned")}
        amount={`-${formatRupees(toRupees(returned))}`}
      />
      <FigureRow
        isSum
        label={translate("purchases.detail.netValue")}
        amount={formatRupees(toRupees(value - returned))}
      />
    </div>
  );
}
