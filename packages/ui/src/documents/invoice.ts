/*
 * Turns a stored bill, or an estimate shaped like one, into the texts that a document template
 * prints. The bank account is settled first, then the supply kind, the capabilities and the
 * charges; goods and charges become rows, and the tax summaries are drawn from those rows. Sums
 * are made in paise and leave as formatted text, with null for what stays off the paper. An
 * estimate takes the same path and gets its own type and title afterwards.
 */
import { invoiceBankAccounts } from "#shared/accounting/money-accounts.ts";
import type { BillChargeResponse, BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import { BUYER_COPIES, byField } from "#shared/commerce/buyer-copies.ts";
import type { ReturnResponse } from "#shared/commerce/sales-returns.ts";
import {
  type Capabilities,
  type DocumentData,
  DocumentDataSchema,
  type DocumentLine,
  DocumentLineSchema,
  type DocumentReturn,
} from "#shared/documents/data.ts";
import { placeOfBuyer, stateOf } from "#shared/documents/gst-states.ts";
import { billDiscountSummary } from "#shared/documents/money.ts";
import { type ReturnsSettlement, returnsSettlement } from "#shared/documents/settlement.ts";
import { amountInWords } from "#shared/documents/words.ts";
import type { SupplyKind } from "#shared/money/gst.ts";
import { sumPaise, toPaiseSigned, toRupees } from "#shared/money/paise.ts";
import { splitGstHeads, sumGstHeads } from "#shared/rules/tax-policy.ts";
import { formatQty, formatUnitPrice } from "#ui/lib/money-format.ts";
import { customFieldTexts, customRowsOf, shipToAddress } from "./bill-details.ts";
import { capabilitiesFromContext, type RenderContext } from "./context.ts";
import { amountOrNull, joinAddressLines, moneyText, numberIn, onOneLine, rateText } from "./display-texts.ts";
import { documentTaxSummaries } from "./tax-summaries.ts";

/** A bill as a document prints it. */
export interface PrintableBill extends BillDetailResponse {
  /** The counter's own copy of a bill, which holds no payments, and perhaps neither charges nor the bank account. */
  isCounterCopy?: boolean;
}

/**
 * Spread over a finished row when the bill is not under the regular tax policy; it must come after
 * the row's own fields, since the later spread wins.
 */
const UNTAXED = { taxableValue: null, gstRate: null, cgst: null, sgst: null, igst: null };

const COMPOSITION_DECLARATION = "Composition taxable person, not eligible to collect tax on supplies";

export function invoiceToDocument(
  bill: PrintableBill,
  shopContext: RenderContext,
  returns: readonly ReturnResponse[] = [],
): DocumentData {
  const context = withBankOf(bill, shopContext);
  const supply = bill.supplyKind ?? context.supplyKind;
  const isTaxed = bill.taxPolicy === "regular";
  const { formatDate } = context;
  const shipTo = shipToAddress(bill);
  const offered = capabilitiesFromContext(context);
  // A bill with tax policy "none" loses the gst capability, and a bill that was taxed has it
  // whatever the shop offers now. The title is chosen from this set, not from the shop's. For
  // shipping, an address or a single transport detail is enough.
  const capabilities = {
    ...offered,
    gst: (offered.gst && bill.taxPolicy !== "none") || wasTaxed(bill),
    shipping: shipTo !== null || Boolean(bill.transporterName || bill.vehicleNumber || bill.lrNumber),
  };
  // An empty list on a counter copy can mean that the charges were left out, so they are worked
  // out from the total. A copy that does list charges keeps them as they are.
  const charges = bill.isCounterCopy && bill.charges.length === 0 ? unlistedCharges(bill) : bill.charges;
  const goods = bill.items.map((line, index) => documentLineOf(line, index, supply, formatDate));
  // Serials run on from the goods to the charges: after three goods the first charge has index 3
  // and prints as number 4.
  const lines = [
    ...goods,
    ...charges.map((charge, index) => chargeLineOf(charge, goods.length + index, supply)),
  ];
  const summaries = documentTaxSummaries(lines);
  // A blank rate does not matter on a charge without tax. One blank rate with tax on it empties
  // the whole tax summary, while the HSN summary stays. A bill without charges passes.
  const areRatesKnown = charges.every(
    ({ gstRate, taxAmount }) => gstRate !== "" || numberIn(taxAmount) === 0,
  );
  const lastPayment = bill.payments.at(-1);
  // Null says that the payments are not at hand; an empty list would say that nothing was paid.
  const settled = { ...bill, payments: bill.isCounterCopy ? null : bill.payments };
  // Puts one note at a time to the settlement, so that the returns listed on the document are
  // picked by its own rule.
  const countsInSettlement = (note: ReturnResponse) => returnsSettlement(settled, [note]).hasReturns;

  // The place of supply is the state found for the buyer, else the billing state as written, else
  // the shop's own state. That last step is for an intra supply alone, because across a state
  // border the buyer is not in the shop's state.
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
      placeOfSupply:
        stateOf(placeOfBuyer(bill))?.name ??
        (bill.billingState || (supply === "intra" && context.company.state) || null),
      reverseCharge: "No",
      salesperson: bill.salespersonName,
      branch: context.branchName,
      createdBy: bill.billedByName,
      notes: bill.notes,
      terms: bill.terms,
    },
    customer: {
      ...byField(BUYER_COPIES, (copy) => bill[copy]),
      name: bill.customerName,
      phone: bill.customerPhone,
      address: billingAddress(bill),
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
      ...totalsSection(bill, charges, supply),
      ...settlementTotals(returnsSettlement(settled, returns)),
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
    lines: isTaxed ? lines : lines.map((line) => ({ ...line, ...UNTAXED })),
    // Without the rate of a charge the table would not add up.
    taxSummary: isTaxed && areRatesKnown ? summaries.taxSummary : [],
    hsnSummary: isTaxed ? summaries.hsnSummary : [],
    returns: returns.filter(countsInSettlement).map((goods) => documentReturnOf(goods, formatDate)),
  });
}

/** What was charged stays on the invoice, also when the shop has given up its registration since. */
const wasTaxed = ({ status, taxPolicy, taxAmount }: PrintableBill) =>
  status !== "draft" && taxPolicy === "regular" && numberIn(taxAmount) !== 0;

/** An estimate is a bill that nobody owes yet. */
export function estimateToDocument(
  estimate: PrintableBill,
  context: RenderContext,
  validUntil: string | null,
): DocumentData {
  // With a balance of zero no amount due is printed, and without returns passed on none are
  // listed.
  const data = invoiceToDocument({ ...estimate, balanceDue: "0.00" }, context);
  const doc = { ...data.doc, title: "Estimate", validUntil: context.formatDate(validUntil) };
  return { ...data, docType: "estimate", doc };
}

/**
 * The order decides: a draft reads DRAFT under any tax policy, and a composition bill is a Bill of
 * Supply even where gst is on.
 */
function documentTitle(bill: PrintableBill, { gst }: Capabilities): string {
  if (bill.status === "draft") return "DRAFT";
  if (bill.taxPolicy === "composition") return "Bill of Supply";
  return gst ? "Tax Invoice" : "Invoice";
}

function billingAddress(bill: PrintableBill): string | null {
  const { billingAddressLine1: first, billingCity, billingState, billingPincode } = bill;
  // Parts between commas are compared whole: if the place is just Kerala, "MG Road, Kochi, Kerala"
  // names it already, but "Kerala Street, Kochi" does not. Without a first line there is no match,
  // and the place is printed.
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
function amountDue({ balanceDue }: PrintableBill): string | null {
  return numberIn(balanceDue) > 0 ? moneyText(balanceDue) : null;
}

/**
 * Starts from the same test as the printed balance, so "Paid" cannot stand beside an amount due.
 * With 200.00 still due and 300.00 paid the bill is "Partially paid".
 */
function paymentStatus(bill: PrintableBill): string | null {
  if (amountDue(bill) === null) return "Paid";
  return amountOrNull(bill.amountPaid) === null ? "Unpaid" : "Partially paid";
}

/**
 * The state code is the first two characters of the GSTIN, which begins with the number of its
 * state, such as 27 for Maharashtra. A missing or blank GSTIN gives null.
 */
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

/**
 * With the bank account that the bill itself names, or with none where it keeps it to itself. A bill of the counter
 * names none: it prints the shop's own. Where a copy may have lost another one, none is better than the wrong one.
 */
function withBankOf(bill: PrintableBill, context: RenderContext): RenderContext {
  const { bankName, bankAccountName: accountName, bankAccountNumber: accountNumber, bankIfsc: ifsc } = bill;
  const withoutBank = { ...context, bankAccount: null, upiId: null };
  if (!accountNumber) {
    // With one invoice account or none there is nothing to mix up; from two on, the bill may have
    // named one that this copy does not carry.
    const mayHaveOther =
      bill.isCounterCopy && invoiceBankAccounts(context.moneyAccounts, context.branchId).length > 1;
    return mayHaveOther ? withoutBank : context;
  }
  if (!bill.showBankDetails) return withoutBank;
  // The bill has no UPI id of its own, so the shop's account with the same number supplies it, and
  // also the bank name if that is blank. An account that is not found still prints, without a UPI
  // id.
  const account = context.moneyAccounts.find((known) => known.accountNumber === accountNumber);
  return {
    ...context,
    bankAccount: { bankName: bankName || (account?.name ?? null), accountName, accountNumber, ifsc },
    upiId: account?.upiId ?? null,
  };
}

/**
 * The UPI id travels beside the account and not inside it, so whoever hides the account must clear
 * both, as withBankOf does.
 */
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
  supply: SupplyKind,
  formatDate: RenderContext["formatDate"],
): DocumentLine {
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
    qty: formatQty(line.quantity),
    uom: line.uom,
    rate: formatUnitPrice(line.unitPrice),
    discount: amountOrNull(toRupees(discountOf(line))),
    ...taxedAmounts(line, supply),
    amount: moneyText(line.lineTotal),
    custom: customFieldTexts(line.customFields, formatDate),
    customRows: customRowsOf(line.customFields, formatDate),
  };
}

/**
 * Whole paise keep the sum exact: 0.10 and 0.20 make 30 paise, where floating-point rupees would
 * drift.
 */
const sumOf = (amounts: readonly string[]) => sumPaise(amounts.map(toPaiseSigned));

/**
 * Puts three reductions into one: 50.00 off the line, 30.00 as its share of a bill discount and
 * 20.00 for points make 100.00. The savings total adds up this same figure, so it agrees with the
 * discounts of the lines.
 */
const discountOf = ({ discountAmount, billDiscountShare, pointsShare = "0.00" }: BillItemResponse) =>
  sumOf([discountAmount, billDiscountShare, pointsShare]);

/**
 * Serves goods and charges alike, so their tax columns are filled by one rule. A blank rate means
 * that it is not known and becomes null. Tax on top is given for exclusive prices alone, where the
 * tax is added to the price.
 */
function taxedAmounts(row: BillItemResponse | BillChargeResponse, supply: SupplyKind) {
  const heads = splitGstHeads(row.taxAmount, supply);
  return {
    taxableValue: moneyText(row.taxableValue),
    gstRate: row.gstRate === "" ? null : rateText(row.gstRate),
    cgst: moneyText(heads.cgst),
    sgst: moneyText(heads.sgst),
    igst: moneyText(heads.igst),
    cess: null,
    taxOnTop: row.gstType === "exclusive" ? amountOrNull(row.taxAmount) : null,
  };
}

/** A charge stands below the goods, so that the amounts of a document come to its total. */
const chargeLineOf = (charge: BillChargeResponse, index: number, supply: SupplyKind): DocumentLine =>
  DocumentLineSchema.parse({
    serial: index + 1,
    name: charge.label,
    qty: "",
    rate: moneyText(charge.amount),
    ...taxedAmounts(charge, supply),
    amount: moneyText(charge.total),
  });

/** What a bill comes to beyond its goods, where its charges are not at hand. */
function unlistedCharges({ total, roundOff, taxAmount, items }: PrintableBill): BillChargeResponse[] {
  // Takes the round-off back out before the goods: a total of 1298.00 with a round-off of -0.40
  // and goods of 1180.40 leaves 118.00. If the bill's tax is 198.06 and that of the goods 180.06,
  // then 18.00 of it is tax and 100.00 is taxable.
  const amount = toPaiseSigned(total) - toPaiseSigned(roundOff) - sumOf(items.map((line) => line.lineTotal));
  if (amount <= 0n) return [];
  const tax = toPaiseSigned(taxAmount) - sumOf(items.map((line) => line.taxAmount));
  // The remainder already contains its tax, hence "inclusive" and the same figure for amount and
  // total. It may mix several charges, so the rate stays blank, and that is what holds back the
  // tax summary.
  return [
    {
      id: "",
      label: "Other charges",
      amount: toRupees(amount),
      gstRate: "",
      gstType: "inclusive",
      taxableValue: toRupees(amount - tax),
      taxAmount: toRupees(tax),
      total: toRupees(amount),
      position: 1,
    },
  ];
}

/** A total that is null is not printed: a bill that charges no tax shows none. */
function totalsSection(
  bill: PrintableBill,
  charges: readonly BillChargeResponse[],
  supply: SupplyKind,
): Record<string, string | null> {
  // Two subtotals are in play: the printed one comes from the discount summary, while the bill's
  // own subtotal is printed as the taxable value.
  const { subtotal, discount } = billDiscountSummary(bill);
  const heads = sumGstHeads(
    [...bill.items, ...charges].map((row) => row.taxAmount),
    supply,
  );
  // Gives null for the heads of the other supply kind, so an intra bill shows CGST and SGST and no
  // IGST.
  const head = (charged: SupplyKind, amount: string) =>
    bill.taxPolicy === "regular" && supply === charged ? moneyText(amount) : null;
  // The item count and the quantity leave charges out. Quantities are added whatever their unit: 2
  // kg and 3 pieces come to 5.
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
    savings: amountOrNull(toRupees(sumPaise(bill.items.map(discountOf)))),
    itemCount: String(bill.items.length),
    qtyTotal: formatQty(bill.items.reduce((sum, line) => sum + Number(line.quantity), 0)),
  };
}

function settlementTotals(settlement: ReturnsSettlement): Record<string, string | null> {
  const { hasReturns, otherCredit } = settlement;
  const credit = amountOrNull(otherCredit);
  const onAccount = toRupees(sumOf([settlement.toAccount, settlement.kept]));
  // Without a return that counts, the three return figures are absent and not null. The settled
  // balance is also given without returns, as soon as other credit was applied.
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
    creditedToAccount: amountOrNull(onAccount),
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
      qty: formatQty(line.quantity),
      uom: line.uom,
      amount: moneyText(line.lineTotal),
    })),
  };
}
