import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { useNavigate } from "react-router";
import type { PurchaseTaxType } from "#shared/accounting/expenses.ts";
import {
  DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS,
  type PurchaseReceiptResponse,
} from "#shared/commerce/goods-receipts.ts";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import type { PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { errorText } from "#ui/api/errors.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { useItemLookup } from "#ui/data/items.ts";
import { useDirectReceive, useReceivePurchaseOrder } from "#ui/data/purchasing.ts";
import { usePurchaseAttachmentUpload } from "#ui/data/purchasing-attachments.ts";
import { useRequestKeys } from "#ui/data/request-key.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useLastKnown } from "#ui/items/use-last-known.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { useRecordSupplierPayment } from "#ui/payments/pay-supplier-modal.tsx";
import { addGoods, isAboveZero } from "../lines.ts";
import type { ChosenSupplier } from "../supplier-card.tsx";
import { usePurchaseTaxType } from "../tax-type.tsx";
import { useReceiveColumns, useReceivingPolicy } from "./columns.ts";
import {
  checkReceiptLine,
  type ReceiptLineDraft,
  receiptGoodsValue,
  receiptLineFromItem,
  receiptLineFromOrderLine,
  receiptLinesPayload,
} from "./lines.ts";
import { canBePaid, NO_PAYMENT, paymentOnDelivery } from "./payment.ts";

const HEADER_FIELDS = [
  "supplierInvoiceNumber",
  "supplierInvoiceDate",
  "lrNumber",
  "shippingAddress",
  "notes",
] as const;
export type ReceiptHeaderField = (typeof HEADER_FIELDS)[number];
const EMPTY_HEADER: Readonly<Record<ReceiptHeaderField, string>> = {
  supplierInvoiceNumber: "",
  supplierInvoiceDate: "",
  lrNumber: "",
  shippingAddress: "",
  notes: "",
};

export type ReceiptForm = ReturnType<typeof useReceiptForm>;

/** What stands in the form of a delivery, and how it is posted. `order` is that of the page's address. */
export function useReceiptForm(routeOrder: PurchaseOrderResponse | undefined) {
  const navigate = useNavigate();
  const toast = useToast();
  const { keyFor } = useRequestKeys();
  const payments = useRequestKeys();
  const [adoptedOrder, setAdoptedOrder] = useState<PurchaseOrderResponse | null>(null);
  const [chosenSupplier, setSupplier] = useState<ChosenSupplier | null>(null);
  const [receivedAt, setReceivedAt] = useState(businessToday);
  const [header, setHeader] = useState(EMPTY_HEADER);
  const [chosenTaxType, setTaxType] = useState<PurchaseTaxType | null>(null);
  const [lines, setLines] = useState<readonly ReceiptLineDraft[]>(
    () => routeOrder?.lines.map(receiptLineFromOrderLine) ?? [],
  );
  const [files, setFiles] = useState<readonly File[]>([]);
  const [payment, setPayment] = useState(NO_PAYMENT);
  const [wasTried, setTried] = useState(false);
  const fieldsRef = useRef<HTMLDivElement>(null);
  const [isPosting, setPosting] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [posted, setPosted] = useState<PurchaseReceiptResponse | null>(null);

  const receiveOrder = useReceivePurchaseOrder();
  const receiveDirectly = useDirectReceive();
  const pay = useRecordSupplierPayment();
  const upload = usePurchaseAttachmentUpload();

  const order = routeOrder ?? adoptedOrder;
  const supplierId = order?.supplierId ?? chosenSupplier?.id;
  const policy = useReceivingPolicy();
  const rules = fieldRules(useFieldConfig("purchase_receipt").data, DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS);
  const taxType = usePurchaseTaxType({
    date: receivedAt,
    supplier: supplierId ? { gstin: (order ? order.supplierGstin : chosenSupplier?.gstin) ?? null } : null,
    chosen: chosenTaxType,
  });
  const columns = useReceiveColumns();
  const needsFacts = columns.shown.some((column) =>
    ["inStock", "currentPrice", "sellingPrice"].includes(column),
  );
  const itemIds = [...new Set(lines.flatMap(({ itemId }) => itemId ?? []))];
  const lookup = useItemLookup(needsFacts ? itemIds : []);
  // While an added item is read, the others keep their prices.
  const facts = useLastKnown(lookup.data, lookup.isPending);
  const checks = lines.map((line) => checkReceiptLine(line, facts?.get(line.itemId ?? "")));
  const isPaymentWrong = payment.isOn && !canBePaid(payment.amount);
  const canPost =
    !isPosting &&
    supplierId !== undefined &&
    lines.some(({ quantity }) => isAboveZero(quantity)) &&
    !checks.some(({ isInvalid }) => isInvalid) &&
    !isPaymentWrong;

  const isMissing = (field: ReceiptHeaderField | "receivedAt") =>
    field === "receivedAt"
      ? receivedAt === ""
      : rules.isShown(field) && rules.isRequired(field) && header[field].trim() === "";
  const isIncomplete = isMissing("receivedAt") || HEADER_FIELDS.some(isMissing);

  function receive(supplier: string): Promise<PurchaseReceiptResponse> {
    const told = HEADER_FIELDS.filter((field) => rules.isShown(field) && header[field].trim() !== "");
    const input = {
      receivedAt,
      lines: receiptLinesPayload(lines, policy.keepOldPriceOnReceive),
      ...Object.fromEntries(told.map((field) => [field, header[field].trim()])),
      ...(chosenTaxType && { taxType: chosenTaxType }),
    };
    const idempotencyKey = keyFor({ ...input, supplier });
    return order
      ? receiveOrder.mutateAsync({ id: order.id, input: { ...input, idempotencyKey } })
      : receiveDirectly.mutateAsync({ ...input, idempotencyKey, supplierId: supplier });
  }

  async function post(): Promise<void> {
    // Drawn at once, so that the first wrong field can take the focus.
    flushSync(() => setTried(true));
    if (!canPost || !supplierId) return;
    if (isIncomplete) {
      fieldsRef.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus();
      return;
    }
    setError(null);
    setPosting(true);
    try {
      const receipt = posted ?? (await receive(supplierId));
      setPosted(receipt);
      if (payment.isOn) {
        const input = paymentOnDelivery(payment, receipt, receivedAt);
        await pay.mutateAsync({
          id: supplierId,
          input: { ...input, idempotencyKey: payments.keyFor(input) },
        });
      }
      if (files.length > 0) {
        await upload(receipt.id, files).catch(() =>
          toast({ tone: "warning", message: translate("purchases.attachments.postedButUploadFailed") }),
        );
      }
      void navigate(PURCHASE_ORDER_ROUTES.list);
    } catch (failure) {
      setError(errorText(failure, "purchasing.receive.postError"));
      setPosting(false);
    }
  }

  return {
    /** For the element around the fields. */
    fieldsRef,
    order,
    isAdopted: adoptedOrder !== null,
    adoptOrder(adopted: PurchaseOrderResponse | null) {
      setAdoptedOrder(adopted);
      setLines(adopted?.lines.map(receiptLineFromOrderLine) ?? []);
    },
    supplier: chosenSupplier,
    setSupplier,
    receivedAt,
    setReceivedAt,
    header,
    changeHeader: (field: ReceiptHeaderField, text: string) =>
      setHeader((current) => ({ ...current, [field]: text })),
    rules,
    /** "Required" under a field that was left empty, once someone has tried to post. */
    faultText: (field: ReceiptHeaderField | "receivedAt") =>
      wasTried && isMissing(field) ? translate("common.required") : undefined,
    taxType,
    setTaxType,
    columns,
    checks,
    facts,
    addItem(item: ItemWithCostResponse, quantity: string) {
      const { lines: next, ...added } = addGoods(lines, item.id, quantity, () => receiptLineFromItem(item));
      setLines(next);
      return added;
    },
    changeLine: (uid: string, change: (line: ReceiptLineDraft) => ReceiptLineDraft) =>
      setLines((current) => current.map((line) => (line.uid === uid ? change(line) : line))),
    removeLine: (uid: string) => setLines((current) => current.filter((line) => line.uid !== uid)),
    files,
    setFiles,
    payment,
    setPayment,
    goodsValue: receiptGoodsValue(checks),
    policy,
    /** Set once the goods are in the books, though the payment may still be missing. */
    posted,
    isPosting,
    canPost,
    error,
    post,
    leave: () => void navigate(PURCHASE_ORDER_ROUTES.list),
  };
}
