import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useNavigate } from "react-router";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { branchOutOfSight } from "#ui/data/branch-view.ts";
import { useSupplier } from "#ui/data/suppliers.ts";
import { useGoodsSave } from "#ui/goods/use-goods-save.ts";
import { useTellLeftOut } from "#ui/goods/use-tell-left-out.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { expectedTotals } from "../lines.ts";
import type { ChosenSupplier } from "../supplier-card.tsx";
import { useTellMissing } from "../use-tell-missing.ts";
import { useReceiveColumns, useReceivingPolicy } from "./columns.ts";
import { type ReceiptLineDraft, receiptLinesPayload } from "./lines.ts";
import { canBePaid, NO_PAYMENT } from "./payment.ts";
import { usePosting } from "./use-posting.ts";
import { type ReceiptHeaderField, useReceiptHeader } from "./use-receipt-header.ts";
import { useReceiptLines } from "./use-receipt-lines.ts";

export type ReceiptForm = ReturnType<typeof useReceiptForm>;

/** What stands in the form of a delivery, and when it can be posted. `order` is that of the page's address. */
export function useReceiptForm(routeOrder: PurchaseOrderResponse | undefined) {
  const navigate = useNavigate();
  const toast = useToast();
  const [order, setOrder] = useState(routeOrder ?? null);
  const [supplier, setSupplier] = useState<ChosenSupplier | null>(null);
  const [files, setFiles] = useState<readonly File[]>([]);
  const [payment, setPayment] = useState(NO_PAYMENT);
  const [wasTried, setTried] = useState(false);
  const fieldsRef = useRef<HTMLDivElement>(null);
  const sentLines = useRef<readonly ReceiptLineDraft[]>([]);

  const supplierId = order?.supplierId ?? supplier?.id;
  const policy = useReceivingPolicy();
  const canPay = usePermission("accounting.payable.pay") && policy.recordPaymentOnReceive;
  const columns = useReceiveColumns();
  const header = useReceiptHeader(order ? { gstin: order.supplierGstin } : supplier);
  const goods = useReceiptLines(routeOrder, columns.shown);

  const hasTyped = header.hasTyped || goods.hasTyped || files.length > 0;
  const tellLeftOut = useTellLeftOut();
  const posting = usePosting((receipt) => {
    const { receiptNumber: number } = receipt;
    tellLeftOut(number, sentLines.current, goods.linesNow());
    // Where another branch is shown, the write itself has said where the goods are.
    if (!branchOutOfSight())
      toast({ tone: "success", message: fillPlaceholders(translate("common.savedAs"), { name: number }) });
    leaveTo(PURCHASE_ORDER_ROUTES.openPurchase(receipt.id));
  });
  const { posted, isPosting } = posting;
  const isOpen = posted ? payment.isOn || files.length > 0 : hasTyped;
  const leaveTo = useAskedDeparture(isOpen && !isPosting);
  const isPaymentKnown = !payment.isOn || canBePaid(payment.amount);
  const canPost = !isPosting && supplierId !== undefined && goods.isReady && isPaymentKnown;

  // Goods that were ordered are taxed as they were ordered, the others in the supplier's way of today.
  const orderedFrom = useSupplier(order?.supplierId).data;
  const isWithGst = (order ? orderedFrom : supplier)?.purchasePriceIncludesGst;
  const taxType = header.taxType.effective;
  const totalOf = (lines: readonly ReceiptLineDraft[]) => expectedTotals(lines, isWithGst, taxType).total;

  async function post(): Promise<void> {
    // Drawn at once, so that the first wrong field can take the focus.
    flushSync(() => setTried(true));
    if (!supplierId) return;
    if (header.isIncomplete || goods.lacksCost) {
      fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
      return;
    }
    const lines = await goods.counted();
    if (!lines) return;
    // Afterwards only the payment is sent.
    if (!posted) sentLines.current = lines;
    const delivery = {
      ...header.input,
      supplierId,
      purchaseOrderId: order?.id ?? null,
      // Only batches can have a price of their own; the tick says no where the shop does not sell by them.
      lines: receiptLinesPayload(lines, policy.batchPricing && policy.keepOldPriceOnReceive),
    };
    await posting.post({
      order,
      delivery,
      payment,
      files,
      total: goods.hasHiddenCosts ? null : totalOf(lines),
    });
  }

  const tellMissing = useTellMissing(fieldsRef);
  const missing =
    (!supplierId && "supplier") ||
    (!goods.hasGoods && "goods") ||
    (!isPaymentKnown && "payment") ||
    undefined;
  const save = useGoodsSave(goods.entry, () => (canPost ? void post() : tellMissing(missing)), isPosting);

  return {
    /** For the element around the fields. */
    fieldsRef,
    order,
    /** The goods may turn out to have come without it. */
    mayLeaveOrder: !routeOrder || posting.isOrderCancelled,
    adoptOrder(adopted: PurchaseOrderResponse | null) {
      if (posting.isOrderCancelled && orderedFrom) setSupplier(orderedFrom);
      setOrder(adopted);
      // What was to be posted on a cancelled order has all arrived.
      goods.adopt(adopted, posting.isOrderCancelled);
    },
    supplier,
    setSupplier,
    header,
    goods,
    columns,
    policy,
    /** "Required" under a field that was left empty, once someone has tried to post. */
    faultText: (field: ReceiptHeaderField | "receivedAt") =>
      wasTried && header.isMissing(field) ? translate("common.required") : undefined,
    files,
    setFiles,
    canPay,
    payment,
    setPayment,
    /** As the supplier's invoice ends. */
    totalWithGst: taxType === "no_gst" ? null : totalOf(goods.lines),
    posting,
    canPost,
    post: () => save("save"),
    leave: () => void navigate(PURCHASE_ORDER_ROUTES.list),
  };
}
