/*
 * Rebuilds a full bill from the smaller copy that the counter holds, so screens can show it like
 * one from the server. Each value comes from the copy, is derived from it, or falls back to a
 * fixed default for what the counter does not hold. Details in `kept` are laid over these
 * defaults, for the bill as well as for its lines.
 */
import type { MirrorBill } from "#bridge/types.ts";
import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import { type BillDetailResponse, BillStatusSchema } from "#shared/commerce/bills.ts";
import { NO_PAPER_DETAILS } from "#shared/commerce/document-fields.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import type { SyncBillItem } from "#shared/sync/tables.ts";

/** A bill made from the counter's copy. That copy holds payments, charges and details only where `kept` tells them. */
type LocalBill = BillDetailResponse & { pendingSync: boolean };

/**
 * Subtracts in whole paise and not in rupees with fractions, so no rounding error creeps in. The
 * result may be negative, and a negative part is added: taking "-4.00" from "86.00" gives "90.00".
 */
const minus = (amount: string, ...taken: readonly string[]) =>
  toRupees(taken.reduce((left, part) => left - toPaiseSigned(part), toPaiseSigned(amount)));

export function billLineFromMirror(line: SyncBillItem, discountAfterTax: boolean): BillItemResponse {
  // What is left of the line's total without its tax. It is the taxable value as it stands when
  // discounts came before tax. When they came after, the line's own discount and its share of the
  // bill's are added back: 104.00 less 18.00 is 86.00, and with 10.00 and 4.00 it is 100.00.
  const taxable = minus(line.lineTotal, line.taxAmount);
  return {
    id: line.id,
    itemId: line.itemId,
    itemName: line.name,
    uom: line.uom,
    unitFactor: line.uomFactor,
    quantity: line.quantity,
    baseQuantity: line.baseQuantity,
    unitPrice: line.unitPrice,
    discountAmount: line.discount,
    billDiscountShare: line.billDiscountShare,
    pointsShare: line.pointsShare,
    gstRate: line.gstRate,
    gstType: line.gstType === "exclusive" ? "exclusive" : "inclusive",
    taxAmount: line.taxAmount,
    lineTotal: line.lineTotal,
    // Discounts taken after tax lower the line's total but not its taxable value.
    taxableValue: discountAfterTax
      ? minus(taxable, `-${line.discount}`, `-${line.billDiscountShare}`)
      : taxable,
    position: line.lineNo,
    batchId: null,
    itemCode: null,
    description: null,
    hsnCode: null,
    unitId: null,
    priceTierId: null,
    isPriceOverridden: false,
    customFields: [],
  };
}

/**
 * The order of the spreads below matters, as a later key replaces an earlier one.
 */
export function billFromMirror(bill: MirrorBill): LocalBill {
  // A status that the schema does not know is read as finalized instead of throwing, so one odd
  // row does not break the screen.
  const status = BillStatusSchema.catch("finalized").parse(bill.status);
  // Lines and payments are taken out of `kept` first. Left in, the kept lines would replace the
  // merged ones further down. A bill without `kept` gives two empty lists and no further details.
  const { items: keptLines = [], payments = [], ...kept } = bill.kept ?? {};
  // The empty details of NOT_HELD come before `kept`, so a detail that was kept wins over null.
  // amountPaid and status come after it, so the copy's own values hold. Lines are matched by id: a
  // kept line overrides the fields it has, and a line without a match stays as it was built.
  return {
    pendingSync: bill.pendingSync,
    id: bill.id,
    billNumber: bill.number,
    invoiceSeriesId: bill.invoiceSeriesId ?? null,
    customerId: bill.customerId,
    customerName: bill.customerName,
    customerPhone: bill.customerPhone,
    subtotal: bill.subtotal,
    discountAmount: bill.discountAmount,
    afterTaxDiscount: bill.afterTaxDiscount ?? bill.discountAmount,
    discountAfterTax: bill.discountAfterTax,
    pointsRedeemed: bill.pointsRedeemed ?? 0,
    pointsDiscount: bill.pointsDiscount ?? "0.00",
    taxPolicy: bill.taxPolicy ?? "regular",
    supplyKind: bill.supplyKind ?? "intra",
    chargesTotal: "0.00",
    taxAmount: bill.taxAmount,
    roundOff: bill.roundOff,
    total: bill.total,
    balanceDue: minus(bill.total, bill.amountPaid),
    invoiceDate: bill.invoiceDate,
    billedByName: bill.billedByName,
    finalizedAt: bill.finalizedAt,
    voidedAt: bill.voidedAt,
    voidReason: bill.voidReason,
    restoredAt: bill.restoredAt,
    createdAt: bill.createdAt,
    items: bill.items.map((line) => ({
      ...billLineFromMirror(line, bill.discountAfterTax),
      ...keptLines.find(({ id }) => id === line.id),
    })),
    charges: [],
    payments,
    ...NOT_HELD,
    ...kept,
    amountPaid: bill.amountPaid,
    status,
  };
}

/** What this counter keeps of no document. */
export const NOT_HELD = {
  draftNumber: null,
  salespersonId: null,
  salespersonName: null,
  priceTierId: null,
  priceTierName: null,
  roundOffWaived: false,
  notes: null,
  dueDate: null,
  poReference: null,
  terms: null,
  ...NO_PAPER_DETAILS,
  bankName: null,
  bankAccountName: null,
  bankAccountNumber: null,
  bankIfsc: null,
  bankAccountType: null,
  showBankDetails: false,
  amendedFromBillId: null,
  amendedFromBillNumber: null,
  amendReason: null,
  amendNote: null,
  editCount: 0,
  editedAt: null,
  voidedByName: null,
  restoredByName: null,
  convertedFromEstimateId: null,
  convertedFromEstimateNumber: null,
};
