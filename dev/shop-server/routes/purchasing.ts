/*
 * Takes in goods from suppliers, with or without an order, and lets a delivery be listed, edited
 * and given attachments. receive() is the shared path: it prices the lines, brings them into
 * stock, stores the delivery, posts it to the books and updates the order, if there is one.
 * editReceipt() takes the same steps for a delivery that exists, correcting batches and replacing
 * the posting instead of adding new ones. The order's progress lives on its own lines, changed by
 * countArrival() and stored by putDelivered().
 */
import { randomUUID } from "node:crypto";
import {
  DirectReceiveSchema,
  EditPurchaseReceiptSchema,
  ListPurchaseReceiptsQuerySchema,
  type PurchaseReceiptListItem,
  type PurchaseReceiptResponse,
  PurchaseReceiptResponseSchema,
  type ReceiptLineInput,
  type ReceivePurchaseOrder,
  ReceivePurchaseOrderSchema,
} from "#shared/commerce/deliveries.ts";
import type { DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import {
  AttachmentUploadUrlRequestSchema,
  ConfirmAttachmentSchema,
  type PurchaseAttachment,
} from "#shared/commerce/purchase-attachments.ts";
import type { PurchaseOrderLineResponse } from "#shared/commerce/purchase-orders.ts";
import { quotedCost } from "#shared/commerce/supplier-prices.ts";
import { classifySupply } from "#shared/documents/gst-states.ts";
import { type Paise, sumPaise, toMilli, toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { documentEditRuleFor } from "#shared/settings/billing.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, isWithin, named, newRecord, pageOf } from "../engine.ts";
import { conflict, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import type { DeliveredLine, Delivery, Shop } from "../store.ts";
import { companyAt } from "../trade/document.ts";
import { editabilityOf, refuseFixed } from "../trade/edit-window.ts";
import { takeNumber } from "../trade/numbers.ts";
import { accountFor, takeBack } from "../trade/postings.ts";
import { usualPriceAt } from "../trade/prices.ts";
import {
  costOfGoods,
  duesTo,
  followCosts,
  goodsCost,
  goodsPayable,
  paymentStatus,
  postDelivery,
  quotedOn,
  requoted,
  returnsOf,
  taxedAt,
  termsOf,
} from "../trade/purchases.ts";
import { inStock, quantityText, thousandthsOf } from "../trade/quantities.ts";
import { batchOf, correctLayer, isDrawnOn, layerOf, receiveStock, tracksStock } from "../trade/stock.ts";
import { uploadAddress } from "../uploads.ts";
import {
  gstinNow,
  ORDER,
  type Order,
  orderOf,
  orderReply,
  refuseElsewhere,
  taxTypeOf,
  totalOf,
  valued,
} from "./purchase-orders.ts";

const receiptOf = (call: Call) => call.shop.goodsReceipts.find(call.param("id"));

/** A line costs the average of all that came for it, as it was ordered; goods taken back count with a minus. */
function countArrival(
  line: PurchaseOrderLineResponse,
  arrived: number,
  { unitCost, ...terms }: Pick<DeliveredLine, "unitCost" | "gstType" | "listedRate">,
): void {
  // Changes the order's line in place; the caller has to store the order afterwards.
  const known = thousandthsOf(line.receivedQuantity);
  // The delivery may be priced in other tax terms than the order, so its cost is brought into the
  // order's terms before the two are averaged.
  const cost = requoted(unitCost, termsOf(terms), line);
  // The average is weighted by quantity. After 10 at 20.00, another 5 at 26.00 give (10000 × 20 +
  // 5000 × 26) / 15000 = 22.00, if both are in the same terms.
  const value = known * Number(line.receivedUnitCost ?? 0) + arrived * Number(cost);
  line.receivedQuantity = quantityText(known + arrived);
  // With nothing left the cost goes back to null, which avoids a division by zero and makes
  // valued() see the line as not arrived.
  line.receivedUnitCost = known + arrived > 0 ? (value / (known + arrived)).toFixed(2) : null;
}

/** What a line of the delivery note comes to; nothing has arrived yet when this refuses. */
function priceLine(
  shop: Shop,
  { taxType, gstType }: Pick<Delivery, "taxType"> & Pick<DeliveredLine, "gstType">,
  input: ReceiptLineInput,
  order: Order | null,
) {
  // For a direct delivery there is no order and this is undefined, so a line that still names an
  // order line is refused next.
  const ordered = order?.lines.find((line) => line.id === input.purchaseOrderLineId);
  if (input.purchaseOrderLineId && !ordered) throw notFound("That line of the order");
  // The order's line decides which item came; the item in the request counts when the order gives
  // none.
  const itemId = ordered?.itemId ?? input.itemId;
  const item = shop.items.get(itemId);
  // A line that names no item is fine and goes on with its typed details. One that names an item
  // which no longer exists is refused.
  if (itemId && !item)
    throw conflict(`${ordered?.name ?? "An item"} has been deleted: take it off, or add it anew`);
  const listedRate = ordered?.gstRate ?? item?.gstRate ?? input.gstRate ?? "0";
  const terms = { gstType, gstRate: listedRate };
  // The cost on the request wins, then the order's estimate, then the last purchase price, each of
  // the last two converted to the terms of this delivery. If none is known the goods cost "0".
  const unitCost =
    input.unitCost ??
    (ordered?.estimatedUnitCost && requoted(ordered.estimatedUnitCost, ordered, terms)) ??
    quotedCost(item?.lastPurchasePrice ?? "0", terms);
  // The rate charged drops to "0" without GST, but listedRate keeps the usual one, so that
  // editReceipt() can bring the tax back if the tax type is changed later.
  const gstRate = taxType === "no_gst" ? "0" : listedRate;
  const taxed = {
    listedRate,
    gstRate,
    gstType,
    ...taxedAt(input.quantityReceived, unitCost, gstRate, gstType),
  };
  return { input, ordered, itemId: item?.id, unitCost, taxed };
}

/** The line as it is kept, and what its goods are worth on the shelf. */
function receiveLine(
  call: Call,
  receipt: Omit<Delivery, "lines">,
  { input, ordered, itemId, unitCost, taxed }: ReturnType<typeof priceLine>,
): { line: DeliveredLine; worth: Paise } {
  const { shop, time } = call;
  const item = shop.items.get(itemId);
  // Updates the line of the order that was passed in; receive() stores the whole order once all
  // lines are through.
  if (ordered) countArrival(ordered, thousandthsOf(input.quantityReceived), { unitCost, ...taxed });
  // Older batches without a price of their own follow the item's price, so the present price is
  // written onto them before the item changes below. It also has to precede receiveStock(), or the
  // new batch would be given the old price as well.
  if (item && input.sellingPrice && input.keepExistingPrice) {
    for (const layer of shop.layers.get(item.id) ?? [])
      layer.sellingPrice ??= usualPriceAt(shop, item, layer.branchId);
  }
  // A new price is printed on new packs alone.
  if (item && input.mrp) for (const layer of shop.layers.get(item.id) ?? []) layer.mrp ??= item.mrp;
  const received = inStock(item, input.quantityReceived);
  // Items that keep no stock get no batch, and their line then adds nothing to the delivery's
  // worth in stock.
  const stocked = tracksStock(item)
    ? receiveStock(
        shop,
        {
          ...batchOf(item, received, costOfGoods(receipt, taxed)),
          itemId: item.id,
          branchId: receipt.branchId,
          origin: "purchase_receipt",
          receivedAt: time,
          supplierBatchNo: input.supplierBatchNo ?? null,
          expiryDate: input.expiryDate ?? null,
          mrp: input.mrp ?? null,
        },
        causeOf(call, receipt),
      )
    : null;
  // A price that was left out is not spread in, so the item keeps the one it has.
  if (item)
    shop.items.change(item.id, {
      ...(input.sellingPrice && { sellingPrice: input.sellingPrice }),
      ...(input.mrp && { mrp: input.mrp }),
    });
  // A discount of 0 is kept as "0", because the test is for null or undefined and not for falsy
  // values. batchId ties the line to its batch, which later returns and edits rely on.
  const line = {
    id: randomUUID(),
    purchaseOrderLineId: ordered?.id ?? null,
    itemId: item?.id ?? null,
    name: ordered?.name ?? item?.name ?? input.name ?? "",
    unit: ordered?.unit ?? shop.units.get(item?.unitId)?.code,
    quantityReceived: input.quantityReceived,
    unitCost,
    listUnitCost: input.listUnitCost ?? null,
    discountPercent: input.discountPercent == null ? null : String(input.discountPercent),
    mrp: input.mrp ?? null,
    stockMovementId: null,
    batchId: stocked?.layer.id ?? null,
    ...taxed,
  };
  return { line, worth: stocked?.worth ?? 0n };
}

/**
 * Takes just the id and number because it is called while the delivery still has no lines.
 */
const causeOf = (call: Call, { id, receiptNumber }: Pick<Delivery, "id" | "receiptNumber">) => ({
  reason: "purchase_receipt" as const,
  sourceType: "purchase_receipt",
  sourceId: id,
  reference: receiptNumber,
  time: call.time,
});

function receive(
  call: Call,
  input: ReceivePurchaseOrder,
  supplierId: string,
  order: Order | null,
): PurchaseReceiptResponse {
  const { shop } = call;
  const { lines, idempotencyKey, ...given } = input;
  // A repeated request gets the delivery made the first time, so the same goods are not counted
  // twice.
  const done = shop.goodsReceipts.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return receiptReply(call, done);
  const supplier = shop.suppliers.find(supplierId);
  const taxType = taxTypeOf(call, supplier, given);
  const terms = { taxType, gstType: quotedOn(call, supplier, given.receivedAt) };
  // Every line is priced before the first one is received. A refusal on the last line thus finds
  // no number taken and no stock moved.
  const priced = lines.map((line) => priceLine(shop, terms, line, order));
  const known = {
    ...given,
    receiptNumber: takeNumber(call, "purchaseReceipt").number,
    purchaseOrderId: order?.id,
    poNumber: order?.poNumber,
    supplierId,
    supplierGstin: supplier.gstin,
    taxType,
  };
  const made = newRecord(PurchaseReceiptResponseSchema, known, call.time);
  // Holds all but the lines, since receiving a line needs the delivery's id, number and branch
  // first.
  const header = {
    ...made,
    supplyKind: classifySupply(companyAt(shop, call.branchId), supplier),
    branchId: call.branchId,
    createdById: call.person.id,
  };
  // From here on stock, item prices and the order's lines change, one delivery line after another.
  // Two lines for the same order line add up, as each one builds on the quantity the last one
  // left.
  const received = priced.map((line) => receiveLine(call, header, line));
  const receipt = shop.goodsReceipts.put({ ...header, lines: received.map(({ line }) => line) });
  const worth = received.reduce((sum, line) => sum + line.worth, 0n);
  // Posts what the goods are worth in stock, which is known once all lines have been received.
  postDelivery(call, receipt, worth);
  followCosts(shop, receipt.lines);
  // Comes after the lines were counted, because the new status and totals are read from them.
  if (order) putDelivered(call, order);
  if (idempotencyKey) shop.done.set(idempotencyKey, receipt.id);
  return receiptReply(call, receipt);
}

function putDelivered(call: Call, order: Order): void {
  // Each line has to reach its ordered quantity, and more than ordered counts as reached. With 10
  // of 10 and 4 of 5 delivered the order is partial; a surplus on one line does not make up for
  // another.
  const isAll = order.lines.every((line) => toMilli(line.receivedQuantity) >= toMilli(line.quantity));
  // A cancelled order stays cancelled when one of its deliveries is edited.
  const status = order.status === "cancelled" ? order.status : isAll ? "received" : "partial";
  call.shop.purchaseOrders.put(valued(call, { ...order, status, updatedAt: call.time }));
}

function receiptReply(call: Call, receipt: Delivery): PurchaseReceiptResponse {
  // A direct delivery has no order, and the reply then carries null in its place.
  const order = call.shop.purchaseOrders.get(receipt.purchaseOrderId);
  return PurchaseReceiptResponseSchema.parse({
    ...receipt,
    supplierGstin: gstinNow(call.shop, receipt.supplierId),
    journalEntryId: call.shop.books.entryOf(receipt.id)?.id ?? null,
    order: order ? orderReply(call, order) : null,
  });
}

function receiptRow(call: Call, receipt: Delivery): PurchaseReceiptListItem {
  const { shop } = call;
  const payable = goodsPayable(shop, receipt);
  // A delivery missing from the dues has nothing left to pay.
  const due = duesTo(shop, receipt.supplierId ?? "").get(receipt.id) ?? 0n;
  // The lines are left out of the row and replaced by their count; supplyKind is dropped too.
  const { lines: _, supplyKind: __, ...header } = receipt;
  // With 11800 paise payable and 1800 due, 100.00 is paid and 18.00 is due. A negative due shows
  // as zero, while amountPaid is not capped.
  return {
    ...header,
    journalEntryId: shop.books.entryOf(receipt.id)?.id ?? null,
    supplierName: shop.suppliers.get(receipt.supplierId)?.name ?? null,
    receivedByName: call.practice.people.get(receipt.createdById)?.name ?? null,
    lineCount: receipt.lines.length,
    totalCost: toRupees(goodsCost(receipt)),
    returnedValue: toRupees(sumPaise(returnsOf(shop, receipt.id).map(({ subtotal }) => toPaise(subtotal)))),
    paymentStatus: paymentStatus(due, payable),
    amountPayable: toRupees(payable),
    amountPaid: toRupees(payable - due),
    amountDue: toRupees(due > 0n ? due : 0n),
  };
}

function listReceipts(call: Call) {
  const query = call.filters(ListPurchaseReceiptsQuerySchema);
  const { search, purchaseOrderId, supplierId, dateFrom, dateTo, source } = query;
  // Filters on stored fields run first, so receiptRow(), which has to work out dues and returns,
  // is called for fewer deliveries. Search and payment status come after it because supplierName
  // and paymentStatus exist on the finished row. For `source`, "ordered" asks for deliveries with
  // an order, and any other value for those without.
  const rows = call
    .inView(call.shop.goodsReceipts.all())
    .filter(
      (receipt) =>
        (!purchaseOrderId || receipt.purchaseOrderId === purchaseOrderId) &&
        (!supplierId || receipt.supplierId === supplierId) &&
        isWithin(receipt.receivedAt, dateFrom, dateTo) &&
        (!source || (receipt.purchaseOrderId !== null) === (source === "ordered")),
    )
    .map((receipt) => receiptRow(call, receipt))
    .filter(
      (row) =>
        !search ||
        holds([row.receiptNumber, row.poNumber, row.supplierName, row.supplierInvoiceNumber], search),
    )
    .filter((row) => !query.paymentStatus || row.paymentStatus === query.paymentStatus);
  const sorted = inOrder(rows, query, {
    usual: (row) => `${row.receivedAt} ${row.createdAt}`,
    receiptNumber: (row) => row.receiptNumber,
    supplier: (row) => row.supplierName ?? "",
    total: (row) => Number(row.totalCost),
  });
  // totalOf() reads a field named total, so each row's cost is handed over under that name.
  return pageOf(
    call,
    sorted,
    (row) => row,
    (all) => totalOf(all.map((row) => ({ total: row.totalCost }))),
  );
}

/** Goods that went back, are sold or are paid for hold a delivery as it is. */
function receiptEditability(call: Call, receipt: Delivery): DocumentEditability {
  const { shop, settings } = call;
  const known = editabilityOf(call, "purchase", receipt);
  const hasReturn = returnsOf(shop, receipt.id).length > 0;
  const due = duesTo(shop, receipt.supplierId ?? "").get(receipt.id) ?? 0n;
  // True as soon as any part is paid: what is due need only be less than what is payable.
  const isPaid = due < goodsPayable(shop, receipt);
  const { allowEditPaid } = documentEditRuleFor(settings.billing.documentEditing, "purchase");
  // A line without a batch in stock never counts as sold.
  const isSold = (line: DeliveredLine) => {
    const layer = layerOf(shop, line);
    return layer !== undefined && isDrawnOn(shop, layer, receipt.id);
  };
  // The first reason found wins: the general edit rules, then a return, then a payment, which
  // blocks only where the settings do not allow editing paid purchases. Sold lines do not block
  // the edit as a whole; they are listed so that each can be held fixed by itself.
  return {
    ...known,
    editBlockedReason:
      known.editBlockedReason ??
      (hasReturn ? "has-return" : null) ??
      (isPaid && !allowEditPaid ? "paid" : null),
    lockedLineIds: receipt.lines.filter(isSold).map((line) => line.id),
  };
}

function editReceipt(call: Call): PurchaseReceiptResponse {
  const { lines, ...input } = call.read(EditPurchaseReceiptSchema);
  const { shop } = call;
  const known = receiptOf(call);
  const { editBlockedReason, lockedLineIds } = receiptEditability(call, known);
  refuseFixed("purchase", editBlockedReason);
  const edited: Delivery = { ...known, ...named(input), editCount: known.editCount + 1 };
  // A copy: the order stays as it is when a later line is refused.
  const order = structuredClone(shop.purchaseOrders.get(known.purchaseOrderId));
  // Compared as numbers, so "10" and "10.00" do not count as a change.
  const isSame = (a: string, b: string) => Number(a) === Number(b);
  // Walks the stored lines, so an edit can neither add nor remove one; a line that the request
  // leaves out keeps its quantity and cost.
  edited.lines = known.lines.map((old) => {
    const { quantityReceived, unitCost } = lines.find((line) => line.purchaseReceiptLineId === old.id) ?? old;
    const isChanged = !isSame(quantityReceived, old.quantityReceived) || !isSame(unitCost, old.unitCost);
    // A new tax type alters the tax on each line, so then even untouched lines go on to be worked
    // out again.
    if (!isChanged && edited.taxType === known.taxType) return old;
    // The lock covers quantity and cost. A sold line may still get new tax amounts when the tax
    // type changes.
    if (isChanged && lockedLineIds.includes(old.id))
      throw conflict(`${old.name} has been sold from this delivery, so its line stays as it is`);
    const ordered = order?.lines.find(({ id }) => id === old.purchaseOrderLineId);
    if (ordered && isChanged) {
      // The old arrival is taken out and the new one put in. If 10 at 20.00 were all that came and
      // become 8 at 22.00, the line first falls to 0 with no cost, then stands at 8 and 22.00.
      countArrival(ordered, -thousandthsOf(old.quantityReceived), old);
      countArrival(ordered, thousandthsOf(quantityReceived), { ...old, unitCost });
    }
    // Starts from listedRate because gstRate is "0" on a delivery booked without GST and could not
    // give the rate back.
    const gstRate = edited.taxType === "no_gst" ? "0" : old.listedRate;
    const taxed = taxedAt(quantityReceived, unitCost, gstRate, old.gstType);
    return { ...old, quantityReceived, unitCost, gstRate, ...taxed };
  });
  // Has to run before takeBack(), since it starts from the postings that still stand for this
  // delivery.
  const worth = correctStock(call, known, edited, lockedLineIds);
  takeBack(call, known.id, `${known.receiptNumber} before its edit`, true);
  // The edited delivery is stored and posted again under the same id, in place of the posting just
  // taken back.
  postDelivery(call, shop.goodsReceipts.put(edited), worth, true);
  followCosts(shop, edited.lines);
  // Stores the changed copy of the order, now that no line can be refused any more; its status may
  // fall from received to partial.
  if (order) putDelivered(call, order);
  return receiptReply(call, edited);
}

/** Batches of which nothing is sold take their new size and cost; answers what the delivery is worth in stock. */
function correctStock(call: Call, known: Delivery, edited: Delivery, lockedLineIds: string[]): Paise {
  const { shop } = call;
  const inventory = accountFor(shop, "inventory");
  const stocked = shop.books.standing(known.id).flatMap((entry) => entry.lines);
  // Begins with what the books hold in the inventory account for this delivery, so lines that are
  // skipped below keep the value they were posted with.
  let worth = stocked.reduce((sum, line) => (line.accountId === inventory ? sum + line.paise : sum), 0n);
  for (const line of edited.lines) {
    const layer = layerOf(shop, line);
    const item = shop.items.get(line.itemId);
    // Passes over lines without a batch or an item, and those already sold from.
    if (!layer || !item || lockedLineIds.includes(line.id)) continue;
    const received = inStock(item, line.quantityReceived);
    const right = batchOf(item, received, costOfGoods(edited, line));
    if (received === layer.received && right.worth === layer.worth) continue;
    // Only the difference is added: with 500.00 posted, a batch going from 200.00 to 160.00 leaves
    // 460.00. The signed conversion is used for both sides of the subtraction.
    worth += toPaiseSigned(right.worth) - toPaiseSigned(layer.worth);
    correctLayer(shop, layer, right, causeOf(call, known));
  }
  return worth;
}

function attachments(call: Call): PurchaseAttachment[] {
  return call.shop.attachments.get(receiptOf(call).id) ?? [];
}

const RECEIPT = "/purchasing/receipts/{id}";

/**
 * Changing routes for a stored order or delivery name its collection in `of`. The receive route
 * sits here but works on an order, hence the path taken from the order routes.
 */
export const purchasingRoutes = [
  route(
    `POST ${ORDER}/receive`,
    "purchasing.receive",
    (call) => {
      const order = orderOf(call);
      const { idempotencyKey } = call.read(ReceivePurchaseOrderSchema);
      // A key that is already known skips the status check. The first request may have completed
      // the order, and its repeat should get the same delivery back and not a conflict.
      const isRepeated = call.shop.done.has(idempotencyKey ?? "");
      if (!isRepeated && order.status !== "sent" && order.status !== "partial")
        throw conflict(`An order that is ${order.status} can't be received`);
      refuseElsewhere(call, order);
      return receive(call, call.read(ReceivePurchaseOrderSchema), order.supplierId, order);
    },
    { of: "purchaseOrders" },
  ),

  route("GET /purchasing/receipts", "purchasing.view", listReceipts),
  route("POST /purchasing/receipts", "purchasing.receive", (call) => {
    const { supplierId, ...input } = call.read(DirectReceiveSchema);
    // The supplier comes from the request here, and null says that there is no order to update.
    return receive(call, input, supplierId, null);
  }),
  route(`GET ${RECEIPT}`, "purchasing.view", (call) => receiptReply(call, receiptOf(call))),
  route(`GET ${RECEIPT}/editability`, "purchasing.view", (call) => receiptEditability(call, receiptOf(call))),
  route(`POST ${RECEIPT}/edit`, "purchasing.edit_issued", editReceipt, { of: "goodsReceipts" }),
  route(`GET ${RECEIPT}/attachments`, "purchasing.view", attachments),
  route(
    `POST ${RECEIPT}/attachments/upload-url`,
    "purchasing.receive",
    (call) => {
      call.read(AttachmentUploadUrlRequestSchema);
      // The key holds the delivery's id and a random part, so two uploads for one delivery do not
      // collide. The caller sends it back when confirming the attachment.
      const objectKey = `purchases/${receiptOf(call).id}/${randomUUID()}`;
      return { uploadUrl: uploadAddress(call.frame.origin, objectKey), objectKey, expiresInSeconds: 300 };
    },
    { of: "goodsReceipts" },
  ),
  route(
    `POST ${RECEIPT}/attachments`,
    "purchasing.receive",
    (call) => {
      const { objectKey, ...file } = call.read(ConfirmAttachmentSchema);
      // The address is null when no upload is known under that key; the attachment is recorded all
      // the same.
      const url = call.practice.uploads.get(objectKey) ?? null;
      const added = { id: randomUUID(), ...file, url, createdAt: call.time };
      // Stores a new array, as attachments() returns a fresh empty one when the delivery has none
      // yet, and pushing onto that would be lost.
      call.shop.attachments.set(receiptOf(call).id, [...attachments(call), added]);
      return added;
    },
    { of: "goodsReceipts" },
  ),
  route(
    `DELETE ${RECEIPT}/attachments/{attachmentId}`,
    "purchasing.receive",
    (call) => {
      // An id that matches no attachment leaves the list as it was, and the answer is the same.
      const kept = attachments(call).filter((file) => file.id !== call.param("attachmentId"));
      call.shop.attachments.set(receiptOf(call).id, kept);
      return { ok: true };
    },
    { of: "goodsReceipts" },
  ),
];
