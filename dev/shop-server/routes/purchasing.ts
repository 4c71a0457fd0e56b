import { randomUUID } from "node:crypto";
import type { DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import {
  DirectReceiveSchema,
  EditPurchaseReceiptSchema,
  ListPurchaseReceiptsQuerySchema,
  type PurchaseReceiptListItem,
  type PurchaseReceiptResponse,
  PurchaseReceiptResponseSchema,
  type ReceiptLineInput,
  type ReceiptLineResponse,
  type ReceivePurchaseOrder,
  ReceivePurchaseOrderSchema,
} from "#shared/commerce/goods-receipts.ts";
import {
  AttachmentUploadUrlRequestSchema,
  ConfirmAttachmentSchema,
  type PurchaseAttachment,
} from "#shared/commerce/purchase-attachments.ts";
import type { PurchaseOrderLineResponse } from "#shared/commerce/purchase-orders.ts";
import { toMilli, toRupees } from "#shared/money/paise.ts";
import { companyTaxPolicy, effectivePurchaseTaxType } from "#shared/rules/tax-policy.ts";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import type { Call } from "../call.ts";
import { holds, newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict, invalid, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { OfBranch } from "../store.ts";
import { editabilityOf } from "../trade/edit-window.ts";
import { stockFactorOf } from "../trade/item-view.ts";
import { takeNumber } from "../trade/numbers.ts";
import {
  goodsCost,
  goodsPayable,
  paidByReceipt,
  paymentStatus,
  returnedCost,
  returnsOf,
} from "../trade/purchases.ts";
import { quantityText, thousandthsOf } from "../trade/quantities.ts";
import { receiveStock, reverseStock, tracksStock } from "../trade/stock.ts";
import { uploadAddress } from "../uploads.ts";
import { ORDER, type Order, orderOf, orderReply, totalOf, valued } from "./purchase-orders.ts";

type Receipt = OfBranch<PurchaseReceiptResponse>;

const receiptOf = (call: Call) => call.shop.goodsReceipts.find(call.param("id"));

/** A line costs the average of all that came for it; goods taken back count with a minus. */
function countArrival(line: PurchaseOrderLineResponse, arrived: number, unitCost: string): void {
  const known = thousandthsOf(line.receivedQuantity);
  const value = known * Number(line.receivedUnitCost ?? 0) + arrived * Number(unitCost);
  line.receivedQuantity = quantityText(known + arrived);
  line.receivedUnitCost = known + arrived > 0 ? (value / (known + arrived)).toFixed(2) : null;
}

function receiveLine(
  call: Call,
  receipt: Receipt,
  input: ReceiptLineInput,
  order: Order | null,
): ReceiptLineResponse {
  const { shop, time } = call;
  const ordered = order?.lines.find((line) => line.id === input.purchaseOrderLineId);
  if (input.purchaseOrderLineId && !ordered) throw notFound("That line of the order");
  const item = shop.items.get(ordered?.itemId ?? input.itemId);
  const unitCost = input.unitCost ?? ordered?.estimatedUnitCost ?? "0.00";
  if (ordered) countArrival(ordered, thousandthsOf(input.quantityReceived), unitCost);
  if (item && input.sellingPrice && input.keepExistingPrice) {
    for (const layer of shop.layers.get(item.id) ?? []) layer.sellingPrice ??= item.sellingPrice;
  }
  const batch = tracksStock(item)
    ? receiveStock(
        shop,
        {
          itemId: item.id,
          branchId: receipt.branchId,
          origin: "purchase_receipt",
          received: Math.round(thousandthsOf(input.quantityReceived) * stockFactorOf(item)),
          receivedAt: time,
          unitCost,
          supplierBatchNo: input.supplierBatchNo ?? null,
          expiryDate: input.expiryDate ?? null,
          mrp: input.mrp ?? null,
        },
        {
          reason: "purchase_receipt",
          sourceType: "purchase_receipt",
          sourceId: receipt.id,
          reference: receipt.receiptNumber,
          time,
        },
      )
    : null;
  if (item)
    shop.items.change(item.id, {
      purchasePrice: unitCost,
      ...(input.sellingPrice && { sellingPrice: input.sellingPrice }),
      ...(input.mrp && { mrp: input.mrp }),
    });
  return {
    id: randomUUID(),
    purchaseOrderLineId: ordered?.id ?? null,
    itemId: item?.id ?? null,
    name: ordered?.name ?? item?.name ?? input.name ?? "",
    quantityReceived: input.quantityReceived,
    unitCost,
    listUnitCost: input.listUnitCost ?? null,
    discountPercent: input.discountPercent == null ? null : String(input.discountPercent),
    mrp: input.mrp ?? null,
    stockMovementId: null,
    batchId: batch?.id ?? null,
  };
}

function taxTypeOf(
  { settings }: Call,
  supplier: { gstin: string | null },
  { receivedAt, taxType }: Pick<ReceivePurchaseOrder, "receivedAt" | "taxType">,
) {
  const { showPurchaseTaxType, defaultPurchaseTaxType } = {
    ...INVENTORY_SETTINGS_DEFAULTS,
    ...settings.inventory,
  };
  return effectivePurchaseTaxType({
    policy: companyTaxPolicy(settings.company, receivedAt),
    supplier,
    showTaxType: showPurchaseTaxType,
    chosen: taxType,
    shopDefault: defaultPurchaseTaxType,
  }).taxType;
}

function receive(
  call: Call,
  input: ReceivePurchaseOrder,
  supplierId: string,
  order: Order | null,
): PurchaseReceiptResponse {
  const { shop } = call;
  const { lines, idempotencyKey, ...header } = input;
  const done = shop.goodsReceipts.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return receiptReply(call, done);
  const supplier = shop.suppliers.find(supplierId);
  const known = {
    ...header,
    receiptNumber: takeNumber(call, "purchaseReceipt").number,
    purchaseOrderId: order?.id,
    poNumber: order?.poNumber,
    supplierId,
    supplierGstin: supplier.gstin,
    taxType: taxTypeOf(call, supplier, header),
  };
  const made = newRecord(PurchaseReceiptResponseSchema, known, call.time);
  const receipt: Receipt = { ...made, branchId: call.branchId, createdById: call.person.id };
  receipt.lines = lines.map((line) => receiveLine(call, receipt, line, order));
  if (order) putDelivered(call, order);
  if (idempotencyKey) shop.done.set(idempotencyKey, receipt.id);
  return receiptReply(call, shop.goodsReceipts.put(receipt));
}

function putDelivered(call: Call, order: Order): void {
  const isAll = order.lines.every((line) => toMilli(line.receivedQuantity) >= toMilli(line.quantity));
  const status = isAll ? "received" : "partial";
  call.shop.purchaseOrders.put(valued({ ...order, status, updatedAt: call.time }));
}

function receiptReply(call: Call, receipt: Receipt): PurchaseReceiptResponse {
  const order = call.shop.purchaseOrders.get(receipt.purchaseOrderId);
  return PurchaseReceiptResponseSchema.parse({ ...receipt, order: order ? orderReply(call, order) : null });
}

function receiptRow(call: Call, receipt: Receipt): PurchaseReceiptListItem {
  const { shop } = call;
  const payable = goodsPayable(shop, receipt);
  const paid = paidByReceipt(shop, receipt.supplierId ?? "").get(receipt.id) ?? 0n;
  return {
    ...receipt,
    supplierName: shop.suppliers.get(receipt.supplierId)?.name ?? null,
    receivedByName: call.practice.people.get(receipt.createdById)?.name ?? null,
    lineCount: receipt.lines.length,
    totalCost: toRupees(goodsCost(receipt)),
    returnedValue: toRupees(returnedCost(shop, receipt.id)),
    paymentStatus: paymentStatus(payable, paid),
    amountPayable: toRupees(payable),
    amountPaid: toRupees(paid),
    amountDue: toRupees(payable - paid),
  };
}

function listReceipts(call: Call) {
  const query = call.filters(ListPurchaseReceiptsQuerySchema);
  const { search, purchaseOrderId, supplierId, dateFrom, dateTo, source } = query;
  const branches = call.viewedBranches;
  const rows = call.shop.goodsReceipts
    .all()
    .filter(
      (receipt) =>
        branches.includes(receipt.branchId) &&
        (!purchaseOrderId || receipt.purchaseOrderId === purchaseOrderId) &&
        (!supplierId || receipt.supplierId === supplierId) &&
        (!dateFrom || receipt.receivedAt >= dateFrom) &&
        (!dateTo || receipt.receivedAt <= dateTo) &&
        (!source || (receipt.purchaseOrderId !== null) === (source === "ordered")),
    )
    .map((receipt) => receiptRow(call, receipt))
    .filter(
      (row) =>
        !search ||
        holds([row.receiptNumber, row.poNumber, row.supplierName, row.supplierInvoiceNumber], search),
    )
    .filter((row) => !query.paymentStatus || row.paymentStatus === query.paymentStatus);
  const keys: Record<string, (row: PurchaseReceiptListItem) => string | number> = {
    receiptNumber: (row) => row.receiptNumber,
    supplier: (row) => row.supplierName ?? "",
    total: (row) => Number(row.totalCost),
  };
  const sorted = sortedBy(
    rows,
    keys[query.sort ?? ""] ?? ((row) => `${row.receivedAt} ${row.createdAt}`),
    query.order ?? "desc",
  );
  return pageOf(
    call,
    sorted,
    (row) => row,
    (all) => totalOf(all.map((row) => ({ total: row.totalCost }))),
  );
}

/** Goods that went back, or are sold, hold a delivery as it is. */
function receiptEditability(call: Call, receipt: Receipt): DocumentEditability {
  const known = editabilityOf(call, "purchase", receipt);
  const hasReturn = returnsOf(call.shop, receipt.id).length > 0;
  const isSold = ({ itemId, batchId }: ReceiptLineResponse) =>
    call.shop.layers
      .get(itemId ?? "")
      ?.some((layer) => layer.id === batchId && layer.remaining < layer.received) ?? false;
  return {
    ...known,
    editBlockedReason: known.editBlockedReason ?? (hasReturn ? "has-return" : null),
    lockedLineIds: receipt.lines.filter(isSold).map((line) => line.id),
  };
}

function editReceipt(call: Call): PurchaseReceiptResponse {
  const { lines, ...input } = call.read(EditPurchaseReceiptSchema);
  const known = receiptOf(call);
  const { editBlockedReason } = receiptEditability(call, known);
  if (editBlockedReason) throw conflict(`This purchase can't be edited (${editBlockedReason})`);
  const time = call.time;
  const cause = {
    reason: "purchase_receipt" as const,
    sourceType: "purchase_receipt",
    sourceId: known.id,
    time,
  };
  reverseStock(
    call.shop,
    known.id,
    known.lines.flatMap((line) => line.itemId ?? []),
    cause,
  );
  const order = call.shop.purchaseOrders.get(known.purchaseOrderId) ?? null;
  const kept = lines.map((line) => {
    const old = known.lines.find((row) => row.id === line.purchaseReceiptLineId);
    if (!old) throw invalid("That line is not on this purchase");
    const { quantityReceived, unitCost } = line;
    const ordered = order?.lines.find(({ id }) => id === old.purchaseOrderLineId);
    if (ordered) countArrival(ordered, -thousandthsOf(old.quantityReceived), old.unitCost);
    const goods = ordered ? { purchaseOrderLineId: ordered.id } : { itemId: old.itemId, name: old.name };
    return { ...receiveLine(call, known, { ...goods, quantityReceived, unitCost }, order), id: old.id };
  });
  if (order) putDelivered(call, order);
  const given = Object.fromEntries(Object.entries(input).filter(([, value]) => value !== undefined));
  return receiptReply(
    call,
    call.shop.goodsReceipts.put({ ...known, ...given, lines: kept, editCount: known.editCount + 1 }),
  );
}

function attachments(call: Call): PurchaseAttachment[] {
  return call.shop.attachments.get(receiptOf(call).id) ?? [];
}

const RECEIPT = "/purchasing/receipts/{id}";

export const purchasingRoutes = [
  route(`POST ${ORDER}/receive`, "purchasing.receive", (call) => {
    const order = orderOf(call);
    return receive(call, call.read(ReceivePurchaseOrderSchema), order.supplierId, order);
  }),

  route("GET /purchasing/receipts", "purchasing.view", listReceipts),
  route("POST /purchasing/receipts", "purchasing.receive", (call) => {
    const { supplierId, ...input } = call.read(DirectReceiveSchema);
    return receive(call, input, supplierId, null);
  }),
  route(`GET ${RECEIPT}`, "purchasing.view", (call) => receiptReply(call, receiptOf(call))),
  route(`GET ${RECEIPT}/editability`, "purchasing.view", (call) => receiptEditability(call, receiptOf(call))),
  route(`POST ${RECEIPT}/edit`, "purchasing.edit_issued", editReceipt),
  route(`GET ${RECEIPT}/attachments`, "purchasing.view", attachments),
  route(`POST ${RECEIPT}/attachments/upload-url`, "purchasing.receive", (call) => {
    call.read(AttachmentUploadUrlRequestSchema);
    const objectKey = `purchases/${receiptOf(call).id}/${randomUUID()}`;
    return { uploadUrl: uploadAddress(call.frame.origin, objectKey), objectKey, expiresInSeconds: 300 };
  }),
  route(`POST ${RECEIPT}/attachments`, "purchasing.receive", (call) => {
    const { objectKey, ...file } = call.read(ConfirmAttachmentSchema);
    const url = call.practice.uploads.get(objectKey) ?? null;
    const added = { id: randomUUID(), ...file, url, createdAt: call.time };
    call.shop.attachments.set(receiptOf(call).id, [...attachments(call), added]);
    return added;
  }),
  route(`DELETE ${RECEIPT}/attachments/{attachmentId}`, "purchasing.receive", (call) => {
    const kept = attachments(call).filter((file) => file.id !== call.param("attachmentId"));
    call.shop.attachments.set(receiptOf(call).id, kept);
    return { ok: true };
  }),
];
