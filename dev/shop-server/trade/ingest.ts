/*
 * Takes in the bills, drafts, estimates and customers that counters made offline, and stores each
 * once. The three document handlers come from ingest, which reads, looks for a repeat, checks
 * device and items, then stores, and marks the key in shop.done last. Each store step builds the
 * record through asStored, which recomputes the figures, before it claims the number, so that
 * wrong figures use up no sequence. ingestCustomer fills shop.mergedCustomers, which customerOf
 * reads for documents that still carry the counter's own id.
 */
import type { z } from "zod";
import { type BillDetailResponse, BillDetailResponseSchema } from "#shared/commerce/bills.ts";
import { EstimateDetailResponseSchema } from "#shared/commerce/estimates.ts";
import { invoiceSeriesDocKey } from "#shared/commerce/invoice-series.ts";
import { classifySupply, placeOfBuyer } from "#shared/documents/gst-states.ts";
import { toPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { addDays } from "#shared/rules/business-date.ts";
import { computeDocument } from "#shared/rules/computation.ts";
import { companyTaxPolicy, isTaxed } from "#shared/rules/tax-policy.ts";
import { ROUND_OFF_STEP_PAISE } from "#shared/settings/billing.ts";
import {
  type OfflineBill,
  OfflineBillSchema,
  type OfflineCustomerReceipt,
  OfflineCustomerSchema,
  type OfflineEstimate,
  OfflineEstimateSchema,
  type OfflineSavedDraft,
  OfflineSavedDraftSchema,
} from "#shared/sync/offline-documents.ts";
import type { Call } from "../call.ts";
import { newRecord } from "../engine.ts";
import { conflict, invalid, notFound, Refusal } from "../refusal.ts";
import type { Device, Shop } from "../store.ts";
import { paidOn } from "./bill-money.ts";
import { bookBill } from "./bills.ts";
import { enrolledDevice } from "./counters.ts";
import { addCustomer, customerWithPhone } from "./customers.ts";
import { companyAt } from "./document.ts";
import { claimSequence, counterSeriesKey, markSeries } from "./numbers.ts";
import { ownerOf } from "./owners.ts";
import { moneyAccountFor } from "./postings.ts";
import { factorText, quantityText, stockFactorOf, stockThousandths } from "./quantities.ts";

/**
 * Fields that only some of the three carry, such as taxPolicy, supplyKind or billedById, are
 * tested with "in" before they are read.
 */
type Pushed = OfflineBill | OfflineEstimate | OfflineSavedDraft;

/** The same key again is the same document, and success; the key of another document is refused. */
function isReplay(shop: Shop, { id, idempotencyKey }: { id: string; idempotencyKey: string }): boolean {
  // Bills, drafts, estimates and customers share this one map, so a key used for a draft can't
  // serve a bill with another id.
  const known = shop.done.get(idempotencyKey);
  if (known !== undefined && known !== id) throw conflict("This key belongs to another document");
  return known !== undefined;
}

function sendingDevice(call: Call, { deviceId, branchId, number }: Pushed): Device {
  // Noted before enrolledDevice is asked, so that the code is kept even when that call refuses the
  // device.
  if (!call.shop.devices.get(deviceId)) call.shop.strangeCodes.set(deviceId, number.seriesCode);
  const device = enrolledDevice(call.shop, deviceId);
  // claimNumber builds its key from the code in the document, so a wrong code would take a number
  // from another counter's series.
  if (device.seriesCode !== number.seriesCode) {
    throw new Refusal(409, "DEVICE_SERIES_MISMATCH", `This counter's code is ${device.seriesCode}`);
  }
  // A document may leave its branch out. The device's branch is what gets stored, so one that is
  // named has to agree with it.
  if (branchId && branchId !== device.branchId) {
    throw new Refusal(409, "BRANCH_MISMATCH", "This counter belongs to another branch");
  }
  if (!call.ownBranches.includes(device.branchId)) {
    throw new Refusal(403, "COUNTER_BRANCH_MISMATCH", "You don't work at this counter's branch");
  }
  return device;
}

/** Refuses a sequence that the series has already given to another document. */
function claimNumber(shop: Shop, docKey: string, pushed: Pushed): void {
  const { seriesCode, seriesPeriod, financialYear, seq } = pushed.number;
  // The period of the series goes into the key where there is one, else the financial year: the
  // same seq can be given again under another period.
  const key = counterSeriesKey(seriesCode, docKey, seriesPeriod ?? financialYear);
  // A first try that broke off later has claimed it for the same document.
  if (!claimSequence(shop, key, seq, pushed.id))
    throw conflict(`${pushed.number.number} has already been issued`);
  // Marked only after the claim has held, so a refused sequence leaves no mark on the series.
  markSeries(shop, seriesCode, key, seq);
}

function customerOf(shop: Shop, id: string | null | undefined): string | null {
  if (!id) return null;
  // A counter may go on using the id it gave a customer whom the shop already knew by phone; the
  // merge leads to the customer that was kept. A document without a customer gives null and
  // passes.
  const customer = shop.customers.get(shop.mergedCustomers.get(id) ?? id);
  if (!customer) throw notFound("The customer of this document");
  return customer.id;
}

function checkItems(shop: Shop, { lines }: Pushed): void {
  // Lines without an itemId pass, as they refer to nothing in the shop's stock.
  const missing = lines.find((line) => line.itemId && !shop.items.get(line.itemId));
  if (missing) throw notFound(missing.itemName);
}

/**
 * Compared as paise and not as text, so that the way an amount is written makes no difference.
 */
const isSame = (a: string, b: string) => toPaiseSigned(a) === toPaiseSigned(b);

/** Computes the document again from what was sold and compares every figure that was sent. */
function checkArithmetic({
  lines,
  charges,
  totals,
  discountAfterTax,
}: Pushed): ReturnType<typeof computeDocument> {
  // Rounding is off here, so the result is the total before round-off; the counter's own round-off
  // is added when the totals are compared.
  const compute = () =>
    computeDocument({
      lines,
      charges,
      billDiscount: totals.discountAmount,
      mode: discountAfterTax ? "afterTax" : "beforeTax",
      rounding: { enabled: false },
    });
  let exact: ReturnType<typeof compute>;
  try {
    exact = compute();
  } catch (error) {
    // What the computation can't work with is refused as invalid input instead of surfacing as an
    // error of the server.
    throw invalid(error instanceof Error ? error.message : String(error));
  }
  // A line sent without its share of the bill discount is compared with the computed share itself,
  // so leaving it out is no mismatch.
  const isLineRight = (line: Pushed["lines"][number], index: number) => {
    const right = exact.lines[index];
    return (
      right !== undefined &&
      isSame(line.taxableValue, right.taxableValue) &&
      isSame(line.taxAmount, right.taxAmount) &&
      isSame(line.lineTotal, right.lineTotal) &&
      isSame(line.billDiscountShare ?? right.billDiscountShare, right.billDiscountShare)
    );
  };
  const wrong = lines.findIndex((line, index) => !isLineRight(line, index));
  if (wrong >= 0) throw invalid(`The figures of line ${wrong + 1} don't add up`);
  // Signed, as rounding goes both ways. An exact total of 1049.60 with a round-off of 0.40 must be
  // sent as 1050.00: 104960 + 40 = 105000 paise. A round-off of a whole rupee or more is refused,
  // even where the sum fits.
  const roundOff = toPaiseSigned(totals.roundOff);
  const areTotalsRight =
    isSame(totals.subtotal, exact.totals.subtotal) &&
    isSame(totals.taxAmount, exact.totals.taxAmount) &&
    toPaise(totals.total) === toPaise(exact.totals.total) + roundOff &&
    roundOff > -100n &&
    roundOff < 100n;
  if (!areTotalsRight) throw invalid("The totals don't add up");
  return exact;
}

/** Who made it at the counter, when that name is one person's here; else whoever delivers it. */
function makerOf({ shop, person }: Call, pushed: Pushed): string {
  return shop.members.get("billedById" in pushed ? pushed.billedById : null)?.id ?? person.id;
}

/** Counters sell in an item's own unit, and don't know how much of its stock unit one holds. */
function sizeInStock(shop: Shop, { itemId, unitId, quantity }: Pushed["lines"][number]) {
  // A line with a unit of its own keeps what it was sent with, and one without an item has no
  // stock to measure.
  if (!itemId || unitId) return {};
  const unitFactor = factorText(stockFactorOf(shop.items.get(itemId)));
  return { unitFactor, baseQuantity: quantityText(stockThousandths(quantity, unitFactor)) };
}

/** The pushed document in the shape of the shop's own; what a counter doesn't collect stays empty. */
function asStored(call: Call, pushed: Pushed, device: Device, date: string) {
  const { shop } = call;
  // Comes first, so that nothing below is derived from figures that don't add up.
  const exact = checkArithmetic(pushed);
  const company = companyAt(shop, device.branchId);
  const details = "document" in pushed ? pushed.document : undefined;
  const hasTax = toPaise(pushed.totals.taxAmount) !== 0n;
  // Where it does not say by which rules it was made, its tax does: the office may have changed them since.
  const rules = "taxPolicy" in pushed ? pushed.taxPolicy : hasTax ? "regular" : undefined;
  // The company's policy is asked for on the document's own date, not on the day it arrives, since
  // a counter may deliver late.
  const taxPolicy = rules ?? companyTaxPolicy(company, date);
  if (!isTaxed(taxPolicy) && hasTax) throw invalid("An untaxed document carries no tax");
  const supplyKind = "supplyKind" in pushed ? pushed.supplyKind : undefined;
  // The names made of underscores only take number, key and device out of known, so that the
  // spread below doesn't store them.
  const { number: _, lines, charges, totals, idempotencyKey: __, deviceId: ___, ...known } = pushed;
  // Later entries win. The totals as sent lie over the computed ones, so the rounded 1050.00 is
  // kept and not 1049.60; the fields named after the spreads replace what the counter sent under
  // the same name. Each item gets its id last, so it stays the one the counter gave.
  return {
    ...details,
    ...known,
    ...exact.totals,
    ...totals,
    terms: call.settings.billing.defaultTerms || null,
    customerId: customerOf(shop, pushed.customerId),
    taxPolicy,
    supplyKind: supplyKind ?? classifySupply(company, placeOfBuyer(details)),
    shippingSameAsBilling: details?.shippingSameAsBilling ?? true,
    branchId: device.branchId,
    createdById: makerOf(call, pushed),
    // A total with paise in it was left as it is at the counter, and stays so when it is corrected.
    roundOffWaived: toPaise(totals.total) % ROUND_OFF_STEP_PAISE !== 0n,
    charges,
    createdAt: call.time,
    items: lines.map((line, index) => ({
      ...newRecord(
        BillDetailResponseSchema.shape.items.element,
        { ...line, ...exact.lines[index], ...sizeInStock(shop, line) },
        call.time,
      ),
      id: line.id,
    })),
  };
}

function storedBill(call: Call, pushed: OfflineBill | OfflineSavedDraft, device: Device) {
  const stored = asStored(call, pushed, device, pushed.invoiceDate);
  // Payments start empty for both kinds; ingestBill puts in its own afterwards, and a draft stays
  // without.
  const bill: BillDetailResponse = newRecord(
    BillDetailResponseSchema,
    { ...stored, payments: [] },
    call.time,
  );
  const { branchId, createdById } = stored;
  return { ...bill, branchId, createdById, bankAccountId: null, number: null, costs: {} };
}

/**
 * The time is that of this call, for a repeat too, and not the time of the first arrival.
 */
const receipt = (call: Call, number: string, replayed: boolean) => ({
  number,
  replayed,
  ingestedAt: call.time,
});

/** Reads, answers a repeat, and stores only what has passed every check. */
function ingest<Schema extends z.ZodType<Pushed>, Reply>(
  schema: Schema,
  store: (call: Call, pushed: z.output<Schema>, device: Device) => void,
  reply: (id: string) => Reply,
) {
  return (call: Call) => {
    const pushed = call.read(schema);
    const replayed = isReplay(call.shop, pushed);
    // A repeat skips the device and item checks too, so it still succeeds when the counter has
    // been moved to another branch since.
    if (!replayed) {
      const device = sendingDevice(call, pushed);
      checkItems(call.shop, pushed);
      store(call, pushed, device);
      // Set only after store has returned. If store throws, the key stays unknown, and the next
      // try runs every check again; its number is then claimed for the same id.
      call.shop.done.set(pushed.idempotencyKey, pushed.id);
    }
    return { ...reply(pushed.id), ...receipt(call, pushed.number.number, replayed) };
  };
}

export const ingestBill = ingest(
  OfflineBillSchema,
  (call, pushed, device) => {
    const { shop } = call;
    const series = shop.invoiceSeries.get(pushed.invoiceSeriesId);
    // An unknown series has no branch and so fails here as well. A bill that names no series skips
    // the check.
    if (pushed.invoiceSeriesId && series?.branchId !== device.branchId) {
      throw new Refusal(409, "INVOICE_SERIES_UNAVAILABLE", "This branch doesn't have that invoice series");
    }
    if (pushed.convertedFromEstimateId && !shop.estimates.get(pushed.convertedFromEstimateId)) {
      throw notFound("The estimate of this bill");
    }
    const bill = storedBill(call, pushed, device);
    // Claimed after the record is built and before booking: a refused bill takes no number, and a
    // number already given out stops the bill before it reaches the books.
    claimNumber(shop, invoiceSeriesDocKey(pushed.invoiceSeriesId), pushed);
    const { number, seriesCode, financialYear, seq } = pushed.number;
    // With 400 paid on 1000 the bill is on credit and falls due defaultDueDays after its invoice
    // date. Paid in full, it gets no due date, unless the counter sent one, which wins in both
    // cases.
    const isOnCredit = paidOn(pushed) < toPaise(pushed.totals.total);
    const usualDueDate = addDays(pushed.invoiceDate, call.settings.billing.defaultDueDays);
    // The spread comes first, because number and payments in bill are only the empty ones from
    // storedBill and have to be replaced.
    bookBill(call, {
      ...bill,
      dueDate: pushed.dueDate ?? (isOnCredit ? usualDueDate : null),
      billNumber: number,
      number: { seriesCode, financialYear, seq },
      status: "finalized",
      finalizedAt: pushed.finalizedAtClient,
      convertedFromEstimateId: pushed.convertedFromEstimateId ?? null,
      payments: pushed.payments.map((payment) => ({
        id: payment.id,
        method: payment.method,
        amount: toRupees(toPaise(payment.amount)),
        reference: payment.reference ?? null,
        createdByName: pushed.billedByName ?? call.person.name,
        createdAt: payment.createdAtClient,
        // The office may have deleted it since. Where the counter named none, a refund must still find the one that took it.
        moneyAccountId: moneyAccountFor(
          call,
          bill.branchId,
          "in",
          payment.method,
          shop.moneyAccounts.get(payment.moneyAccountId)?.id,
        ),
      })),
    });
  },
  (billId) => ({ billId }),
);

export const ingestDraft = ingest(
  OfflineSavedDraftSchema,
  (call, pushed, device) => {
    const bill = storedBill(call, pushed, device);
    // Drafts count under a key of their own, so a draft and an invoice of one counter may bear the
    // same seq.
    claimNumber(call.shop, "draft", pushed);
    // Begun on another day than it arrives, its date would count as chosen, and the invoice would bear it.
    const { createdAtClient: createdAt } = pushed;
    // Put straight among the bills without bookBill. The counter's number goes into draftNumber,
    // while number stays null.
    call.shop.bills.put({ ...bill, createdAt, draftNumber: pushed.number.number, status: "draft" });
  },
  (billId) => ({ billId }),
);

export const ingestEstimate = ingest(
  OfflineEstimateSchema,
  (call, pushed, device) => {
    // The estimate's own date decides which tax policy applies where the document doesn't settle
    // it.
    const stored = asStored(call, pushed, device, pushed.estimateDate);
    claimNumber(call.shop, "estimate", pushed);
    const known = {
      ...stored,
      estimateNumber: pushed.number.number,
      status: "open",
      validUntil: pushed.validTill,
    };
    // Fields of the estimate's shape win over those of the bill's. The items come last, so that
    // the lines from asStored keep their ids and stock sizes. The maker is whoever delivers it, in
    // place of the one asStored found.
    call.shop.estimates.put({
      ...newRecord(BillDetailResponseSchema, stored, call.time),
      ...newRecord(EstimateDetailResponseSchema, { ...known, createdByName: call.person.name }, call.time),
      branchId: device.branchId,
      createdById: call.person.id,
      bankAccountId: null,
      items: stored.items,
    });
  },
  (estimateId) => ({ estimateId }),
);

export function ingestCustomer(call: Call): OfflineCustomerReceipt {
  const { id: localId, name, phone, idempotencyKey, deviceId } = call.read(OfflineCustomerSchema);
  const { shop } = call;
  const replayed = isReplay(shop, { id: localId, idempotencyKey });
  if (!replayed) {
    // The owner is worked out from the counter's branch and used both for the phone search and for
    // a new customer, so the two agree on whose customer it is.
    const owner = ownerOf(call, "customers", enrolledDevice(shop, deviceId).branchId);
    const known = customerWithPhone(shop, phone, owner);
    // If the counter sends c7 with the phone of c2, no customer is added and c7 leads to c2. The
    // reply then says collapsed, and a later bill for c7 is stored for c2.
    if (known) shop.mergedCustomers.set(localId, known.id);
    else addCustomer(call, { id: localId, name, phone, ...owner });
    shop.done.set(idempotencyKey, localId);
  }
  // Sent again, it has arrived, also when the office has deleted the customer since.
  const customerId = shop.mergedCustomers.get(localId) ?? localId;
  // Built from the maps and not from what this call did, so a repeat gets the same customerId
  // while the merge stands. The name sent is used when the customer is gone.
  return {
    localId,
    customerId,
    collapsed: customerId !== localId,
    replayed,
    name: shop.customers.get(customerId)?.name ?? name,
  };
}
