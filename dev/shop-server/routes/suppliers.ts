/*
 * Serves the supplier list and forms, an account summary for one supplier, and the link that marks
 * a customer and a supplier as the same business. Balances and totals are not read from the
 * supplier row: they are worked out on request from deliveries, payments and journal movements.
 * Sums are kept as bigint paise and become rupee strings when the answer is built. The link lives
 * in shop.counterparties, from customer id to supplier id, so the customer side reads it directly
 * while the supplier side has to search. Both PUT routes store it through link and answer through
 * linkOf.
 */
import { z } from "zod";
import type { SupplierLedgerRow, SupplierSummaryResponse } from "#shared/commerce/supplier-summary.ts";
import {
  CreateSupplierSchema,
  ListSuppliersQuerySchema,
  type SupplierResponse,
  SupplierResponseSchema,
  UpdateSupplierSchema,
} from "#shared/commerce/suppliers.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { addDays, businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { collection, refuseTwin } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import type { CustomerRow } from "../store.ts";
import { customerBalance } from "../trade/customers.ts";
import { sidesOf } from "../trade/journal.ts";
import { takeCode } from "../trade/numbers.ts";
import { isListedAt, ownerOf } from "../trade/owners.ts";
import { refuseWithDocuments } from "../trade/party-documents.ts";
import { movementsOf } from "../trade/party-movements.ts";
import { deliveriesFrom, duesTo, goodsCost, goodsPayable, payableTo } from "../trade/purchases.ts";
import { average } from "../trade/sales-figures.ts";
import { sharesOf } from "../trade/shares.ts";
import { daysBetween } from "../trade/windows.ts";
import { keep } from "../trail.ts";

/** Newest first, as screens show it, and of every branch: deliveries to another one can be paid here. */
function ledgerOf(call: Call, supplierId: string): SupplierLedgerRow[] {
  const { shop } = call;
  let balance = 0n;
  const rows = movementsOf(
    call,
    supplierId,
    call.shop.branches.all().map(({ id }) => id),
  ).map(({ entry, paise, document }): SupplierLedgerRow => {
    // The balance runs in the order movementsOf gives, and a positive movement lowers it.
    // Movements of -50000 and then 20000 paise leave 500 and then 300 rupees owed.
    balance -= paise;
    const { id, number: reference } = entry.source;
    // The keys of the shares are goods receipt ids, which lead to the purchase order numbers.
    // Receipts without a number drop out in the flatMap below, and the Set names an order once
    // when two of its deliveries were paid together.
    const paid = [...sharesOf(shop, id).keys()].map((key) => shop.goodsReceipts.get(key)?.poNumber);
    return {
      id: entry.id,
      date: entry.date,
      type: document === "supplier_payment" || document === "voucher" ? "payment" : "receipt",
      reference,
      method: shop.supplierPayments.get(id)?.method ?? null,
      settles: document === "supplier_payment" ? [...new Set(paid.flatMap((number) => number ?? []))] : [],
      ...sidesOf(paise),
      balance: toRupees(balance),
    };
  });
  // Turning the rows round has to wait until here, because each balance builds on the movement
  // before it.
  return rows.reverse();
}

function summary(call: Call): SupplierSummaryResponse {
  const { shop } = call;
  const { id, creditDays } = shop.suppliers.find(call.param("id"));
  const receipts = deliveriesFrom(shop, id);
  // Payments with another status stay in the table but don't count towards totalPaid.
  const payments = shop.supplierPayments
    .all()
    .filter((payment) => payment.supplierId === id && payment.status === "active");
  const dues = duesTo(shop, id);
  const purchases = receipts.reduce((sum, receipt) => sum + goodsCost(receipt), 0n);
  const today = businessDate(call.now);
  // Settled deliveries are left out. For the rest, paid is what remains of the payable value: 1000
  // payable with 400 still due shows 600 paid.
  const outstanding = receipts.flatMap((receipt) => {
    const value = goodsPayable(shop, receipt);
    const due = dues.get(receipt.id) ?? 0n;
    if (due <= 0n) return [];
    // The credit days count from the date part of the arrival time, and without creditDays the
    // delivery is due on the day it came. With 30 credit days, a delivery is 5 days overdue on the
    // 35th day; before the due date the figure stays at 0.
    const dueDate = addDays(receipt.receivedAt.slice(0, 10), creditDays ?? 0);
    return [
      {
        purchaseReceiptId: receipt.id,
        receiptNumber: receipt.receiptNumber,
        poNumber: receipt.poNumber,
        receivedAt: receipt.receivedAt,
        dueDate,
        receiptValue: toRupees(value),
        paid: toRupees(value - due),
        outstanding: toRupees(due),
        daysOverdue: Math.max(0, daysBetween(dueDate, today)),
        branchId: receipt.branchId,
        branchName: shop.branches.get(receipt.branchId)?.name,
      },
    ];
  });
  // Lifetime purchases add up goodsCost, while the outstanding rows go by goodsPayable, so the two
  // need not agree. The last purchase date relies on deliveriesFrom putting the newest delivery at
  // the end, and is null when there is none.
  return {
    supplierId: id,
    lifetimePurchases: toRupees(purchases),
    orderCount: shop.purchaseOrders.all().filter((order) => order.supplierId === id).length,
    avgOrderValue: average(purchases, receipts.length),
    payable: toRupees(payableTo(shop, id)),
    totalPaid: toRupees(payments.reduce((sum, payment) => sum + toPaise(payment.amount), 0n)),
    lastPurchaseDate: receipts.at(-1)?.receivedAt ?? null,
    ledger: ledgerOf(call, id),
    outstanding,
  };
}

type Party = Pick<CustomerRow | SupplierResponse, "id" | "name" | "phone" | "gstin">;

/**
 * Cuts a full row down to four fields, so that the answer about one party doesn't carry the whole
 * record of the other.
 */
const brief = ({ id, name, phone, gstin }: Party) => ({ id, name, phone, gstin });

/** The same business as a customer and as a supplier, seen from one of the two. */
function linkOf(call: Call, from: "customer" | "supplier", customerId?: string, supplierId?: string) {
  const { shop } = call;
  const customer = shop.customers.get(customerId);
  const supplier = shop.suppliers.get(supplierId);
  // The far side decides whether there is a link at all. Without it both balances stay at "0.00",
  // even if the near side owes or is owed something.
  const linked = from === "customer" ? supplier : customer;
  const receivable = linked && customer ? toRupees(customerBalance(shop, customer.id)) : "0.00";
  const payable = linked && supplier ? toRupees(payableTo(shop, supplier.id)) : "0.00";
  const own = from === "customer" ? customer : supplier;
  const others: Party[] = from === "customer" ? shop.suppliers.all() : shop.customers.all();
  const suggestions = others.flatMap((party) => {
    // A shared gstin comes before a shared phone. It counts only if the near side has one, so two
    // parties without a gstin don't match on that.
    const match =
      own?.gstin && party.gstin === own.gstin ? "gstin" : party.phone === own?.phone ? "phone" : null;
    return match ? [{ ...brief(party), match }] : [];
  });
  // Net is seen from the shop: 500 receivable against 800 payable gives -300. Suggestions are for
  // choosing a partner, so they are emptied once there is one.
  return {
    linked: linked ? brief(linked) : null,
    receivable,
    payable,
    net: toRupees(toPaiseSigned(receivable) - toPaiseSigned(payable)),
    suggestions: linked ? [] : suggestions,
  };
}

/**
 * The map has no index by supplier, so this walks its entries and takes the first match. It gives
 * one clear answer only while a supplier belongs to a single customer, which the isFree check in
 * link upholds.
 */
const customerOf = ({ shop }: Call, supplierId: string) =>
  [...shop.counterparties].find(([, linked]) => linked === supplierId)?.[0];

/** One customer is one supplier. Whoever stands on the other side must be free. */
function link(call: Call, customerId: string, supplierId: string | null, isFree: boolean): void {
  const { counterparties, customers, suppliers } = call.shop;
  // Read before the map changes, because the trail below needs the old supplier.
  const before = counterparties.get(customerId);
  // The caller works out isFree, since each route has to look at a different side. It has no
  // effect when supplierId is null, as unlinking takes nothing from anybody.
  if (supplierId && !isFree) throw conflict("That business is linked already. Unlink it there first.");
  if (supplierId) counterparties.set(customers.find(customerId).id, suppliers.find(supplierId).id);
  else counterparties.delete(customerId);
  const nameOf = (id: string | null | undefined) => suppliers.get(id)?.name ?? null;
  const name = customers.find(customerId).name;
  // Storing the same link again leaves no trace in the trail. The map gives undefined for no link
  // and the request gives null, so null is turned into undefined before comparing.
  if (before === (supplierId ?? undefined)) return;
  // Moving a customer from supplier A to supplier B makes three entries: one on the customer, one
  // on A that lost it and one on B that gained it.
  keep(call, customerId, [{ field: "linkedSupplier", from: nameOf(before), to: nameOf(supplierId) }]);
  if (before) keep(call, before, [{ field: "linkedCustomer", from: name, to: null }]);
  if (supplierId) keep(call, supplierId, [{ field: "linkedCustomer", from: null, to: name }]);
}

export const supplierRoutes = [
  ...collection({
    path: "/suppliers",
    table: (shop) => shop.suppliers,
    record: SupplierResponseSchema,
    create: CreateSupplierSchema,
    update: UpdateSupplierSchema,
    access: { view: "suppliers.view", create: "suppliers.create", edit: "suppliers.edit" },
    // The query value is text, hence the comparison with "true". The payable is worked out last,
    // just for suppliers that pass the branch test when the filter is on.
    isListed: ({ shop, query, viewedBranches }, supplier) =>
      isListedAt(viewedBranches, supplier) &&
      (query.hasPayables !== "true" || payableTo(shop, supplier.id) > 0n),
    query: ListSuppliersQuerySchema,
    searched: (supplier) => [supplier.name, supplier.code, supplier.phone, supplier.companyName],
    workOut(call, { code }, known) {
      const { shop } = call;
      // Runs for new and changed suppliers alike, while the code and owner below are worked out
      // for new ones alone.
      refuseTwin(shop.suppliers, known, "code", code);
      const taken = shop.suppliers.all().map((supplier) => supplier.code);
      if (known) return {};
      const owner = ownerOf(call, "suppliers", call.branchId);
      // A code that was typed in is kept. Otherwise takeCode gets the codes in use and a pattern,
      // by which the sequence 7 would read SUP-7.
      return code ? owner : { ...owner, code: takeCode(shop, taken, (seq) => `SUP-${seq}`) };
    },
    reply({ shop }, supplier) {
      const last = deliveriesFrom(shop, supplier.id).at(-1);
      return {
        ...supplier,
        payable: toRupees(payableTo(shop, supplier.id)),
        lastPurchaseDate: last?.receivedAt ?? null,
        lastPurchaseAmount: last ? toRupees(goodsCost(last)) : null,
      };
    },
    beforeRemove({ shop }, supplier) {
      // Any balance blocks removal, in either direction: an advance paid to the supplier counts as
      // much as a debt.
      if (payableTo(shop, supplier.id) !== 0n) throw conflict("This supplier's account is not settled");
      // A settled account is not enough, because documents still point to the supplier by
      // supplierId. These are the tables handed over for that check.
      const { goodsReceipts, purchaseOrders, purchaseReturns, supplierPayments, expenses } = shop;
      refuseWithDocuments(shop, supplier, "supplierId", [
        ...[goodsReceipts, purchaseOrders, purchaseReturns, supplierPayments, expenses],
      ]);
    },
  }),
  route("GET /suppliers/{id}/summary", "suppliers.view", summary),
  route("GET /customers/{id}/counterparty", "customers.view", (call) =>
    linkOf(call, "customer", call.param("id"), call.shop.counterparties.get(call.param("id"))),
  ),
  route("PUT /customers/{id}/counterparty", "customers.edit", (call) => {
    const { supplierId } = call.read(z.object({ supplierId: z.string().nullable() }));
    const customerId = call.param("id");
    const linked = supplierId ? customerOf(call, supplierId) : undefined;
    // The supplier is free if no customer has it, or if this customer has it already, so the same
    // request can be sent twice.
    link(call, customerId, supplierId, !linked || linked === customerId);
    return linkOf(call, "customer", call.param("id"), supplierId ?? undefined);
  }),
  route("GET /suppliers/{id}/counterparty", "suppliers.view", (call) =>
    linkOf(call, "supplier", customerOf(call, call.param("id")), call.param("id")),
  ),
  route("PUT /suppliers/{id}/counterparty", "suppliers.edit", (call) => {
    const { customerId } = call.read(z.object({ customerId: z.string().nullable() }));
    const supplierId = call.param("id");
    // Has to be read before link runs: afterwards the map may hold both the old and the new
    // customer for this supplier.
    const before = customerOf(call, supplierId);
    const linked = customerId ? call.shop.counterparties.get(customerId) : undefined;
    // The new link comes first because it can be refused; the old customer then keeps its place.
    // Only after it succeeds is the old one unlinked, which is also all that happens when
    // customerId is null.
    if (customerId) link(call, customerId, supplierId, !linked || linked === supplierId);
    if (before && before !== customerId) link(call, before, null, true);
    return linkOf(call, "supplier", customerId ?? undefined, call.param("id"));
  }),
];
