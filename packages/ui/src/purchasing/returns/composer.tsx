import { type ReactNode, useState } from "react";
import { Navigate, useParams, useSearchParams } from "react-router";
import type { PurchaseReturnResponse, ReturnableReceipt } from "#shared/commerce/purchase-returns.ts";
import { type MilliUnits, sumPaise, toRupees } from "#shared/money/paise.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { useFreshPurchaseReturn } from "#ui/data/purchasing-returns.ts";
import { readOf } from "#ui/data/reads.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { useRouteSidebarDefault } from "#ui/frame/sidebar-store.ts";
import { type EarlyScans, PendingGoods } from "#ui/goods/early-scans.tsx";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useScannedBack } from "#ui/goods/use-scanned-back.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { ReturnLineTable, type ScannedLine } from "#ui/kit/record/return-line-table.tsx";
import { useCompleteShortcuts } from "#ui/kit/shortcuts/completion.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { withoutKeys } from "#ui/lib/without-keys.ts";
import { PURCHASE_RETURN_ROUTES, RETURN_RECEIPT_PARAM } from "#ui/paths/purchasing.ts";
import {
  everythingBack,
  goodsValue,
  isEveryLineChosen,
  leftFor,
  returnableOf,
  withQuantity,
  withScanned,
} from "./quantities.ts";
import { PurchaseReturnSummaryPanel } from "./summary-panel.tsx";
import { type PurchaseReturnForm, usePurchaseReturnForm } from "./use-return-form.ts";

/** Sends goods of a delivery back, or changes a debit note that was issued. */
export function PurchaseReturnComposer({ edit }: { edit?: PurchaseReturnResponse }) {
  const [params] = useSearchParams();
  const receiptId = edit?.purchaseReceiptId ?? params.get(RETURN_RECEIPT_PARAM);
  const {
    row: receipt,
    error,
    retry,
  } = useFresh(readOf(api.purchaseReturns.returnable, receiptId, edit?.id));
  const [early] = useState<EarlyScans>([]);
  useHideBanners();
  useRouteSidebarDefault(true);
  usePageHeader({
    title: edit ? editTitle(edit) : translate("purchaseReturns.composeTitle"),
    pill: receipt?.receiptNumber,
    backTo: PURCHASE_RETURN_ROUTES.list,
  });
  if (!receiptId) return <Navigate replace to={PURCHASE_RETURN_ROUTES.list} />;
  if (error) return <DetailPending error={error} refetch={retry} />;
  if (!receipt) return <PendingGoods early={early} />;
  return <OpenComposer key={receipt.purchaseReceiptId} read={receipt} edited={edit} early={early} />;
}

interface OpenComposerProps {
  read: ReturnableReceipt;
  edited: PurchaseReturnResponse | undefined;
  early: EarlyScans;
}

function OpenComposer({ read, edited, early }: OpenComposerProps) {
  // Later readings count this debit note already.
  const [receipt] = useState(read);
  const form = usePurchaseReturnForm(receipt, edited);
  const scanned = useScannedBack({
    ...form,
    quantities: form.values.quantities,
    early,
    takeBack: (quantities, found) => withScanned(receipt.lines, quantities, found),
  });
  const save = useGoodsSave(scanned, form.save, form.isBusy);
  useCompleteShortcuts(() => save("save"));
  return (
    <div ref={form.frame} className="flex min-h-0 flex-1">
      <div className="flex min-w-0 flex-1 flex-col">
        <DeliveryHeader receipt={receipt} />
        {receipt.lines.some((line) => returnableOf(line) > 0n) ? (
          <PurchaseReturnLines form={form} scanned={scanned.scanned} />
        ) : (
          <ListNotice icon="salesReturn" title={translate("purchaseReturns.allReturned")} />
        )}
      </div>
      <PurchaseReturnSummaryPanel form={form} onSave={() => save("save")} />
    </div>
  );
}

/** In which delivery the goods came. */
function DeliveryHeader({ receipt }: { receipt: ReturnableReceipt }) {
  const { receiptNumber, supplierName, receivedAt, lines } = receipt;
  const value = sumPaise(lines.map((line) => goodsValue(line, line.quantityReceived)));
  return (
    <header className="flex flex-none items-center gap-3 border-b border-line px-4 py-2">
      <Icon name="salesReturn" size={24} className="text-ink-3" />
      <div className="min-w-0 flex-1">
        <h2 className="truncate text-read font-semibold">
          {receiptNumber} - {supplierName ?? "-"}
        </h2>
        <p className="truncate text-label text-ink-3">
          {formatDayMonthYear(receivedAt)} ·{" "}
          {pluralize(
            lines.length,
            translate("purchaseReturns.deliveryItem"),
            translate("purchaseReturns.deliveryItems"),
          )}
        </p>
      </div>
      <div className="text-right">
        <p className="text-read font-semibold">{formatRupees(toRupees(value))}</p>
        <p className="text-label text-ink-3">{translate("purchaseReturns.deliveryValue")}</p>
      </div>
    </header>
  );
}

/** Opens an issued debit note for editing, or says why it stays as it is. */
export function PurchaseReturnEditRoute() {
  const { returnId } = useParams();
  const { row, error, retry } = useFreshPurchaseReturn(returnId ?? "");
  // Later readings leave what is being typed alone.
  const [opened, setOpened] = useState(row);
  if (row && !opened) setOpened(row);
  if (!opened) {
    return (
      <WithoutForm title={translate("purchaseReturns.title")}>
        <DetailPending error={error} refetch={retry} />
      </WithoutForm>
    );
  }
  const { goods, editability } = opened;
  const { editBlockedReason } = editability;
  if (editBlockedReason) {
    return (
      <WithoutForm title={editTitle(goods)}>
        <ListNotice icon="ban" title={translate(`purchaseReturns.editBlocked.${editBlockedReason}`)} />
      </WithoutForm>
    );
  }
  return <PurchaseReturnComposer edit={goods} />;
}

const editTitle = ({ returnNumber }: PurchaseReturnResponse) =>
  translate("purchaseReturns.composeEditTitle", { number: returnNumber });

/** Why there is no form, and the way back to the list. */
function WithoutForm({ title, children }: { title: string; children: ReactNode }) {
  usePageHeader({ title, backTo: PURCHASE_RETURN_ROUTES.list });
  return children;
}

const onHandText = (left: MilliUnits, unit = "") =>
  translate("transfers.form.qtyOver", { qty: `${quantityText(left)} ${unit}` });

/** The lines of the delivery: what is ticked goes back. */
function PurchaseReturnLines({ form, scanned }: { form: PurchaseReturnForm; scanned: ScannedLine | null }) {
  const { receipt, onHand, setQuantities } = form;
  const { quantities } = form.values;
  const lines = receipt.lines.map((line) => {
    const returning = quantities[line.purchaseReceiptLineId] ?? 0n;
    const value = () => formatRupees(toRupees(goodsValue(line, quantityText(returning))));
    const returnable = returnableOf(line);
    const left = leftFor(line, receipt.lines, quantities, onHand);
    const isShort = left !== null && left < returnable;
    return {
      id: line.purchaseReceiptLineId,
      name: form.nameOf(line),
      price: formatRupees(line.unitCost),
      ...(line.unit && { unit: unitShortLabel(line.unit) }),
      quantity: line.quantityReceived,
      returnedBefore: line.quantityReturned,
      returnable,
      ...(isShort && { usual: left, note: onHandText(left, onHand.get(line.itemId)?.unit) }),
      returning,
      value: returning > 0n ? value() : null,
    };
  });
  const among = (ids: ReadonlySet<string>) =>
    receipt.lines.filter(({ purchaseReceiptLineId }) => ids.has(purchaseReceiptLineId));
  return (
    <ReturnLineTable
      scanned={scanned}
      lines={lines}
      valueLabel={translate("purchaseReturns.value")}
      itemLabel={translate("purchases.detail.colItem")}
      priceLabel={translate("purchases.detail.colRate")}
      guide="purchase-returns.composer"
      isAll={(ids) => isEveryLineChosen(receipt.lines, quantities, onHand, among(ids))}
      onAll={(isAll, ids) => {
        const others = withoutKeys(quantities, ids);
        setQuantities(isAll ? everythingBack(receipt.lines, onHand, among(ids), others) : others);
      }}
      onChange={(id, wanted) => {
        const line = receipt.lines.find((other) => other.purchaseReceiptLineId === id);
        if (line) setQuantities(withQuantity(quantities, line, wanted));
      }}
    />
  );
}
