import {
  CreateReceiptSchema,
  ListReceiptsQuerySchema,
  type ReceiptAllocationResponse,
  type ReceiptAllocationSuggestion,
  type ReceiptResponse,
  ReceiptResponseSchema,
  type ReceiptSuggestion,
  ReceiptSuggestionQuerySchema,
  VoidReceiptSchema,
} from "#shared/commerce/receipts.ts";
import { allocateOutstanding } from "#shared/documents/settlement.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { BillRow, OfBranch } from "../store.ts";
import { owe, paymentOf, receiveMoney, settled } from "../trade/bills.ts";
import { takeNumber } from "../trade/numbers.ts";

type ReceiptRow = OfBranch<ReceiptResponse>;

const reply = (row: ReceiptRow) => ReceiptResponseSchema.parse(row);

/** What the customer still owes, the oldest invoice first. */
function openBills(call: Call, customerId: string): BillRow[] {
  const open = call.shop.bills
    .all()
    .filter(
      (bill) =>
        bill.customerId === customerId && bill.status === "finalized" && toPaise(bill.balanceDue) > 0n,
    );
  return sortedBy(open, (bill) => `${bill.invoiceDate} ${bill.createdAt}`);
}

const spread = (bills: BillRow[], paise: bigint) =>
  allocateOutstanding(
    bills.map((bill) => ({ key: bill.id, outstanding: toPaise(bill.balanceDue) })),
    paise,
  );

function suggest(call: Call): ReceiptSuggestion {
  const { customerId, amount } = call.filters(ReceiptSuggestionQuerySchema);
  const bills = openBills(call, customerId);
  const shares = spread(bills, toPaise(amount));
  const today = Date.parse(businessDate(call.now));
  const given = [...shares.values()].reduce((sum, share) => sum + share, 0n);
  return {
    customerId,
    customerName: call.shop.customers.find(customerId).name,
    totalOutstanding: toRupees(bills.reduce((sum, bill) => sum + toPaise(bill.balanceDue), 0n)),
    invoices: bills.map(
      (bill): ReceiptAllocationSuggestion => ({
        billId: bill.id,
        billNumber: bill.billNumber,
        invoiceDate: bill.invoiceDate,
        dueDate: bill.dueDate,
        billTotal: bill.total,
        outstanding: bill.balanceDue,
        suggested: toRupees(shares.get(bill.id) ?? 0n),
        daysOverdue: Math.max(
          0,
          Math.floor((today - Date.parse(bill.dueDate ?? businessDate(call.now))) / 86_400_000),
        ),
        ...(bill.branchId !== call.branchId && {
          branchId: bill.branchId,
          branchName: call.shop.branches.get(bill.branchId)?.name,
        }),
      }),
    ),
    unallocatedAmount: toRupees(toPaise(amount) - given),
  };
}

function allocate(call: Call, billId: string, paise: bigint): ReceiptAllocationResponse {
  const bill = call.shop.bills.find(billId);
  if (paise > toPaise(bill.balanceDue))
    throw invalid(`Only ₹${bill.balanceDue} is due on ${bill.billNumber}`);
  const paid = call.shop.bills.put(
    settled({ ...bill, allocated: toRupees(toPaise(bill.allocated) + paise) }),
  );
  return {
    paymentId: crypto.randomUUID(),
    billId,
    billNumber: bill.billNumber,
    invoiceDate: bill.invoiceDate,
    dueDate: bill.dueDate,
    billTotal: bill.total,
    amount: toRupees(paise),
    balanceAfter: paid.balanceDue,
  };
}

function create(call: Call): ReceiptResponse {
  const { allocations: asked, idempotencyKey, ...input } = call.read(CreateReceiptSchema);
  const { shop } = call;
  const known = shop.receipts.get(shop.done.get(idempotencyKey ?? ""));
  if (known) return reply(known);
  const customer = shop.customers.find(input.customerId);
  const amount = toPaise(input.amount);
  const shares = asked
    ? new Map(asked.map((share) => [share.billId, toPaise(share.amount)]))
    : spread(openBills(call, customer.id), amount);
  const given = [...shares.values()].reduce((sum, share) => sum + share, 0n);
  if (given > amount) throw invalid("More is allocated than was received");

  const allocations = [...shares].map(([billId, paise]) => allocate(call, billId, paise));
  const { moneyAccountId } = paymentOf(call, call.branchId, input);
  owe(shop, customer.id, -amount);
  receiveMoney(shop, moneyAccountId, amount);
  const details = {
    ...input,
    customerName: customer.name,
    receiptNumber: takeNumber(call, "receiptVoucher").number,
    receiptDate: input.receiptDate ?? businessDate(call.now),
    amount: toRupees(amount),
    allocatedAmount: toRupees(given),
    unallocatedAmount: toRupees(amount - given),
    allocations,
    moneyAccountId,
  };
  const made = newRecord(ReceiptResponseSchema, details, call.time);
  if (idempotencyKey) shop.done.set(idempotencyKey, made.id);
  return reply(shop.receipts.put({ ...made, branchId: call.branchId, createdById: call.person.id }));
}

export function voidReceipt(call: Call, id: string, voidReason: string): ReceiptResponse {
  const receipt = call.shop.receipts.find(id);
  if (receipt.status !== "active") throw conflict("This receipt has been cancelled already");
  for (const { billId, amount } of receipt.allocations) {
    const bill = call.shop.bills.find(billId);
    const allocated = toRupees(toPaise(bill.allocated) - toPaise(amount));
    call.shop.bills.put(settled({ ...bill, allocated }));
  }
  owe(call.shop, receipt.customerId, toPaise(receipt.amount));
  receiveMoney(call.shop, receipt.moneyAccountId, -toPaise(receipt.amount));
  return reply(call.shop.receipts.change(id, { status: "voided", voidReason }));
}

export const receiptRoutes = [
  route("GET /receipts", "billing.view", (call) => {
    const { customerId, status, from, to } = call.filters(ListReceiptsQuerySchema);
    const branches = call.viewedBranches;
    const rows = call.shop.receipts
      .all()
      .filter(
        (row) =>
          branches.includes(row.branchId) &&
          (!customerId || row.customerId === customerId) &&
          (!status || row.status === status) &&
          (!from || row.receiptDate >= from) &&
          (!to || row.receiptDate <= to),
      );
    return pageOf(call, rows.reverse(), reply);
  }),
  route("GET /receipts/suggest", "billing.payment.record", suggest),
  route("GET /receipts/{id}", "billing.view", (call) => reply(call.shop.receipts.find(call.param("id")))),
  route("POST /receipts", "billing.payment.record", create),
  route("POST /receipts/{id}/void", "billing.invoice.void", (call) =>
    voidReceipt(call, call.param("id"), call.read(VoidReceiptSchema).reason),
  ),
];
