import type { BillDetailResponse } from "#shared/commerce/bills.ts";
import type { CustomerResponse } from "#shared/commerce/customers.ts";
import type { EstimateDetailResponse } from "#shared/commerce/estimates.ts";
import { STANDARD_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import { businessDateOfTimestamp } from "#shared/rules/business-date.ts";
import { billDiscountBase } from "#shared/rules/computation.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { translate } from "#ui/i18n/translate.ts";
import { quantityText } from "#ui/lib/decimal-text.ts";
import { canonicalGstRate } from "../lines/gst-slab.ts";
import type { CartLine } from "../lines/line.ts";
import type { PriceTier } from "../lines/prices.ts";
import { linesAtTodaysPrices } from "../lines/refresh-lines.ts";
import { type Catalogue, cartLinesFromSaved, type SavedLine, savedTax } from "../lines/saved-lines.ts";
import { goneUnitOf, primaryQuantity } from "../lines/units.ts";
import { type Buyer, billPartyForm, buyerAsIssued, customerAsNamed, typedBuyer } from "../sale/buyer.ts";
import { markOf } from "../sale/document-mark.ts";
import { billExtrasForm } from "../sale/extras.ts";
import { type BillContent, issuedDocument } from "../sale/open-bill.ts";

interface Known {
  /** As the shop has him now; null for a walk-in, and for one who is gone. */
  customer: CustomerResponse | null;
  /** The server says that there is no such customer any more. One who could only not be read is still on file. */
  isCustomerGone?: boolean;
  /** Whose prices hold for him, and for a walk-in, when nobody chooses. */
  usualTierId: string | null;
  /** That of the document itself, else the usual one. */
  tier?: PriceTier;
}

type SavedDocument = BillDetailResponse | EstimateDetailResponse;

/** A bill's discount as it was saved: an amount. */
const savedDiscount = ({ discountAmount }: Pick<SavedDocument, "discountAmount">): Partial<BillContent> =>
  Number(discountAmount) > 0 ? { cartDiscount: discountAmount, discountType: "flat" } : {};

type KnownBuyer = Pick<Known, "customer" | "isCustomerGone">;

function buyerOf(document: SavedDocument, { customer, isCustomerGone }: KnownBuyer): Buyer {
  const customerId = isCustomerGone ? null : document.customerId;
  const party = billPartyForm(document);
  const record = customer ?? (customerId ? customerAsNamed(customerId, party) : null);
  const shipping = party.shipSameAsBilling ? null : party.shipping;
  // A nameless buyer's estimate was given this name, since it needs one.
  const isNameless = party.name === translate("billing.pos.walkin");
  return record
    ? { kind: "on file", record, shipping }
    : typedBuyer({ ...party, ...(isNameless && { name: "" }) });
}

/** Where the shop gives no discounts any more, the document keeps the one that it has. */
function givenDiscount({ discountAmount, items, discountAfterTax, ...document }: SavedDocument) {
  if (Number(discountAmount) === 0) return undefined;
  const points = "pointsDiscount" in document ? (document.pointsDiscount ?? undefined) : undefined;
  const base = billDiscountBase(items, discountAfterTax ? "afterTax" : "beforeTax", points);
  return { amount: discountAmount, base };
}

/** A saved document as the billing screens take it, to work on it further. */
function contentOf(document: SavedDocument, known: KnownBuyer): Partial<BillContent> {
  return {
    ...savedDiscount(document),
    givenDiscount: givenDiscount(document),
    roundOff: !document.roundOffWaived,
    buyer: buyerOf(document, known),
    extras: billExtrasForm(document),
    salespersonId: document.salespersonId ?? "",
    charges: document.charges.map(({ id, label, amount, gstRate, gstType }) => ({
      uid: `draft-${id}`,
      label,
      amount,
      gstRate: canonicalGstRate(gstRate),
      gstType,
    })),
  };
}

/**
 * The goods of an old bill for a new one. A copy gives nobody a price or a discount that they could not give by hand today.
 */
export function contentOfCopy(
  bill: BillDetailResponse,
  { catalogue, tier }: { catalogue: Catalogue; tier: PriceTier },
  policy: Pick<BillingPolicy, "canEditLinePrice" | "allowItemDiscounting" | "allowCartDiscounting">,
): Pick<BillContent, "lines"> & Partial<BillContent> {
  const saved = cartLinesFromSaved(bill.items, catalogue, tier);
  const lines = policy.canEditLinePrice ? saved : linesAtTodaysPrices(saved, catalogue, tier);
  return {
    lines: lines.map((line) => ({
      ...line,
      givenDiscount: undefined,
      ...(!policy.allowItemDiscounting && { discountValue: "" }),
    })),
    ...(policy.allowCartDiscounting && savedDiscount(bill)),
  };
}

/** What a document says to its reader. */
const textsOf = (document: SavedDocument): Partial<BillContent> => ({
  note: document.notes ?? "",
  terms: document.terms ?? "",
  poReference: document.poReference ?? "",
  showBankDetails: document.showBankDetails,
  bankAccountNumber: document.bankAccountNumber,
});

const contentOfBill = (bill: BillDetailResponse, known: Known): Partial<BillContent> => ({
  ...contentOf(bill, known),
  ...textsOf(bill),
  priceTierId: bill.priceTierId === known.usualTierId ? "" : (bill.priceTierId ?? ""),
  invoiceSeries: bill.invoiceSeriesId ?? STANDARD_INVOICE_SERIES,
  documentDate: bill.invoiceDate,
  dueDate: bill.dueDate ?? "",
});

/** The server dates a draft by the day on which it was made, unless somebody says otherwise. */
const chosenDate = ({ invoiceDate, createdAt }: BillDetailResponse) =>
  invoiceDate === businessDateOfTimestamp(createdAt) ? null : invoiceDate;

export const contentOfDraft = (bill: BillDetailResponse, known: Known, catalogue: Catalogue) => ({
  ...contentOfBill(bill, known),
  documentDate: chosenDate(bill),
  lines: cartLinesFromSaved(bill.items, catalogue, known.tier),
  redeemPoints: bill.pointsRedeemed ?? 0,
  saved: { kind: "draft", id: bill.id, number: bill.draftNumber, mark: markOf(bill) } as const,
});

const keptUnit = (line: CartLine) =>
  [goneUnitOf(line) ?? []].flat().map((unit) => ({ ...unit, packId: null }));

/** An issued line keeps its price and its tax, and its goods have left the shelf: no limit of today speaks to it. */
const asIssued = (line: CartLine, saved: SavedLine | undefined): CartLine => ({
  ...line,
  ...(saved && savedTax(saved)),
  // To name a unit where the invoice names none would change it.
  ...(saved?.unitId === null && { unitId: null, sellableUnits: [] }),
  // It keeps the size in which it left, whatever is sold today.
  ...(goneUnitOf(line) && { packId: null, sellableUnits: keptUnit(line) }),
  ...{ isIssued: true, isAgreedByList: false, mrp: null, minSellingPrice: null, stock: null },
  expiryDate: null,
  ...(line.agreedBatch && {
    agreedBatch: { ...line.agreedBatch, taken: quantityText(primaryQuantity(line)) },
  }),
});

export const contentOfIssued = (bill: BillDetailResponse, known: Known, catalogue: Catalogue) => ({
  ...contentOfBill(bill, known),
  buyer: buyerAsIssued(buyerOf(bill, { customer: known.customer }), bill),
  lines: cartLinesFromSaved(bill.items, catalogue, known.tier).map((line, at) =>
    asIssued(line, bill.items[at]),
  ),
  saved: issuedDocument(bill),
});

/** To turn it into an invoice, which says what was agreed on. Which bank account it names is the invoice's own matter. */
export const contentOfConverted = (
  estimate: EstimateDetailResponse,
  known: KnownBuyer,
  lines: readonly CartLine[],
) => ({
  ...contentOf(estimate, known),
  note: estimate.notes || null,
  terms: estimate.terms || null,
  poReference: estimate.poReference ?? "",
  lines,
  estimateId: estimate.id,
  estimateTotal: estimate.total,
});

/** To change it. */
export const contentOfEstimate = (
  estimate: EstimateDetailResponse,
  known: KnownBuyer,
  lines: readonly CartLine[],
) => ({
  ...contentOf(estimate, known),
  ...textsOf(estimate),
  lines,
  docType: "estimate" as const,
  documentDate: estimate.estimateDate,
  dueDate: estimate.validUntil ?? "",
  saved: {
    kind: "estimate",
    id: estimate.id,
    number: estimate.estimateNumber,
    mark: markOf(estimate),
  } as const,
});
