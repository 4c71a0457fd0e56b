/*
 * Takes a bill through its life: written as a draft, perhaps laid aside under a draft number, then
 * issued, paid, corrected, voided or restored. The handlers check status, rights and settings and
 * leave the writing and booking to the trade functions. Requests that may be sent twice are
 * recognised by keys in shop.done, which lead to the bill they were used for. Lists and summaries
 * share one set of filters, so their figures agree on which bills match. What is due or paid is
 * asked from the money functions each time and not kept here.
 */
import type { z } from "zod";
import { type BillEditability, EditIssuedBillSchema } from "#shared/commerce/bill-edits.ts";
import { RecordBillPaymentRequestSchema } from "#shared/commerce/bill-payments.ts";
import {
  type BillDetailResponse,
  BillListSummaryQuerySchema,
  BillNextNumberQuerySchema,
  BillResponseSchema,
  CreateBillSchema,
  FinalizeBillSchema,
  ListBillsQuerySchema,
  type UpdateDraftBill,
  UpdateDraftBillSchema,
  VoidBillSchema,
} from "#shared/commerce/bills.ts";
import { STANDARD_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import { businessDate, financialYearOf, formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { Call } from "../call.ts";
import { holds, inOrder, pageOf } from "../engine.ts";
import { conflict, forbidden, invalid } from "../refusal.ts";
import { route } from "../router.ts";
import type { BillRow } from "../store.ts";
import { seriesOf, writeBill } from "../trade/bill-draft.ts";
import {
  allocatedTo,
  billView,
  creditedOn,
  dueOn,
  paidOn,
  paymentOf,
  tendersFor,
} from "../trade/bill-money.ts";
import {
  checkIssue,
  correctBill,
  issueBill,
  refuseNamelessCredit,
  restoreBill,
  takePayments,
  voidBill,
} from "../trade/bills.ts";
import { lastEditDay, refuseFixed } from "../trade/edit-window.ts";
import { peekNumber, takeNumber } from "../trade/numbers.ts";
import { returnsOf } from "../trade/returns.ts";
import { isOfSeriesAsked } from "../trade/sales-figures.ts";

const detail = (call: Call, bill: BillRow) => billView(call.shop, bill);

/**
 * The gate for whatever needs an unissued bill. Finalizing uses it directly; changing and deleting
 * come through draftToChange.
 */
function draft(call: Call): BillRow {
  const bill = call.shop.bills.find(call.param("id"));
  if (bill.status !== "draft") throw conflict("This invoice has been issued already");
  return bill;
}

/** A draft that somebody saved is changed with the right to one's own or to those of others. */
function draftToChange(call: Call): BillRow {
  const bill = draft(call);
  // The extra right is asked for only once the draft has a number, that is, after somebody laid it
  // aside. A bill still on its way to being issued needs no more than the right of the route.
  const right = bill.createdById === call.person.id ? "edit_own" : "edit_others";
  if (bill.draftNumber && !call.may(`billing.invoice.${right}`))
    throw forbidden("You don't have permission to change this draft");
  return bill;
}

/** A draft that is finished at another branch is a sale of that one, in a series of its own. */
function writeHere(call: Call, input: Omit<UpdateDraftBill, "saveAsDraft">, known: BillRow): BillRow {
  if (known.branchId === call.branchId) return writeBill(call, input, known);
  // A series of the old branch can't number a sale of this one, so it is dropped from the input
  // and the one found by seriesOf for this branch stands. Any other series that was sent is passed
  // on as it came.
  const { invoiceSeriesId, ...rest } = input;
  const isOfOther =
    invoiceSeriesId && call.shop.invoiceSeries.get(invoiceSeriesId)?.branchId === known.branchId;
  const moved = {
    ...known,
    branchId: call.branchId,
    invoiceSeriesId: seriesOf(call, undefined, null, call.branchId),
  };
  return writeBill(call, isOfOther ? rest : input, moved);
}

/**
 * Voiding and taking payments start here, so neither works on a draft or on a bill that is voided
 * already.
 */
function issued(call: Call): BillRow {
  const bill = call.shop.bills.find(call.param("id"));
  if (bill.status !== "finalized") throw conflict("This invoice is not an issued one");
  return bill;
}

function saveDraft(call: Call, written: BillRow, asDraft: boolean | undefined): BillRow {
  // What is laid aside is issued on another day, unless that was chosen.
  const bill = asDraft ? { ...written, isDateSent: false } : written;
  // A draft keeps the number it got when it was first laid aside. Saving it again takes no new one
  // and still works after the setting was turned off.
  if (!asDraft || bill.draftNumber) return call.shop.bills.put(bill);
  if (!call.settings.billing.allowSaveDraft)
    throw conflict("Saving drafts is turned off in Settings → Billing");
  // The number is taken after the setting was checked, so a refused save uses none up.
  return call.shop.bills.put({ ...bill, draftNumber: takeNumber(call, "draft", bill.branchId).number });
}

function create(call: Call): BillDetailResponse {
  const { idempotencyKey, createdAtClient: _, saveAsDraft, ...input } = call.read(CreateBillSchema);
  // A repeated request gets the bill that the first one made, before estimates are looked at or
  // anything is written.
  const known = call.shop.bills.get(call.shop.done.get(idempotencyKey ?? ""));
  if (known) return detail(call, known);
  const estimate = input.convertedFromEstimateId && call.shop.estimates.find(input.convertedFromEstimateId);
  if (estimate && estimate.status === "converted") throw conflict("This estimate has been billed already");
  const bill = saveDraft(call, writeBill(call, input, null), saveAsDraft);
  // Remembered only after the bill is stored, so a request that failed can be sent again with the
  // same key.
  if (idempotencyKey) call.shop.done.set(idempotencyKey, bill.id);
  return detail(call, bill);
}

function finalize(call: Call): BillDetailResponse {
  const { payments, idempotencyKey } = call.read(FinalizeBillSchema);
  const done = call.shop.bills.get(call.shop.done.get(idempotencyKey ?? ""));
  // A key that leads to a draft doesn't count as done: create files its key against a draft too,
  // and finalizing with that same key must still go ahead.
  if (done && done.status !== "draft") return detail(call, done);
  const known = draft(call);
  // The payments of this request replace any on the draft. They are attached before checkIssue,
  // which has to judge the bill as it will be issued.
  const bill = { ...known, payments: payments.map((payment) => paymentOf(call, payment)) };
  checkIssue(call, bill);
  const finalized = issueBill(call, bill);
  if (idempotencyKey) call.shop.done.set(idempotencyKey, finalized.id);
  return detail(call, finalized);
}

function restore(call: Call): BillDetailResponse {
  const bill = call.shop.bills.find(call.param("id"));
  if (bill.status !== "voided") throw conflict("This invoice has not been cancelled");
  return detail(call, restoreBill(call, bill));
}

/** A tender that is known by its key has been booked already, whatever comes beside it. */
function recordPayment(call: Call): BillDetailResponse {
  const request = call.read(RecordBillPaymentRequestSchema);
  const { done } = call.shop;
  // The request comes either as a list of payments or as a single one; from here on both are a
  // list.
  const asked = "payments" in request ? request.payments : [request];
  // Payments already booked are dropped one by one, so a retry with one old and one new payment
  // books just the new one. If all are old, the bill comes back with nothing added, provided it is
  // still an issued one.
  const inputs = asked.filter((input) => !done.has(input.idempotencyKey ?? ""));
  const bill = issued(call);
  const payments = inputs.map((input) => paymentOf(call, input));
  const due = dueOn(call.shop, bill);
  // The new payments are weighed together. With ₹500 due, 300 and 250 are refused as a whole and
  // neither is booked, while 300 and 200 pass.
  if (paidOn({ payments }) > due) throw invalid(`Only ₹${toRupees(due)} is due on this invoice`);
  for (const input of inputs) if (input.idempotencyKey) done.set(input.idempotencyKey, bill.id);
  return detail(call, takePayments(call, bill, payments));
}

/** The day on which it was given to the customer; a bill made without the server comes here later. */
const issueDayOf = ({ finalizedAt, createdAt }: BillRow) => businessDate(finalizedAt ?? createdAt);

/**
 * Tells whether an issued bill may be edited and within which limits. The client reads it through
 * a route of its own, and edit applies the same answer, so what is offered and what is accepted
 * can't drift apart.
 */
function editability(call: Call, bill: BillRow): BillEditability {
  const { billing } = call.settings;
  const today = businessDate(call.now);
  const window = billing.invoiceEditWindow ?? "today";
  const issuedOn = issueDayOf(bill);
  const editableUntil = lastEditDay(window, issuedOn);
  const { amountPaid } = billView(call.shop, bill);
  const allocated = allocatedTo(call.shop, bill);
  // Paid means that any money was taken, not that the bill is settled. It also locks the customer,
  // but only if there is one: a paid bill without a customer can still be given one.
  const isPaid = toPaise(amountPaid) > 0n;
  // The order decides which reason is given, because the first that applies is returned. A voided
  // bill outside the window is reported as voided. The last day of the window still counts as
  // inside.
  const blocks: [boolean, BillEditability["blockedReason"]][] = [
    [!billing.allowInvoiceEditing, "disabled"],
    [bill.status === "draft", "not-issued"],
    [bill.status === "voided", "voided"],
    [returnsOf(call.shop, bill.id).length > 0, "has-return"],
    [today > editableUntil, "outside-window"],
    [isPaid && !billing.allowEditPaidInvoices, "paid"],
  ];
  // Its number keeps it in that year.
  const startYear = Number((bill.number?.financialYear ?? financialYearOf(issuedOn)).slice(0, 2)) + 2000;
  // For a number of the year 2526 the start year is 2025, so the date may lie from 2025-04-01 to
  // 2026-03-31, or to today if that comes sooner.
  const yearEnd = `${startYear + 1}-03-31`;
  return {
    blockedReason: blocks.find(([isBlocked]) => isBlocked)?.[1] ?? null,
    allowTenders: billing.allowEditInvoicePayments ?? false,
    customerLocked: isPaid && bill.customerId !== null,
    recordMode: billing.editRecordMode ?? "correction",
    window,
    editableUntil,
    allocated: toRupees(allocated > 0n ? allocated : 0n),
    tenders: tendersFor(call.shop, bill),
    minInvoiceDate: `${startYear}-04-01`,
    maxInvoiceDate: today < yearEnd ? today : yearEnd,
  };
}

function edit(call: Call): BillDetailResponse {
  const { tenders, excess, refundMethod, ...input } = call.read(EditIssuedBillSchema);
  const known = call.shop.bills.find(call.param("id"));
  const { blockedReason, allowTenders, customerLocked, ...allowed } = editability(call, known);
  // The reason is dealt with before the new version is written, and the answer comes from the bill
  // as it stands now and not from the input.
  refuseFixed("invoice", blockedReason);
  if (tenders && !allowTenders) throw conflict("This shop doesn't change the payments of an issued invoice");

  const edited = writeBill(call, input, known);
  const { invoiceDate } = edited;
  const [first, last] = [allowed.minInvoiceDate, allowed.maxInvoiceDate];
  // Only a changed date is held to the range, so other edits pass even if the present date lies
  // outside it. Both ends are allowed.
  if (invoiceDate && invoiceDate !== known.invoiceDate && (invoiceDate < first || invoiceDate > last))
    throw invalid(`Choose a date from ${formatDayMonthYear(first)} to ${formatDayMonthYear(last)}.`);
  if (customerLocked && edited.customerId !== known.customerId)
    throw conflict("Money was taken for this invoice, so its customer stays");
  // If payments were sent they count in place of the old ones, and an empty list means nothing is
  // paid. If none were sent, what was paid so far stands. Amounts allocated to the bill are added
  // on top, because they cover it as well.
  const tendered = tenders ? tenders.reduce((sum, { amount }) => sum + toPaise(amount), 0n) : paidOn(known);
  refuseNamelessCredit(call, edited, tendered + allocatedTo(call.shop, known));
  return detail(call, correctBill(call, known, edited, { tenders, excess, refundMethod }));
}

/**
 * Each filter that was sent adds a test, and a bill has to pass all of them. Filters that were not
 * sent add none.
 */
function matching(call: Call, query: z.output<typeof BillListSummaryQuerySchema>): BillRow[] {
  const today = businessDate(call.now);
  // Three states that exclude each other. For a total of 1000, nothing due is paid, 400 due is
  // partial and 1000 due is credit.
  const isPaid = (bill: BillRow) => dueOn(call.shop, bill) === 0n;
  const isPartPaid = (bill: BillRow) => !isPaid(bill) && dueOn(call.shop, bill) < toPaise(bill.total);
  const tests: ((bill: BillRow) => boolean)[] = [];
  const { search, status, customerIds, salespersonIds, createdByIds, paymentStatus, paymentType, dueBand } =
    query;
  const { dateFrom, dateTo, edited } = query;

  // A bill on its way from create to finalize is nobody's saved draft.
  tests.push(
    (bill) =>
      (status ? bill.status === status : true) && (bill.status !== "draft" || bill.draftNumber !== null),
  );
  if (search)
    tests.push((bill) =>
      holds([bill.billNumber, bill.draftNumber, bill.customerName, bill.customerPhone], search),
    );
  if (customerIds) tests.push((bill) => customerIds.includes(bill.customerId ?? ""));
  if (salespersonIds) tests.push((bill) => salespersonIds.includes(bill.salespersonId ?? ""));
  if (createdByIds) tests.push((bill) => createdByIds.includes(bill.createdById));
  if (paymentStatus === "paid") tests.push(isPaid);
  if (paymentStatus === "partial") tests.push(isPartPaid);
  if (paymentStatus === "credit") tests.push((bill) => !isPaid(bill) && !isPartPaid(bill));
  // The value credit-acc is not looked up among the payment methods but means that something is
  // still due. Any other value matches if at least one payment was made that way, so a bill paid
  // in two ways is found under both.
  if (paymentType === "credit-acc") tests.push((bill) => !isPaid(bill));
  else if (paymentType) tests.push((bill) => bill.payments.some((payment) => payment.method === paymentType));
  if (dueBand === "no-due") tests.push(isPaid);
  if (dueBand === "has-due") tests.push((bill) => !isPaid(bill));
  // A bill without a due date gets 9999, which as text sorts after any date, so it is never
  // overdue. One that is due today is not overdue yet.
  if (dueBand === "overdue") tests.push((bill) => !isPaid(bill) && (bill.dueDate ?? "9999") < today);
  // The range goes by the day of issue and not by the invoice date, which may have been chosen
  // differently. Both ends are included.
  if (dateFrom) tests.push((bill) => issueDayOf(bill) >= dateFrom);
  if (dateTo) tests.push((bill) => issueDayOf(bill) <= dateTo);
  // Tested by type because false is a real filter here: it asks for bills that were never edited.
  if (typeof edited === "boolean") tests.push((bill) => bill.editCount > 0 === edited);
  tests.push((bill) => isOfSeriesAsked(call, bill));
  return call.inView(call.shop.bills.all()).filter((bill) => tests.every((test) => test(bill)));
}

export const billRoutes = [
  route("GET /bills", "billing.view", (call) => {
    const query = call.filters(ListBillsQuerySchema);
    // Bills of the same invoice date are told apart by their time of creation. Totals are held as
    // text and have to become numbers, or 900 would sort above 1000.
    const rows = inOrder(matching(call, query), query, {
      usual: (bill) => bill.createdAt,
      date: (bill) => `${bill.invoiceDate} ${bill.createdAt}`,
      total: (bill) => Number(bill.total),
      due: (bill) => Number(dueOn(call.shop, bill)),
      billNumber: (bill) => bill.billNumber ?? "",
      customerName: (bill) => bill.customerName?.toLowerCase() ?? "",
    });
    return pageOf(call, rows, (bill) => BillResponseSchema.parse(detail(call, bill)));
  }),
  route("GET /bills/summary", "billing.view", (call) => {
    // Only issued bills count, whatever status was asked for, so drafts and voided bills never add
    // to the figures.
    const bills = matching(call, call.filters(BillListSummaryQuerySchema)).filter(
      (bill) => bill.status === "finalized",
    );
    const total = bills.reduce((sum, bill) => sum + toPaise(bill.total), 0n);
    const due = bills.reduce((sum, bill) => sum + dueOn(call.shop, bill), 0n);
    const credited = bills.reduce((sum, bill) => sum + creditedOn(call.shop, bill), 0n);
    // Collected is what remains of the total. Of 1000 with 300 due and 100 credited, 600 was
    // collected; credited amounts are neither collected nor outstanding.
    return {
      count: bills.length,
      total: toRupees(total),
      collected: toRupees(total - due - credited),
      outstanding: toRupees(due),
    };
  }),
  route("GET /bills/next-number", "shop", (call) => {
    const { invoiceSeries } = call.filters(BillNextNumberQuerySchema);
    // The standard series goes to seriesOf as null, not by its name in the query.
    const asked = invoiceSeries === STANDARD_INVOICE_SERIES ? null : invoiceSeries;
    return { number: peekNumber(call, "invoice", seriesOf(call, asked, null, call.branchId)) };
  }),
  route("GET /bills/{id}", "billing.view", (call) => detail(call, call.shop.bills.find(call.param("id")))),
  route("POST /bills", "billing.invoice.create", create),
  route(
    "PATCH /bills/{id}",
    "billing.invoice.create",
    (call) => {
      const { saveAsDraft, ...input } = call.read(UpdateDraftBillSchema);
      const known = draftToChange(call);
      // Laying a draft aside leaves it at its own branch. Carrying on towards a sale goes through
      // writeHere, which moves it to the branch where the person is working.
      const written = saveAsDraft ? writeBill(call, input, known) : writeHere(call, input, known);
      return detail(call, saveDraft(call, written, saveAsDraft));
    },
    { of: "bills" },
  ),
  route(
    "DELETE /bills/{id}",
    "billing.invoice.create",
    (call) => {
      // Passes the same gate as a change, so an issued invoice can't be deleted, only voided.
      call.shop.bills.remove(draftToChange(call).id);
      return { ok: true };
    },
    { of: "bills" },
  ),
  route("POST /bills/{id}/finalize", "billing.invoice.create", finalize, { of: "bills" }),
  route(
    "POST /bills/{id}/void",
    "billing.invoice.void",
    (call) => detail(call, voidBill(call, issued(call), call.read(VoidBillSchema).reason)),
    { of: "bills" },
  ),
  route("POST /bills/{id}/restore", "billing.invoice.void", restore, { of: "bills" }),
  route("GET /bills/{id}/editability", "billing.view", (call) =>
    editability(call, call.shop.bills.find(call.param("id"))),
  ),
  route("POST /bills/{id}/edit", "billing.invoice.edit_issued", edit, { of: "bills" }),
  route("POST /bills/{id}/payments", "billing.payment.record", recordPayment),
];
