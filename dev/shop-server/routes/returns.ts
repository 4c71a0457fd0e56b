/*
 * Takes goods back against issued invoices, and edits, voids or deletes such returns. A client
 * looks up what can still come back, then posts lines that are valued against the invoice and
 * booked with their refund or credit. An edit undoes the booking and books the changed row anew,
 * while voiding and deleting undo it and keep the row under a new status. The row, the books and
 * the invoice have to change together, so the order of steps in each of these matters.
 */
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
  ReturnResponseSchema,
  VoidReturnSchema,
} from "#shared/commerce/sales-returns.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, isWithin, newRecord, pageOf, sortedBy } from "../engine.ts";
import { conflict, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { BillRow, Shop } from "../store.ts";
import { billsOwedBy, billView, dueOn } from "../trade/bill-money.ts";
import { editabilityOf, refuseFixed } from "../trade/edit-window.ts";
import { changeHeld } from "../trade/held-money.ts";
import { takeNumber } from "../trade/numbers.ts";
import {
  bookReturn,
  type ReturnRow,
  returnableLines,
  returnView,
  undoReturn,
  valueReturn,
} from "../trade/returns.ts";

const reply = (call: Call, row: ReturnRow) => returnView(call.shop, row);
const find = (call: Call) => call.shop.returns.find(call.param("id"));

/**
 * One line with something left is enough. Quantities are text and have to be made numbers before
 * they are compared.
 */
const canReturn = (lines: readonly ReturnableLine[]) =>
  lines.some((line) => Number(line.quantityReturnable) > 0);

/** Named only where the invoice is another branch's. */
const otherBranch = ({ shop, branchId }: Call, bill: BillRow) =>
  bill.branchId === branchId ? undefined : shop.branches.get(bill.branchId)?.name;

function returnable(call: Call): ReturnableBill {
  const bill = call.shop.bills.find(call.param("billId"));
  // A client that is editing a return can name it in the query, just as the edit below passes its
  // own id when it works out the lines.
  const lines = returnableLines(call.shop, bill, call.query.forReturn);
  const owed = dueOn(call.shop, bill);
  const others = bill.customerId ? billsOwedBy(call.shop, bill.customerId) : [];
  // This invoice is left out because its own due is given as balanceDue. If it owes 200 and two
  // others owe 300 and 100, otherDues is 400. Without a customer there are no others and the sum
  // is 0.
  const otherDues = others.reduce((sum, other) => (other === bill ? sum : sum + dueOn(call.shop, other)), 0n);
  // Each payment method is named once in paidVia, however many payments used it.
  return {
    billId: bill.id,
    branchName: otherBranch(call, bill),
    billNumber: bill.billNumber,
    invoiceDate: bill.invoiceDate,
    customerId: bill.customerId,
    customerName: bill.customerName,
    paidVia: [...new Set(billView(call.shop, bill).payments.map((payment) => payment.method))],
    total: bill.total,
    balanceDue: toRupees(owed),
    otherDues: toRupees(otherDues),
    lines,
    discountAfterTax: bill.discountAfterTax,
    roundOff: bill.roundOff,
    hasReturnableLines: canReturn(lines),
  };
}

/** A credit note is of the registration that issued the invoice, whatever the shop allows its branches. */
function refuseElsewhere({ shop, settings, branchId }: Call, bill: BillRow): void {
  if (bill.branchId === branchId) return;
  const [here, there] = [shop.branches.find(branchId), shop.branches.find(bill.branchId)];
  // Tested before the setting, so allowing returns across branches opens only those branches that
  // share a registration.
  if (here.registrationId !== there.registrationId)
    throw conflict(`${bill.billNumber} is under another GST registration. Take it back at ${there.name}.`);
  if (!settings.billing.allowCrossBranchReturns)
    throw conflict(`${bill.billNumber} is an invoice of ${there.name}. Take it back there.`);
}

/**
 * Everything that may refuse the request comes before the number is taken: the state of the
 * invoice, its branch, the quantities and the customer needed for credit.
 */
function create(call: Call) {
  const { billId, lines, idempotencyKey, creditUse, moneyAccountId, ...input } =
    call.read(CreateReturnSchema);
  const { shop } = call;
  // A key that was stored before answers with the return it made. Without this, a repeated request
  // would try to take the same goods back again.
  const known = shop.returns.get(shop.done.get(idempotencyKey ?? ""));
  if (known) return reply(call, known);
  const bill = shop.bills.find(billId);
  if (bill.status !== "finalized") throw conflict("Only an issued invoice can be returned");
  refuseElsewhere(call, bill);
  // The value comes from the invoice and what is still returnable on it, not from amounts sent by
  // the client.
  const goods = valueReturn(bill, returnableLines(shop, bill), lines);
  const { billNumber, customerId, customerName } = bill;
  // Credit is kept for a customer, so an invoice without one can only be refunded in another way.
  if (input.refundMethod === "credit" && !customerId)
    throw invalid("Store credit needs a customer on the invoice");
  const header = { ...input, billId, billNumber, customerId, customerName, createdByName: call.person.name };
  const returnDate = input.returnDate ?? businessDate(call.now);
  // The number is drawn for the date of the return, which can differ from today, so the date has
  // to be settled first.
  const returnNumber = takeNumber(call, "return", call.branchId, null, returnDate).number;
  // The computed figures are spread after the header and win where both have a field of the same
  // name.
  const made = newRecord(ReturnResponseSchema, { ...header, ...goods, returnDate, returnNumber }, call.time);
  const row = { ...made, branchId: call.branchId, createdById: call.person.id };
  const booked = bookReturn(call, row, bill, { creditUse, moneyAccountId });
  // The key is stored once the booking has gone through. If booking throws, the key stays unused
  // and the client can send the request again.
  if (idempotencyKey) shop.done.set(idempotencyKey, booked.id);
  return reply(call, booked);
}

/** Money that was paid out cannot be taken back by an edit. */
function editability(call: Call, row: ReturnRow): DocumentEditability {
  const answer = editabilityOf(call, "salesReturn", row);
  // Store credit is not counted as paid out, and neither is a refund of 0.
  const isPaidOut = row.refundMethod !== "credit" && toPaise(row.refunded) > 0n;
  // A reason that already blocks the edit is kept; the refund is named only when there is no
  // other. The answer on deleting is passed on unchanged.
  return isPaidOut && answer.editBlockedReason === null
    ? { ...answer, editBlockedReason: "refunded" }
    : answer;
}

/**
 * The edit replaces the booking as a whole instead of correcting single amounts.
 */
function edit(call: Call) {
  const { lines, returnDate, ...input } = call.read(EditReturnSchema);
  const known = find(call);
  const { editBlockedReason } = editability(call, known);
  refuseFixed("return", editBlockedReason);
  const bill = call.shop.bills.find(known.billId);
  // The old booking still stands at this point, so the return's id goes along to tell its own
  // quantities from those of other returns.
  const goods = valueReturn(bill, returnableLines(call.shop, bill, known.id), lines);
  // A note left out of the request is cleared, while a date left out stays as it was.
  const changed = {
    note: input.note ?? null,
    reason: input.reason,
    returnDate: returnDate ?? known.returnDate,
  };
  // Has to be read before the undo, while the old entries still stand. If the return's own entry
  // had a line for another invoice, the new booking settles again; if not, the credit is kept.
  // Entries that used the credit later are passed over.
  const creditUse = settledOthers(call.shop, known) ? "settle" : "keep";
  // Undoing and booking again run inside one change of the held money, so it is judged by the
  // outcome and not by the gap between the two.
  changeHeld(call, known.id, () => {
    undoReturn(call, known, true);
    // Starting from the known row keeps its id, number and branch; only the changed fields, the
    // new value and the edit count replace what was there.
    const row = { ...known, ...changed, ...goods, editCount: known.editCount + 1 };
    bookReturn(call, row, bill, { creditUse, isEdit: true });
  });
  // The row is looked up again, since the one read at the start has the figures from before the
  // edit.
  return reply(call, find(call));
}

/** Whether its credit went to other invoices at once; those that it paid later are not meant. */
const settledOthers = ({ books }: Shop, { id, billId }: ReturnRow) =>
  books
    .standing(id)
    .some(
      ({ source, lines }) =>
        source.type !== "credit_used" && lines.some(({ documentId }) => documentId && documentId !== billId),
    );

function undo(call: Call, status: "voided" | "deleted", voidReason: string) {
  const known = find(call);
  // A second undo would reverse the same goods and money twice.
  if (known.status === "voided" || known.status === "deleted")
    throw conflict("This return has been undone already");
  // Only deleting has to respect this block. Voiding goes ahead without asking for it.
  if (status === "deleted") refuseFixed("return", editability(call, known).deleteBlockedReason);
  changeHeld(call, known.id, () => undoReturn(call, known));
  const undone = { status, voidReason, voidedAt: call.time, voidedByName: call.person.name };
  // The row stays in the store with its reason, time and person, so it can still be opened by its
  // id.
  return reply(call, call.shop.returns.change(known.id, undone));
}

function matching(call: Call, query: z.output<typeof ListReturnsQuerySchema>): ReturnRow[] {
  const { search, status, customerId, customerIds, createdByIds, billId, from, to } = query;
  // An invoice tells of all that came back, also where this person doesn't work.
  const branches = billId ? call.partyBranches : call.viewedBranches;
  // All filters that were given must hold together. Without a status, deleted returns are left out
  // and voided ones stay in the list.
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
        isWithin(row.returnDate, from, to),
    );
}

/**
 * Voiding needs the same right as voiding an invoice, while deleting goes with the right to edit
 * an issued return.
 */
export const returnRoutes = [
  route("GET /returns", "billing.view", (call) => {
    const query = call.filters(ListReturnsQuerySchema);
    // The usual order puts the time of making behind the date, so returns of one day keep a fixed
    // order. Amounts are compared as numbers; as text, 100.00 would come before 90.00.
    const rows = inOrder(matching(call, query), query, {
      usual: (row) => `${row.returnDate} ${row.createdAt}`,
      amount: (row) => Number(row.total),
      returnNumber: (row) => row.returnNumber,
    });
    return pageOf(call, rows, (row) => reply(call, row));
  }),
  route("GET /returns/returnable-invoices", "returns.create", (call) => {
    const { search, limit } = call.filters(ReturnableInvoicesQuerySchema);
    // Where returns across branches are allowed, the search reaches all the person's own branches
    // and not just those in view.
    const branches = call.settings.billing.allowCrossBranchReturns ? call.ownBranches : call.viewedBranches;
    const found = call.shop.bills
      .all()
      .filter((bill) => bill.status === "finalized" && branches.includes(bill.branchId))
      .filter((bill) => !search || holds([bill.billNumber, bill.customerName, bill.customerPhone], search));
    const invoices: ReturnableInvoice[] = [];
    // What is left on an invoice is worked out one at a time, newest first, and stops once the
    // list is full, so older invoices cost nothing.
    for (const bill of sortedBy(found, ({ createdAt }) => createdAt, "desc")) {
      if (invoices.length === (limit ?? 20)) break;
      // An invoice with nothing left is skipped without using up a place. With a limit of 2 and
      // the newest one fully returned, the next two that have goods left are listed.
      if (!canReturn(returnableLines(call.shop, bill))) continue;
      const { id, billNumber, invoiceDate, customerName, total, items } = bill;
      const branchName = otherBranch(call, bill);
      const itemCount = items.length;
      invoices.push({ billId: id, branchName, billNumber, invoiceDate, customerName, total, itemCount });
    }
    return { items: invoices };
  }),
  route("GET /returns/returnable/{billId}", "billing.view", returnable),
  route("GET /returns/{id}", "billing.view", (call) => reply(call, find(call))),
  route("POST /returns", "returns.create", create),
  route("GET /returns/{id}/editability", "billing.view", (call) => editability(call, find(call))),
  route("POST /returns/{id}/edit", "returns.edit_issued", edit, { of: "returns" }),
  route(
    "POST /returns/{id}/delete",
    "returns.edit_issued",
    (call) => undo(call, "deleted", call.read(DeleteDocumentSchema).reason),
    { of: "returns" },
  ),
  route(
    "POST /returns/{id}/void",
    "billing.invoice.void",
    (call) => undo(call, "voided", call.read(VoidReturnSchema).reason),
    { of: "returns" },
  ),
];
