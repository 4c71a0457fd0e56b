import type { z } from "zod";
import { DeleteDocumentSchema, type DocumentEditability } from "#shared/commerce/edit-blocks.ts";
import {
  CreateReturnSchema,
  EditReturnSchema,
  ListReturnsQuerySchema,
  type ReturnableBill,
  type ReturnableInvoice,
  ReturnableInvoicesQuerySchema,
  type ReturnableLine,
  type ReturnResponse,
  ReturnResponseSchema,
  VoidReturnSchema,
} from "#shared/commerce/sales-returns.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { BillRow, OfBranch } from "../store.ts";
import { lesser, owe, settled } from "../trade/bills.ts";
import { editabilityOf } from "../trade/edit-window.ts";
import { takeNumber } from "../trade/numbers.ts";
import { stockThousandths } from "../trade/quantities.ts";
import { returnableLines, valueReturn } from "../trade/returns.ts";
import { receiveStock, reverseStock, tracksStock } from "../trade/stock.ts";

type ReturnRow = OfBranch<ReturnResponse>;

const reply = (row: ReturnRow) => ReturnResponseSchema.parse(row);
const find = (call: Call) => call.shop.returns.find(call.param("id"));

const canReturn = (lines: readonly ReturnableLine[]) =>
  lines.some((line) => Number(line.quantityReturnable) > 0);

/** Named only where the invoice is another branch's. */
const otherBranch = ({ shop, branchId }: Call, bill: BillRow) =>
  bill.branchId === branchId ? undefined : shop.branches.get(bill.branchId)?.name;

function returnable(call: Call): ReturnableBill {
  const bill = call.shop.bills.find(call.param("billId"));
  const lines = returnableLines(call.shop, bill, call.query.forReturn);
  const owed = toPaise(bill.balanceDue);
  const balance = call.shop.customers.get(bill.customerId)?.balance ?? "0";
  const dues = balance.startsWith("-") ? 0n : toPaise(balance);
  return {
    billId: bill.id,
    branchName: otherBranch(call, bill),
    billNumber: bill.billNumber,
    invoiceDate: bill.invoiceDate,
    customerId: bill.customerId,
    customerName: bill.customerName,
    paidVia: [...new Set(bill.payments.map((payment) => payment.method))],
    total: bill.total,
    balanceDue: bill.balanceDue,
    otherDues: toRupees(dues > owed ? dues - owed : 0n),
    lines,
    discountAfterTax: bill.discountAfterTax,
    roundOff: bill.roundOff,
    hasReturnableLines: canReturn(lines),
  };
}

/** Puts the goods back and settles their value: the invoice's own balance first, then the customer. */
function book(call: Call, row: ReturnRow, bill: BillRow): ReturnRow {
  const { shop, time } = call;
  for (const { billItemId, quantity } of row.lines) {
    const sold = bill.items.find((line) => line.id === billItemId);
    const item = shop.items.get(sold?.itemId);
    if (!sold || !tracksStock(item)) continue;
    const received = stockThousandths(quantity, sold.unitFactor);
    const layer = {
      itemId: item.id,
      branchId: row.branchId,
      received,
      receivedAt: time,
      unitCost: item.purchasePrice ?? "0.00",
    };
    const cause = { sourceType: "sales_return", sourceId: row.id, reference: row.returnNumber, time };
    receiveStock(shop, { ...layer, origin: "adjustment" }, { ...cause, reason: "sales_return" });
  }
  const total = toPaise(row.total);
  const applied = lesser(total, toPaise(bill.balanceDue));
  const isCredit = row.refundMethod === "credit";
  if (isCredit && !bill.customerId) throw invalid("Store credit needs a customer on the invoice");
  shop.bills.put(settled({ ...bill, allocated: toRupees(toPaise(bill.allocated) + applied) }));
  owe(shop, bill.customerId, -(isCredit ? total : applied));
  return shop.returns.put({
    ...row,
    appliedToInvoice: toRupees(applied),
    refunded: toRupees(total - applied),
    status: isCredit ? "credit" : applied === total ? "adjusted" : "refunded",
  });
}

function unbook(call: Call, row: ReturnRow): BillRow {
  const { shop, time } = call;
  const bill = shop.bills.find(row.billId);
  const cause = { reason: "sales_return" as const, sourceType: "sales_return", sourceId: row.id, time };
  const itemIds = row.lines.flatMap((line) => line.itemId ?? []);
  reverseStock(shop, row.id, itemIds, { ...cause, reference: row.returnNumber });
  const applied = toPaise(row.appliedToInvoice);
  owe(shop, bill.customerId, row.refundMethod === "credit" ? toPaise(row.total) : applied);
  return shop.bills.put(settled({ ...bill, allocated: toRupees(toPaise(bill.allocated) - applied) }));
}

function create(call: Call) {
  const {
    billId,
    lines,
    idempotencyKey,
    creditUse: _,
    moneyAccountId: __,
    ...input
  } = call.read(CreateReturnSchema);
  const { shop } = call;
  const known = shop.returns.get(shop.done.get(idempotencyKey ?? ""));
  if (known) return reply(known);
  const bill = shop.bills.find(billId);
  if (bill.status !== "finalized") throw conflict("Only an issued invoice can be returned");
  const goods = valueReturn(bill, returnableLines(shop, bill), lines);
  const { billNumber, customerId, customerName } = bill;
  const header = { ...input, billId, billNumber, customerId, customerName, createdByName: call.person.name };
  const returnDate = input.returnDate ?? businessDate(call.now);
  const returnNumber = takeNumber(call, "return").number;
  const made = newRecord(ReturnResponseSchema, { ...header, ...goods, returnDate, returnNumber }, call.time);
  const row = book(call, { ...made, branchId: call.branchId, createdById: call.person.id }, bill);
  if (idempotencyKey) shop.done.set(idempotencyKey, row.id);
  return reply(row);
}

/** Money that was paid out cannot be taken back by an edit. */
function editability(call: Call, row: ReturnRow): DocumentEditability {
  const answer = editabilityOf(call, "salesReturn", row);
  const isPaidOut = row.refundMethod !== "credit" && toPaise(row.refunded) > 0n;
  return isPaidOut && answer.editBlockedReason === null
    ? { ...answer, editBlockedReason: "refunded" }
    : answer;
}

function edit(call: Call) {
  const { lines, returnDate, ...input } = call.read(EditReturnSchema);
  const known = find(call);
  const { editBlockedReason } = editability(call, known);
  if (editBlockedReason) throw conflict(`This return can't be edited (${editBlockedReason})`);
  const bill = call.shop.bills.find(known.billId);
  const goods = valueReturn(bill, returnableLines(call.shop, bill, known.id), lines);
  const changed = {
    note: input.note ?? null,
    reason: input.reason,
    returnDate: returnDate ?? known.returnDate,
  };
  return reply(
    book(call, { ...known, ...changed, ...goods, editCount: known.editCount + 1 }, unbook(call, known)),
  );
}

function undo(call: Call, status: "voided" | "deleted", voidReason: string) {
  const known = find(call);
  if (known.status === "voided" || known.status === "deleted")
    throw conflict("This return has been undone already");
  unbook(call, known);
  const undone = { status, voidReason, voidedAt: call.time, voidedByName: call.person.name };
  return reply(call.shop.returns.change(known.id, undone));
}

function matching(call: Call, query: z.output<typeof ListReturnsQuerySchema>): ReturnRow[] {
  const { search, status, customerId, customerIds, createdByIds, billId, from, to } = query;
  const branches = call.viewedBranches;
  return call.shop.returns
    .all()
    .filter(
      (row) =>
        branches.includes(row.branchId) &&
        (status ? row.status === status : row.status !== "deleted") &&
        (!search || holds([row.returnNumber, row.billNumber, row.customerName], search)) &&
        (!customerId || row.customerId === customerId) &&
        (!customerIds || customerIds.includes(row.customerId ?? "")) &&
        (!createdByIds || createdByIds.includes(row.createdById)) &&
        (!billId || row.billId === billId) &&
        (!from || row.returnDate >= from) &&
        (!to || row.returnDate <= to),
    );
}

export const returnRoutes = [
  route("GET /returns", "billing.view", (call) => {
    const query = call.filters(ListReturnsQuerySchema);
    const key = {
      amount: (row: ReturnRow) => Number(row.total),
      returnNumber: (row: ReturnRow) => row.returnNumber,
    };
    const byDate = (row: ReturnRow) => `${row.returnDate} ${row.createdAt}`;
    const rows = matching(call, query);
    const order = query.sort === "amount" || query.sort === "returnNumber" ? key[query.sort] : byDate;
    return pageOf(call, sortedBy(rows, order, query.order ?? "desc"), reply);
  }),
  route("GET /returns/returnable-invoices", "returns.create", (call) => {
    const { search, limit } = call.filters(ReturnableInvoicesQuerySchema);
    const branches = call.settings.billing.allowCrossBranchReturns ? call.ownBranches : call.viewedBranches;
    const found = call.shop.bills
      .all()
      .filter((bill) => bill.status === "finalized" && branches.includes(bill.branchId))
      .filter((bill) => !search || holds([bill.billNumber, bill.customerName, bill.customerPhone], search));
    const invoices: ReturnableInvoice[] = [];
    for (const bill of sortedBy(found, ({ createdAt }) => createdAt, "desc")) {
      if (invoices.length === (limit ?? 20)) break;
      if (!canReturn(returnableLines(call.shop, bill))) continue;
      const { id, billNumber, invoiceDate, customerName, total, items } = bill;
      const branchName = otherBranch(call, bill);
      const itemCount = items.length;
      invoices.push({ billId: id, branchName, billNumber, invoiceDate, customerName, total, itemCount });
    }
    return { items: invoices };
  }),
  route("GET /returns/returnable/{billId}", "billing.view", returnable),
  route("GET /returns/{id}", "billing.view", (call) => reply(find(call))),
  route("POST /returns", "returns.create", create),
  route("GET /returns/{id}/editability", "billing.view", (call) => editability(call, find(call))),
  route("POST /returns/{id}/edit", "returns.edit_issued", edit),
  route("POST /returns/{id}/delete", "returns.edit_issued", (call) =>
    undo(call, "deleted", call.read(DeleteDocumentSchema).reason),
  ),
  route("POST /returns/{id}/void", "billing.invoice.void", (call) =>
    undo(call, "voided", call.read(VoidReturnSchema).reason),
  ),
];
