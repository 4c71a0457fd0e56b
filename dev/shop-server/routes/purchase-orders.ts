/*
 * Serves the routes for purchase orders: listing, reading, creating, changing, sending and
 * cancelling them. Creating and changing follow one path: orderLine() settles each line's name,
 * rate and cost, valued() turns the lines into totals, and the result goes into
 * shop.purchaseOrders. Totals are therefore stored with the order, while what has been paid is
 * worked out from its deliveries whenever orderReply() answers. An order's status limits what may
 * be done to it, and receiving goods moves that status on from the purchasing routes, which reuse
 * several helpers exported here.
 */
import type { z } from "zod";
import type { ReceivePurchaseOrder } from "#shared/commerce/deliveries.ts";
import {
  CancelPurchaseOrderSchema,
  CreatePurchaseOrderSchema,
  ListPurchaseOrdersQuerySchema,
  type PurchaseOrderLineInput,
  type PurchaseOrderLineResponse,
  PurchaseOrderLineResponseSchema,
  type PurchaseOrderResponse,
  PurchaseOrderResponseSchema,
  UpdatePurchaseOrderSchema,
} from "#shared/commerce/purchase-orders.ts";
import { quotedCost } from "#shared/commerce/supplier-prices.ts";
import type { GstType } from "#shared/money/gst.ts";
import { lineGrossPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import { splitTax } from "#shared/rules/computation.ts";
import { companyTaxPolicy, effectivePurchaseTaxType } from "#shared/rules/tax-policy.ts";
import { INVENTORY_SETTINGS_DEFAULTS } from "#shared/settings/inventory.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, isWithin, named, newRecord, pageOf } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import type { OfBranch, Shop } from "../store.ts";
import { companyAt } from "../trade/document.ts";
import { peekNumber, takeNumber } from "../trade/numbers.ts";
import { duesTo, goodsPayable, paymentStatus, quotedOn, requoted } from "../trade/purchases.ts";

export type Order = OfBranch<PurchaseOrderResponse>;

export const orderOf = (call: Call) => call.shop.purchaseOrders.find(call.param("id"));
/**
 * Adds in whole paise as bigint, so no fraction is lost: "10.50" and "4.25" become 1050 + 425 =
 * 1475 paise. An empty list gives a count of 0 and a sum of 0n.
 */
export const totalOf = (rows: { total: string }[]) => ({
  count: rows.length,
  totalAmount: toRupees(rows.reduce((sum, row) => sum + toPaise(row.total), 0n)),
});

/** Goods that were on the order already keep what they were to cost: `before` has them in the terms of now. */
function orderLine(
  call: Call,
  gstType: GstType,
  input: PurchaseOrderLineInput,
  lineOrder: number,
  before: readonly PurchaseOrderLineResponse[] = [],
): PurchaseOrderLineResponse {
  const item = input.itemId ? call.shop.items.find(input.itemId) : null;
  // Matched by item and not by position, so lines can be reordered without losing their cost. If
  // an item was on two earlier lines, the first one's cost and rate are taken.
  const kept = item && before.find(({ itemId }) => itemId === item.id);
  const lastCost =
    item?.lastPurchasePrice && quotedCost(item.lastPurchasePrice, { gstType, gstRate: item.gstRate });
  // The input is spread first so that the item's own name, unit and rate replace what was sent. A
  // kept line wins over the last purchase price even when its cost is null, and a typed cost
  // counts for a line without an item alone. Starting receivedQuantity at "0" fits because
  // updateOrder() admits drafts and sent orders only, and a delivery moves an order past those.
  const known = {
    ...input,
    name: item?.name ?? input.name,
    unit: item ? call.shop.units.get(item.unitId)?.code : input.unit,
    gstRate: kept?.gstRate ?? item?.gstRate ?? input.gstRate,
    gstType,
    estimatedUnitCost: item ? (kept ? kept.estimatedUnitCost : lastCost) : input.requestedUnitCost,
    receivedQuantity: "0",
    lineOrder,
  };
  return newRecord(PurchaseOrderLineResponseSchema, known, call.time);
}

/** What the program proposed follows the terms; what somebody typed for goods of no item stays. */
const inTerms = (gstType: GstType) => (line: PurchaseOrderLineResponse) => {
  const { itemId, estimatedUnitCost: cost } = line;
  // A line without an item, or without a cost, passes through with its cost untouched; its gstType
  // still changes, so that the whole order speaks in one set of terms.
  const estimatedUnitCost = itemId && cost ? requoted(cost, line, { ...line, gstType }) : cost;
  return { ...line, gstType, estimatedUnitCost };
};

export function taxTypeOf(
  { shop, settings, branchId }: Call,
  supplier: { gstin: string | null },
  { receivedAt, taxType }: Pick<ReceivePurchaseOrder, "receivedAt" | "taxType">,
) {
  // Settings of the shop override the defaults key by key, so a shop that has set just one of the
  // two still gets a value for the other.
  const { showPurchaseTaxType, defaultPurchaseTaxType } = {
    ...INVENTORY_SETTINGS_DEFAULTS,
    ...settings.inventory,
  };
  // The tax policy is looked up for the company of the branch at the given date, so the same
  // supplier can get different answers for different dates.
  return effectivePurchaseTaxType({
    policy: companyTaxPolicy(companyAt(shop, branchId), receivedAt),
    supplier,
    showTaxType: showPurchaseTaxType,
    chosen: taxType,
    shopDefault: defaultPurchaseTaxType,
  }).taxType;
}

/**
 * Returns a copy with its totals filled in and stores nothing: the caller has to put it. Run it
 * again whenever lines, supplier or date change, or the stored totals go stale.
 */
export function valued(call: Call, order: Order): Order {
  const { supplierGstin: gstin, poDate: receivedAt } = order;
  // An order has no chosen tax type, so none is passed, and its own date stands in for the day of
  // receipt.
  const isTaxed = taxTypeOf(call, { gstin }, { receivedAt }) !== "no_gst";
  // Tax is split line by line and added up afterwards, so the totals equal the sum of the lines. A
  // line without a cost counts as "0". The callback decides which cost is used, which lets the
  // same sum serve the estimate and the current figures.
  const sums = (cost: (line: PurchaseOrderLineResponse) => string | null) => {
    const lines = order.lines.map((line) => {
      const value = lineGrossPaise(line.quantity, cost(line) ?? "0");
      return splitTax(value, isTaxed ? line.gstRate : "0", line.gstType);
    });
    const subtotal = lines.reduce((sum, line) => sum + line.taxable, 0n);
    const tax = lines.reduce((sum, line) => sum + line.tax, 0n);
    return [toRupees(subtotal), toRupees(tax), toRupees(subtotal + tax)] as const;
  };
  const [subtotal, gstTotal, total] = sums((line) => line.estimatedUnitCost);
  const hasArrived = order.lines.some((line) => line.receivedUnitCost !== null);
  // Current figures exist once at least one line has a received cost. They still cover the full
  // ordered quantity: lines that have arrived count at their average received cost, the others at
  // their estimate. Before any arrival they are null and not a repeat of the estimate.
  const [currentSubtotal, currentGstTotal, currentTotal] = hasArrived
    ? sums((line) => line.receivedUnitCost ?? line.estimatedUnitCost)
    : [null, null, null];
  return { ...order, subtotal, gstTotal, total, currentSubtotal, currentGstTotal, currentTotal };
}

/** What the deliveries of an order came to, and how far they are paid. */
function settlementOf({ shop }: Call, order: Order) {
  const receipts = shop.goodsReceipts.all().filter((receipt) => receipt.purchaseOrderId === order.id);
  // With no delivery nothing can be owed yet, so the balance shown is the order's own total.
  if (receipts.length === 0) return { paidAmount: "0.00", balance: order.total, paymentStatus: null };
  const dues = duesTo(shop, order.supplierId);
  const payable = receipts.reduce((sum, receipt) => sum + goodsPayable(shop, receipt), 0n);
  // A delivery that is missing from the supplier's dues counts as having nothing left to pay.
  const due = receipts.reduce((sum, receipt) => sum + (dues.get(receipt.id) ?? 0n), 0n);
  // With 10000 paise payable and 2500 due, 75.00 is paid and 25.00 is the balance. A negative due
  // shows as a balance of zero, while paidAmount then exceeds what was payable.
  return {
    paidAmount: toRupees(payable - due),
    balance: toRupees(due > 0n ? due : 0n),
    paymentStatus: paymentStatus(due, payable),
  };
}

function createOrder(call: Call): PurchaseOrderResponse {
  const { lines, idempotencyKey, ...input } = call.read(CreatePurchaseOrderSchema);
  const { shop } = call;
  // A request repeated under the same idempotency key gets the order made the first time, before a
  // second number is taken.
  const done = shop.purchaseOrders.get(shop.done.get(idempotencyKey ?? ""));
  if (done) return orderReply(call, done);
  const supplier = shop.suppliers.find(input.supplierId);
  const gstType = quotedOn(call, supplier, input.poDate);
  const ordered = lines.map((line, index) => orderLine(call, gstType, line, index));
  // The number is taken after the supplier has been looked up and the lines are built, so a
  // failure in either does not use one up.
  const known = {
    ...input,
    poNumber: takeNumber(call, "purchaseOrder").number,
    supplierName: supplier.name,
    supplierGstin: supplier.gstin,
    createdByName: call.person.name,
    paidAmount: "0.00",
    lines: ordered,
  };
  const made = newRecord(PurchaseOrderResponseSchema, known, call.time);
  // Branch and author are added after newRecord() because they belong to the stored Order and not
  // to the response type. The totals are worked out here too, once the lines are in place.
  const order = valued(call, { ...made, branchId: call.branchId, createdById: call.person.id });
  if (idempotencyKey) shop.done.set(idempotencyKey, order.id);
  return orderReply(call, shop.purchaseOrders.put(order));
}

/**
 * The settlement is spread over the stored order, so paidAmount, balance and paymentStatus in a
 * reply replace whatever was stored at creation.
 */
export const orderReply = (call: Call, order: Order) =>
  PurchaseOrderResponseSchema.parse({
    ...order,
    ...settlementOf(call, order),
    supplierGstin: gstinNow(call.shop, order.supplierId),
  });

/** Goods come into, and leave, the branch at which somebody works. */
export function refuseElsewhere({ shop, branchId }: Call, bought: { branchId: string }): void {
  if (bought.branchId === branchId) return;
  throw conflict(
    `These are goods of ${shop.branches.find(bought.branchId).name}: work there to receive them or send them back`,
  );
}

/** A supplier who has registered since then can be claimed GST from. */
export const gstinNow = (shop: Shop, supplierId: string | null) =>
  shop.suppliers.get(supplierId)?.gstin ?? null;

function updateOrder(call: Call): PurchaseOrderResponse {
  const { lines, supplierId, ...input } = call.read(UpdatePurchaseOrderSchema);
  const known = orderOf(call);
  if (known.status !== "draft" && known.status !== "sent")
    throw conflict("This order can no longer be changed");
  const supplier = call.shop.suppliers.find(supplierId ?? known.supplierId);
  const ofNow = quotedOn(call, supplier, input.poDate ?? known.poDate);
  // With the same supplier the order keeps the terms of its first line, even if the date moves.
  // The terms of now apply when the supplier changes or the order has no lines.
  const gstType = supplier.id === known.supplierId ? (known.lines[0]?.gstType ?? ofNow) : ofNow;
  // The old lines are put into the new terms first, because orderLine() copies a kept cost as it
  // stands and would otherwise mix two kinds of price.
  const before = known.lines.map(inTerms(gstType));
  // Lines that are sent replace the whole list; leaving them out keeps the old ones in the terms
  // just worked out. Changes to a draft do not raise editCount, those to a sent order do.
  const changed: Order = {
    ...known,
    ...named(input),
    supplierId: supplier.id,
    supplierName: supplier.name,
    supplierGstin: supplier.gstin,
    lines: lines?.map((line, index) => orderLine(call, gstType, line, index, before)) ?? before,
    editCount: known.editCount + (known.status === "draft" ? 0 : 1),
    updatedAt: call.time,
  };
  return orderReply(call, call.shop.purchaseOrders.put(valued(call, changed)));
}

function listOrders(call: Call) {
  const query = call.filters(ListPurchaseOrdersQuerySchema);
  const { search, status, supplierId, dateFrom, dateTo } = query;
  // A filter left out lets every row through. The search looks at the order number, the supplier
  // and the names of the lines.
  const rows = call
    .inView(call.shop.purchaseOrders.all())
    .filter(
      (row) =>
        (!search || holds([row.poNumber, row.supplierName, ...row.lines.map((line) => line.name)], search)) &&
        (!status || row.status === status) &&
        (!supplierId || row.supplierId === supplierId) &&
        isWithin(row.poDate, dateFrom, dateTo),
    );
  // Totals are strings, so they are compared as numbers: as text, "900.00" would sort after
  // "1000.00".
  const sorted = inOrder(rows, query, {
    usual: (row) => `${row.poDate} ${row.createdAt}`,
    supplier: (row) => row.supplierName,
    total: (row) => Number(row.total),
    status: (row) => row.status,
    poNumber: (row) => row.poNumber,
  });
  return pageOf(call, sorted, (row) => orderReply(call, row), totalOf);
}

function setStatus(
  call: Call,
  from: z.infer<typeof PurchaseOrderResponseSchema>["status"][],
  status: "sent" | "cancelled",
) {
  const order = orderOf(call);
  // The caller lists the statuses it may start from, so sending an order twice or cancelling a
  // received one ends in a conflict.
  if (!from.includes(order.status)) throw conflict(`An order that is ${order.status} can't be ${status}`);
  return orderReply(call, call.shop.purchaseOrders.change(order.id, { status, updatedAt: call.time }));
}

export const ORDER = "/purchasing/orders/{id}";

/**
 * Each entry joins a method and path to the permission it needs and its handler. Routes that
 * change an existing order also name its collection in `of`.
 */
export const purchaseOrderRoutes = [
  route("GET /purchasing/orders", "purchasing.view", listOrders),
  route("GET /purchasing/orders/next-number", "purchasing.view", (call) => ({
    number: peekNumber(call, "purchaseOrder"),
  })),
  route(`GET ${ORDER}`, "purchasing.view", (call) => orderReply(call, orderOf(call))),
  route("POST /purchasing/orders", "purchasing.create", createOrder),
  route(`PATCH ${ORDER}`, "purchasing.create", updateOrder, { of: "purchaseOrders" }),
  route(`POST ${ORDER}/send`, "purchasing.create", (call) => setStatus(call, ["draft"], "sent"), {
    of: "purchaseOrders",
  }),
  route(
    `POST ${ORDER}/cancel`,
    "purchasing.create",
    (call) => {
      // The body is read for its checks alone; nothing from it is kept on the order.
      call.read(CancelPurchaseOrderSchema);
      // A partly received order may be cancelled too. Its deliveries stay, and putDelivered() in
      // the purchasing routes keeps the cancelled status if one of them is edited later.
      return setStatus(call, ["draft", "sent", "partial"], "cancelled");
    },
    { of: "purchaseOrders" },
  ),
];
