import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import {
  type Capabilities,
  type DocumentData,
  DocumentDataSchema,
  type DocumentLine,
  type DocumentReturn,
} from "#shared/documents/data.ts";
import { billDiscountSummary } from "#shared/documents/money.ts";
import { type ReturnsSettlement, returnsSettlement } from "#shared/documents/settlement.ts";
import { amountInWords } from "#shared/documents/words.ts";
import type { SupplyKind } from "#shared/money/gst.ts";
import { toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { splitGstHeads, sumGstHeads } from "#shared/rules/tax-policy.ts";
import { customFieldTexts, customRowsOf, shipToAddress } from "./bill-details.ts";
import { capabilitiesFromContext, type RenderContext } from "./context.ts";
import {
  amountOrNull,
  joinAddressLines,
  moneyText,
  onOneLine,
  quantityText,
  rateText,
} from "./display-texts.ts";
import { numberIn } from "./rows.ts";
import { chargeTaxRows, documentTaxSummaries } from "./tax-summaries.ts";

/** A bill as a document prints it. */
export interface PrintableBill extends Omit<BillDetailResponse, "payments"> {
  /** Null where they are not at hand: the counter's own copy of a bill holds none. */
  payments: BillDetailResponse["payments"] | null;
  /** Changes of this bill have not reached the counter, so what is still due on it is not known. */
  pendingSync?: boolean;
}

const COMPOSITION_DECLARATION = "Composition taxable person, not eligible to collect tax on supplies";

export function invoiceToDocument(
  bill: PrintableBill,
  context: RenderContext,
  returns: readonly ReturnResponse[] = [],
): DocumentData {
  const supply = bill.supplyKind ?? context.supplyKind;
  const isTaxed = bill.taxPolicy === "regular";
  const { formatDate } = context;
  const shipTo = shipToAddress(bill);
  const offered = capabilitiesFromContext(context);
  const capabilities = {
    ...offered,
    gst: offered.gst && bill.taxPolicy !== "none",
    shipping: shipTo !== null,
  };
  const lines = bill.items.map((line, index) =>
    documentLineOf(line, index, customFieldTexts(line.customFields, formatDate), supply),
  );
  const summaries = documentTaxSummaries(lines, chargeTaxRows(bill.charges, supply));
  const unlistedTax = taxOfUnlistedCharges(bill);
  const lastPayment = bill.payments?.at(-1);
  const countsInSettlement = (goods: ReturnResponse) => returnsSettlement(bill, [goods]).hasReturns;

  return DocumentDataSchema.parse({
    docType: "invoice",
    capabilities,
    currencySymbol: context.currencySymbol,
    shop: shopSection(context),
    doc: {
      title: documentTitle(bill, capabilities),
      declaration: bill.taxPolicy === "composition" ? COMPOSITION_DECLARATION : null,
      number: bill.status === "draft" ? bill.draftNumber : bill.billNumber,
      date: formatDate(bill.invoiceDate ?? bill.createdAt),
      dueDate: formatDate(bill.dueDate),
      poNumber: bill.poReference,
      placeOfSupply: bill.billingState || context.company.state || null,
      reverseCharge: "No",
      salesperson: bill.salespersonName,
      branch: context.branchName,
      createdBy: bill.billedByName,
      notes: bill.notes,
      terms: bill.terms,
    },
    customer: {
      name: bill.customerName,
      address: billingAddress(bill),
      phone: bill.customerPhone,
      email: bill.customerEmail,
      gstin: bill.customerGstin,
      state: bill.billingState,
    },
    shipping: {
      name: shipTo && bill.customerName,
      phone: shipTo && bill.customerPhone,
      address: shipTo,
      transport: bill.transporterName,
      vehicleNo: bill.vehicleNumber,
      ewayBill: bill.ewayBillNumber,
      lrNumber: bill.lrNumber,
    },
    totals: {
      ...totalsSection(bill, supply, unlistedTax),
      ...settlementTotals(returnsSettlement(bill, returns)),
    },
    payment: {
      method: lastPayment?.method ?? null,
      reference: lastPayment?.reference ?? null,
      status: paymentStatus(bill),
      terms: bill.terms,
    },
    bank: bankSection(context),
    custom: { ...customFieldTexts(bill.customFields, formatDate), ...context.customFields },
    customRows: customRowsOf(bill.customFields, formatDate),
    lines,
    // The rates of charges that are not at hand are not known: without them the table would not add up.
    taxSummary: isTaxed && unlistedTax === null ? summaries.taxSummary : [],
    hsnSummary: isTaxed ? summaries.hsnSummary : [],
    returns: returns.filter(countsInSettlement).map((goods) => documentReturnOf(goods, formatDate)),
  });
}

function documentTitle(bill: PrintableBill, { gst }: Capabilities): string {
  if (bill.status === "draft") return "DRAFT";
  if (bill.taxPolicy === "composition") return "Bill of Supply";
  return gst ? "Tax Invoice" : "Invoice";
}

function billingAddress(bill: PrintableBill): string | null {
  const { billingAddressLine1: first, billingCity, billingState, billingPincode } = bill;
  const place = onOneLine(billingCity, billingState);
  // The counter's copy of a customer has the whole address in one line, and the state once more.
  const isNamed = first?.split(",").some((part) => part.trim() === place);
  return joinAddressLines([
    first,
    bill.billingAddressLine2,
    bill.billingArea,
    isNamed ? null : place,
    billingPincode,
  ]);
}

/** What the buyer still has to pay: nothing on a bill that was paid in full or over. */
function amountDue({ balanceDue, pendingSync }: PrintableBill): string | null {
  return numberIn(balanceDue) > 0 && !pendingSync ? moneyText(balanceDue) : null;
}

function paymentStatus(bill: PrintableBill): string | null {
  if (bill.pendingSync) return null;
  if (amountDue(bill) === null) return "Paid";
  return amountOrNull(bill.amountPaid) === null ? "Unpaid" : "Partially paid";
}

export function shopSection({ company, branchName }: RenderContext): Record<string, string | null> {
  return {
    name: company.businessName || company.legalName || "",
    address: joinAddressLines([
      company.addressLine1,
      company.addressLine2,
      company.area,
      onOneLine(company.city, company.state),
      company.pin,
    ]),
    city: company.city ?? null,
    state: company.state ?? null,
    pincode: company.pin ?? null,
    phone: company.primaryPhone ?? null,
    email: company.businessEmail ?? null,
    gstin: company.gstin ?? null,
    pan: company.pan ?? null,
    website: company.website ?? null,
    stateCode: company.gstin?.trim().slice(0, 2) || null,
    branchName,
  };
}

export function bankSection({ bankAccount, upiId }: RenderContext): Record<string, string | null> {
  return {
    name: bankAccount?.bankName ?? null,
    accountName: bankAccount?.accountName ?? null,
    accountNumber: bankAccount?.accountNumber ?? null,
    ifsc: bankAccount?.ifsc ?? null,
    upiId,
  };
}

function documentLineOf(
  line: BillItemResponse,
  index: number,
  custom: Record<string, string>,
  supply: SupplyKind,
): DocumentLine {
  const heads = splitGstHeads(line.taxAmount, supply);
  return {
    serial: index + 1,
    name: line.itemName,
    code: line.itemCode,
    description: line.description,
    hsn: line.hsnCode,
    batch: null,
    expiry: null,
    mrp: null,
    askPrice: null,
    salesperson: null,
    qty: quantityText(line.quantity),
    uom: line.uom,
    rate: moneyText(line.unitPrice),
    discount: amountOrNull(line.discountAmount),
    taxableValue: moneyText(line.taxableValue),
    gstRate: rateText(line.gstRate),
    cgst: moneyText(heads.cgst),
    sgst: moneyText(heads.sgst),
    igst: moneyText(heads.igst),
    cess: null,
    amount: moneyText(line.lineTotal),
    custom,
  };
}

/** The counter's own copy of a bill holds its lines but not its charges, whose tax is in the total all the same. */
function taxOfUnlistedCharges({ payments, taxAmount, items, charges }: PrintableBill): string | null {
  if (payments !== null) return null;
  const listed = [...items, ...charges].reduce((sum, row) => sum + toPaiseSigned(row.taxAmount), 0n);
  const unlisted = toPaiseSigned(taxAmount) - listed;
  return unlisted > 0n ? toRupees(unlisted) : null;
}

/** A total that is null is not printed: a bill that charges no tax shows none. */
function totalsSection(
  bill: PrintableBill,
  supply: SupplyKind,
  unlistedTax: string | null,
): Record<string, string | null> {
  const { subtotal, discount } = billDiscountSummary(bill);
  const heads = sumGstHeads(
    [...[...bill.items, ...bill.charges].map((row) => row.taxAmount), unlistedTax ?? "0.00"],
    supply,
  );
  const head = (charged: SupplyKind, amount: string) =>
    bill.taxPolicy === "regular" && supply === charged ? moneyText(amount) : null;
  return {
    subtotal: moneyText(subtotal),
    discount: amountOrNull(discount),
    taxableValue: moneyText(bill.subtotal),
    cgst: head("intra", heads.cgst),
    sgst: head("intra", heads.sgst),
    igst: head("inter", heads.igst),
    roundOff: amountOrNull(bill.roundOff),
    grandTotal: moneyText(bill.total),
    balanceDue: amountDue(bill),
    amountInWords: amountInWords(bill.total),
    savings: amountOrNull(discount),
    itemCount: String(bill.items.length),
    qtyTotal: quantityText(bill.items.reduce((sum, line) => sum + Number(line.quantity), 0)),
  };
}

function settlementTotals(settlement: ReturnsSettlement): Record<string, string | null> {
  const { hasReturns, otherCredit } = settlement;
  const credit = amountOrNull(otherCredit);
  return {
    paid: amountOrNull(settlement.paid),
    ...(hasReturns
      ? {
          returned: moneyText(settlement.returned),
          netAfterReturns: moneyText(settlement.netTotal),
          returnCleared: moneyText(settlement.cleared),
        }
      : {}),
    refunded: amountOrNull(settlement.refunded),
    creditedToAccount: amountOrNull(settlement.toAccount),
    creditApplied: credit,
    settledBalance: hasReturns || credit ? moneyText(settlement.balanceDue) : null,
  };
}

function documentReturnOf(goods: ReturnResponse, formatDate: RenderContext["formatDate"]): DocumentReturn {
  return {
    number: goods.returnNumber,
    date: formatDate(goods.returnDate),
    amount: moneyText(goods.total),
    lines: goods.lines.map((line) => ({
      name: line.itemName,
      qty: quantityText(line.quantity),
      uom: line.uom,
      amount: moneyText(line.lineTotal),
    })),
  };
}
