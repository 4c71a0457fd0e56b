/*
 * Builds the activity history that is shown for a single item, customer, supplier or document.
 * Each history joins up to three sources: the changes kept in the shop's trails, money events
 * worked out from the documents of a customer or supplier, and an entry for the creation if the
 * trail has none. The joined list is sorted newest first and cut to a fixed length. Nothing is
 * stored here, so the money events follow the documents as they stand at the time of the request.
 */
import type { ActivityEntry, ActivityEvent, ActivityLogResponse } from "#shared/accounting/activity-log.ts";
import type { Call } from "../call.ts";
import { sortedBy } from "../engine.ts";
import { route } from "../router.ts";
import type { Shop } from "../store.ts";

/**
 * The little that a history needs from any kind of record. The author's name is optional in two
 * forms because a record may have it under either.
 */
interface Traced {
  id: string;
  createdAt: string;
  createdByName?: string | null;
  billedByName?: string | null;
}

const SHOWN = 100;

/**
 * Fills the fields that an event may lack with null; those passed in are spread last and win. The
 * id is put together from kind, source and time, so the same event has the same id on each request
 * although it is never saved.
 */
const recorded = (
  event: Pick<ActivityEvent, "kind" | "sourceId" | "reference" | "amount"> & Partial<ActivityEvent>,
  createdAt: string,
  actorName: string | null = null,
): ActivityEntry => ({
  id: `${event.kind}:${event.sourceId}:${createdAt}`,
  action: "recorded",
  changes: [],
  event: { billId: null, method: null, detail: null, ...event },
  actorName,
  createdAt,
});

/** When money moved, or was taken back again, and by whom. */
const doneTo = (
  { practice }: Call,
  made: { createdAt: string; createdById: string; voidedAt?: string | null; voidedById?: string },
) =>
  [
    made.voidedAt ?? made.createdAt,
    practice.people.get(made.voidedAt ? made.voidedById : made.createdById)?.name ?? null,
  ] as const;

/** Money that moved between the shop and a customer, from the documents that moved it. */
function moneyOfCustomer(call: Call, customerId: string): ActivityEntry[] {
  // A voided bill keeps its payments in the list and gains an entry for the voiding. A receipt or
  // return gives just one entry, which changes its kind and time once it is voided.
  const { shop } = call;
  const theirs = (row: { customerId: string | null }) => row.customerId === customerId;
  const bills = shop.bills.all().filter((bill) => theirs(bill) && bill.status !== "draft");
  return [
    ...bills.flatMap((bill) => {
      const { id: sourceId, billNumber: reference, total: amount } = bill;
      const about = { sourceId, billId: sourceId, reference };
      const payments = bill.payments.map(({ amount: paid, method, reference: detail, ...payment }) =>
        recorded(
          { ...about, kind: "payment", amount: paid, method, detail },
          payment.createdAt,
          payment.createdByName,
        ),
      );
      if (!bill.voidedAt) return payments;
      // The voiding carries the total of the bill, not what had been paid on it.
      const gone = { ...about, kind: "invoice_void" as const, amount, detail: bill.voidReason };
      return [...payments, recorded(gone, bill.voidedAt, bill.voidedByName)];
    }),
    ...shop.receipts
      .all()
      .filter(theirs)
      .map(({ id: sourceId, receiptNumber: reference, amount, method, note, voidReason, ...receipt }) => {
        const kind = receipt.status === "active" ? "receipt" : "receipt_void";
        // The reason for taking it back comes before the note, so a voided receipt explains its
        // voiding.
        const detail = voidReason ?? note;
        // doneTo gives the time and the name as a pair, spread into the last two parameters of
        // recorded.
        return recorded({ kind, sourceId, reference, amount, method, detail }, ...doneTo(call, receipt));
      }),
    ...shop.returns
      .all()
      .filter(theirs)
      .map(({ id: sourceId, billId, returnNumber: reference, total: amount, ...made }) => {
        const event = { sourceId, billId, reference, amount, detail: made.voidReason ?? made.note };
        // Returns have the names of both people on them, so no lookup through doneTo is needed.
        return made.voidedAt
          ? recorded({ ...event, kind: "return_void" }, made.voidedAt, made.voidedByName)
          : recorded({ ...event, kind: "return" }, made.createdAt, made.createdByName);
      }),
  ];
}

/**
 * The counterpart for suppliers. Payments and purchase returns give one entry each, and voiding
 * replaces that entry instead of adding a second.
 */
function moneyOfSupplier(call: Call, supplierId: string): ActivityEntry[] {
  const { shop } = call;
  const payments = shop.supplierPayments.all().filter((payment) => payment.supplierId === supplierId);
  const returns = shop.purchaseReturns.all().filter((made) => made.supplierId === supplierId);
  // The payment's own number becomes the reference of the event, while its reference field moves
  // into detail, where a void reason takes precedence.
  return [
    ...payments.map(({ id: sourceId, number: reference, amount, method, reference: note, ...payment }) => {
      const detail = payment.voidReason ?? note;
      const kind = payment.status === "active" ? "supplier_payment" : "supplier_payment_void";
      return recorded({ kind, sourceId, reference, amount, method, detail }, ...doneTo(call, payment));
    }),
    ...returns.map(({ id: sourceId, returnNumber: reference, total: amount, note: detail, ...made }) => {
      const kind = made.voidedAt ? "purchase_return_void" : "purchase_return";
      return recorded({ kind, sourceId, reference, amount, detail }, ...doneTo(call, made));
    }),
  ];
}

/**
 * Makes the route for one kind of record. find picks the record, and moneyOf is passed only where
 * documents of other kinds belong in the history.
 */
const trail = (
  path: string,
  find: (shop: Shop, id: string) => Traced,
  moneyOf?: (call: Call, id: string) => ActivityEntry[],
) =>
  route(`GET ${path}/{id}/activity`, "activity.view", (call: Call): ActivityLogResponse => {
    const { id, createdAt, createdByName, billedByName } = find(call.shop, call.param("id"));
    const kept = call.shop.trails.get(id) ?? [];
    const actorName = createdByName ?? billedByName ?? null;
    const created = { id: `${id}:created`, changes: [], event: null, actorName, createdAt };
    // A trail that already tells of the creation is left as it is. Otherwise the entry is made
    // from the record itself, so the history is never empty.
    const known = kept.some((entry) => entry.action === "created");
    const all = [
      ...kept,
      ...(moneyOf?.(call, id) ?? []),
      ...(known ? [] : [{ ...created, action: "created" as const }]),
    ];
    const entries = sortedBy(all, (entry) => entry.createdAt, "desc");
    // Cut after sorting, so the oldest entries drop out first, the creation among them. Exactly
    // 100 entries are not truncated; with 101, the newest 100 are shown and the flag is set.
    return { entries: entries.slice(0, SHOWN), truncated: entries.length > SHOWN };
  });

/**
 * Only customers and suppliers gather money from other documents. The rest show their own trail
 * and their creation.
 */
export const activityRoutes = [
  trail("/items", (shop, id) => shop.items.find(id)),
  trail("/customers", (shop, id) => shop.customers.find(id), moneyOfCustomer),
  trail("/suppliers", (shop, id) => shop.suppliers.find(id), moneyOfSupplier),
  trail("/bills", (shop, id) => shop.bills.find(id)),
  trail("/estimates", (shop, id) => shop.estimates.find(id)),
  trail("/purchasing/orders", (shop, id) => shop.purchaseOrders.find(id)),
  trail("/purchasing/receipts", (shop, id) => shop.goodsReceipts.find(id)),
  trail("/returns", (shop, id) => shop.returns.find(id)),
  trail("/purchase-returns", (shop, id) => shop.purchaseReturns.find(id)),
];
