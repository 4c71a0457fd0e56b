/*
 * Reads purchase orders and deliveries, and saves orders, received goods, payments to suppliers
 * and corrections. Whatever is newly recorded goes through `useSaveOnce` with an idempotency key,
 * and orders and deliveries can also be looked up among the stored ones to see whether they were
 * made before. Corrections take another path: the stored delivery is read anew, and the form's
 * changes are laid over it before it is sent.
 */
import { useQuery } from "@tanstack/react-query";
import type { SupplierPaymentResponse } from "#shared/accounting/supplier-payments.ts";
import type {
  ListPurchaseReceiptsQuery,
  PurchaseReceiptResponse,
  ReceiptLineInput,
} from "#shared/commerce/deliveries.ts";
import type { ListPurchaseOrdersQuery, PurchaseOrderResponse } from "#shared/commerce/purchase-orders.ts";
import type { Filters } from "#ui/api/calls.ts";
import { api } from "#ui/api/endpoints.ts";
import { changedFields, withRowChanges } from "#ui/kit/record/changes.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { isSameValue } from "#ui/lib/same-value.ts";
import { useFresh } from "./fresh-record.ts";
import { furtherGoods, furtherMoney } from "./further.ts";
import { type KeptTry, shows } from "./once-write.ts";
import { usePages } from "./reads.ts";
import { NEXT_NUMBER_QUERY_KEY } from "./sales-keys.ts";
import { useSaveOnce, useWrite } from "./writes.ts";

/**
 * The hooks below set the page size and the total themselves and `usePages` brings the cursor, so
 * callers can't pass these as filters.
 */
type Paging = "limit" | "cursor" | "withTotal";
type PurchaseOrderFilters = Filters<Omit<ListPurchaseOrdersQuery, Paging>>;
type PurchaseReceiptFilters = Filters<Omit<ListPurchaseReceiptsQuery, Paging>>;

const PAGE_SIZE = 50;

/**
 * A null filter is handed on as null, and `usePages` then asks nothing.
 */
export const usePurchaseOrders = (filter: PurchaseOrderFilters | null) =>
  usePages(api.purchasing.list, filter && { ...filter, limit: PAGE_SIZE, withTotal: true });

/** The number that the next order will get; null while nobody knows. */
export function useNextPurchaseOrderNumber(enabled: boolean): string | null {
  const { data } = useQuery({
    queryKey: [...NEXT_NUMBER_QUERY_KEY, "purchaseOrder"],
    enabled,
    staleTime: 60_000,
    retry: false,
    queryFn: api.purchasing.nextOrderNumber,
  });
  // Switched off, still loading and failed without an earlier answer all end here as null, so a
  // form can't tell them apart.
  return data?.number ?? null;
}

/** Every delivery that the shop took in. */
export const usePurchases = (filter: PurchaseReceiptFilters) =>
  usePages(api.purchasing.listReceipts, { ...filter, limit: PAGE_SIZE, withTotal: true });

/** A delivery to correct, and what of it can still be corrected. */
export const useFreshDelivery = (id: string) =>
  useFresh({
    queryKey: ["purchasing", "receipt-to-correct", id],
    queryFn: async () => {
      // Both are asked side by side, and if either fails the whole reading fails: a form never
      // gets a delivery without knowing what of it can be changed.
      const [receipt, editability] = await Promise.all([
        api.purchasing.getReceipt(id),
        api.purchasing.receiptEditability(id),
      ]);
      return { receipt, editability };
    },
  });

/**
 * The key is left out because `useSaveOnce` hands it to `send`, which adds it to the order.
 */
type NewOrder = Omit<Parameters<typeof api.purchasing.create>[0], "idempotencyKey">;

export const useCreatePurchaseOrder = () =>
  useSaveOnce<NewOrder, PurchaseOrderResponse>({
    about: ({ supplierId }) => `order from ${supplierId}`,
    send: (order, idempotencyKey) => api.purchasing.create({ ...order, idempotencyKey }),
    isKeyed: true,
    // Looks for the same order among those of this supplier on this one day, 50 at most, and takes
    // the first that shows what was entered.
    async madeBefore(order) {
      const { supplierId, poDate } = order;
      const { items } = await api.purchasing.list({
        supplierId,
        dateFrom: poDate,
        dateTo: poDate,
        limit: PAGE_SIZE,
      });
      return items.find((found) => shows(found, order)) ?? null;
    },
    nameOf: ({ poNumber }) => poNumber,
    isOfBranch: true,
  });

type Goods = Omit<Parameters<typeof api.purchasing.directReceive>[0], "idempotencyKey">;

/** Goods that a supplier brought, on an order or without one. */
export interface Delivery extends Goods {
  /**
   * Null means goods without an order; `send` chooses the endpoint by it, and `findDelivery` the
   * source.
   */
  purchaseOrderId: string | null;
}

export const useReceiveGoods = (kept?: KeptTry) =>
  useSaveOnce<Delivery, PurchaseReceiptResponse>({
    kept,
    about: ({ supplierId, purchaseOrderId }) => `delivery ${purchaseOrderId ?? supplierId}`,
    // On an order the supplier is dropped from what is sent, and the order's id goes as an
    // argument of its own. Without an order the supplier is put back into the body.
    send({ purchaseOrderId, supplierId, ...goods }, idempotencyKey) {
      const delivery = { ...goods, idempotencyKey };
      return purchaseOrderId
        ? api.purchasing.receive(purchaseOrderId, delivery)
        : api.purchasing.directReceive({ ...delivery, supplierId });
    },
    isKeyed: true,
    madeBefore: findDelivery,
    // True if both deliveries agree in all but the `UNTOLD` fields. They may still differ in an
    // expiry date, say, which the record of the delivery couldn't show.
    answersBlindly: (before, now) => toldOf(before) === toldOf(now),
    nameOf: ({ receiptNumber }) => receiptNumber,
    further: (saved, again) =>
      furtherGoods("receive", saved.lines.map(countedLine), again.lines.map(countedLine)),
    isOfBranch: true,
  });

type CountedLine = Pick<ReceiptLineInput, "purchaseOrderLineId" | "itemId" | "name" | "quantityReceived">;

/**
 * A line is known by its order line, else by its item, else by its name, so goods that are neither
 * ordered nor listed can still be matched between two deliveries.
 */
const countedLine = (line: CountedLine) => ({
  id: line.purchaseOrderLineId ?? line.itemId ?? line.name,
  name: line.name,
  quantity: line.quantityReceived,
});

/** These go to the shelf and to the item: the record of a delivery doesn't tell them again. */
const UNTOLD = ["sellingPrice", "keepExistingPrice", "supplierBatchNo", "expiryDate"];
/**
 * The replacer is called at every depth, so the fields are dropped from within the lines too: a
 * line with quantity "2" and selling price "90" leaves just the quantity. The text also depends on
 * the order of properties, so both sides have to be built alike.
 */
const toldOf = (delivery: Delivery) =>
  JSON.stringify(delivery, (name, value) => (UNTOLD.includes(name) ? undefined : value));

/**
 * Narrows by supplier, order, day and source first, then compares whole receipts one by one and
 * stops at the first match. Null means that none was found.
 */
async function findDelivery(delivery: Delivery): Promise<PurchaseReceiptResponse | null> {
  const { supplierId, purchaseOrderId, receivedAt, lines } = delivery;
  const { items } = await api.purchasing.listReceipts({
    supplierId,
    purchaseOrderId,
    dateFrom: receivedAt,
    dateTo: receivedAt,
    source: purchaseOrderId ? "ordered" : "direct",
    limit: PAGE_SIZE,
  });
  for (const { id, lineCount } of items) {
    // Spares a request for each receipt that can't match: for a delivery of 3 lines, receipts of
    // 2, 3 and 3 lines cost two readings at most.
    if (lineCount !== lines.length) continue;
    const receipt = await api.purchasing.getReceipt(id);
    if (shows(receipt, delivery)) return receipt;
  }
  return null;
}

type SupplierPayment = Omit<Parameters<typeof api.accounting.recordSupplierPayment>[1], "idempotencyKey">;

/** Money that is handed over with a delivery. */
export interface DeliveryPayment extends SupplierPayment {
  purchaseReceiptId: string;
  supplierId: string;
}

export const usePayForDelivery = (kept?: KeptTry) =>
  useSaveOnce<DeliveryPayment, SupplierPaymentResponse>({
    kept,
    about: ({ purchaseReceiptId }) => `payment beside delivery ${purchaseReceiptId}`,
    // The receipt's id is taken out and not sent; the supplier's goes as an argument of its own,
    // outside the payment.
    send: ({ purchaseReceiptId: _, supplierId, ...payment }, idempotencyKey) =>
      api.accounting.recordSupplierPayment(supplierId, { ...payment, idempotencyKey }),
    isKeyed: true,
    nameOf: ({ paymentNumber }) => paymentNumber,
    further: (saved, again) => furtherMoney([saved], [again]),
    isOfBranch: true,
  });

/** What can be corrected of a delivery. */
export const correctionOf = (receipt: PurchaseReceiptResponse) => ({
  supplierInvoiceNumber: receipt.supplierInvoiceNumber,
  supplierInvoiceDate: receipt.supplierInvoiceDate?.slice(0, 10) ?? null,
  notes: receipt.notes,
  taxType: receipt.taxType,
  lines: receipt.lines.map(({ id, quantityReceived, unitCost }) => ({
    purchaseReceiptLineId: id,
    quantityReceived: formatQty(quantityReceived),
    unitCost,
  })),
});
type Correction = ReturnType<typeof correctionOf>;

/** So many lines the server takes at once. */
const MOST_EDITED_LINES = 200;

/** Lines that are left out stay as they are; one at least has to be named. */
function changedLines(stored: Correction["lines"], lines: Correction["lines"]): Correction["lines"] {
  // A line counts as changed unless an equal one is stored. With 250 lines of which 3 differ, 3
  // are sent; if none differs, the first goes along unchanged to satisfy the server.
  const changed = lines.filter((line) => !stored.some((known) => isSameValue(known, line)));
  return changed.length > 0 ? changed : lines.slice(0, 1);
}

/** What another counter corrected since the form was opened stays. */
export const useEditPurchaseReceipt = () =>
  useWrite(async ({ id, before, now }: { id: string; before: Correction; now: Correction }) => {
    // Read at the moment of saving, not taken from `before`: a line that another counter set from
    // 10 to 12 keeps 12 if this form left it at 10.
    const stored = correctionOf(await api.purchasing.getReceipt(id));
    const lines = withRowChanges("purchaseReceiptLineId", stored.lines, before.lines, now.lines);
    // Plain fields are sent only where the form changed them. Lines go whole up to 200; from 201
    // on, only those that differ from the stored ones.
    return api.purchasing.editReceipt(id, {
      ...changedFields(before, now),
      lines: lines.length > MOST_EDITED_LINES ? changedLines(stored.lines, lines) : lines,
    });
  });
