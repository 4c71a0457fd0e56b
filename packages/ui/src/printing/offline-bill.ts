import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { billDiscountSummary } from "#shared/documents/money.ts";
import { type Paise, sumPaise, toPaise, toRupees } from "#shared/money/paise.ts";
import type { ReceiptData } from "#shared/printing/payloads.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import type { OfflineBill, OfflineBillLine } from "#shared/sync/offline-documents.ts";
import { NOT_HELD } from "#ui/data/bills-from-mirror.ts";
import { lineDetails, normaliseBillExtras } from "#ui/documents/bill-details.ts";
import { amountOrNull, stepsToAmount } from "#ui/documents/display-texts.ts";

const sum = (amounts: readonly string[]) => sumPaise(amounts.map(toPaise));

const paidOn = (bill: OfflineBill) => sum(bill.payments.map(({ amount }) => amount));

function balanceOn(bill: OfflineBill): Paise {
  const balance = toPaise(bill.totals.total) - paidOn(bill);
  return balance > 0n ? balance : 0n;
}

/** A bill that this counter has just issued, as the shop's server would show it. */
export function billFromOfflineBill(bill: OfflineBill): BillDetailResponse {
  const { totals, billedByName = null } = bill;
  return {
    ...UNKNOWN_OFFLINE,
    ...normaliseBillExtras(bill.document ?? {}),
    id: bill.id,
    billNumber: bill.number.number,
    invoiceSeriesId: bill.invoiceSeriesId ?? null,
    status: "finalized",
    customerId: bill.customerId ?? null,
    customerName: bill.customerName ?? null,
    customerPhone: bill.customerPhone ?? null,
    salespersonId: bill.salespersonId ?? null,
    salespersonName: bill.salespersonName ?? null,
    ...totals,
    afterTaxDiscount: totals.afterTaxDiscount ?? totals.discountAmount,
    discountAfterTax: bill.discountAfterTax ?? false,
    taxPolicy: bill.taxPolicy ?? "regular",
    supplyKind: bill.supplyKind ?? "intra",
    chargesTotal: toRupees(sum(bill.charges.map((charge) => charge.taxableValue))),
    amountPaid: toRupees(paidOn(bill)),
    balanceDue: toRupees(balanceOn(bill)),
    notes: bill.notes ?? null,
    invoiceDate: bill.invoiceDate,
    dueDate: bill.dueDate ?? null,
    billedByName,
    finalizedAt: bill.finalizedAtClient,
    createdAt: bill.createdAtClient,
    items: bill.lines.map(lineFromOfflineLine),
    charges: bill.charges,
    payments: bill.payments.map((payment) => ({
      id: payment.id,
      method: payment.method,
      amount: payment.amount,
      reference: payment.reference ?? null,
      moneyAccountId: payment.moneyAccountId ?? null,
      createdByName: billedByName,
      createdAt: payment.createdAtClient,
    })),
    convertedFromEstimateId: bill.convertedFromEstimateId ?? null,
  };
}

const lineFromOfflineLine = (line: OfflineBillLine): BillItemResponse => ({
  ...line,
  itemCode: line.itemCode ?? null,
  description: line.description ?? null,
  hsnCode: line.hsnCode ?? null,
  unitId: line.unitId ?? null,
  batchId: line.batchId ?? null,
  priceTierId: null,
  isPriceOverridden: false,
  billDiscountShare: line.billDiscountShare ?? "0.00",
  customFields: line.customFields ?? [],
});

const UNKNOWN_OFFLINE = {
  ...NOT_HELD,
  pointsRedeemed: 0,
  pointsDiscount: "0.00",
  voidedAt: null,
  voidReason: null,
  restoredAt: null,
};

const withSteps = (
  name: string,
  { gstType, taxAmount }: Pick<OfflineBillLine, "gstType" | "taxAmount">,
  discount = "0.00",
) => {
  const taxOnTop = gstType === "exclusive" ? amountOrNull(taxAmount) : null;
  return [name, stepsToAmount(amountOrNull(discount), taxOnTop)].filter(Boolean).join("\n");
};

/** The plain receipt of a bill, for a counter that holds no layout to print it with. */
export function billToReceiptData(
  bill: OfflineBill,
  shop: ReceiptData["shop"],
  dateLabel: string,
): ReceiptData {
  const { totals, discountAfterTax = false } = bill;
  const { subtotal, discount } = billDiscountSummary({ ...totals, discountAfterTax });
  const balance = balanceOn(bill);
  return {
    shop,
    number: bill.number.number,
    dateLabel,
    customerName: bill.customerName ?? null,
    customerPhone: bill.customerPhone ?? null,
    billedByName: bill.billedByName ?? null,
    lines: [
      ...bill.lines.map((line) => {
        const { quantity, uom, unitPrice, lineTotal, billDiscountShare = "0" } = line;
        const discount = toRupees(sum([line.discountAmount, billDiscountShare]));
        const name = [line.itemName, ...lineDetails(line, formatDayMonthYear)].join("\n");
        return { itemName: withSteps(name, line, discount), quantity, uom, unitPrice, lineTotal };
      }),
      ...bill.charges.map((charge) => ({
        itemName: withSteps(charge.label, charge),
        quantity: "1",
        uom: "",
        unitPrice: charge.amount,
        lineTotal: charge.total,
      })),
    ],
    subtotal,
    discountAmount: discount,
    taxAmount: totals.taxAmount,
    roundOff: totals.roundOff,
    total: totals.total,
    payments: bill.payments.map(({ method, amount }) => ({ method, amount })),
    balanceDue: balance > 0n ? toRupees(balance) : null,
  };
}
