/*
 * Builds the full content of a bill or an estimate from a request and the document saved before,
 * if there is one. Buyer, tax policy and price tier are settled first because the lines are
 * written with them; lines and charges are then priced together, and the formulas come last
 * because they read the priced figures. A finalized document takes its tax policy, rounding and
 * discount mode from itself, so that a correction doesn't reprice it under today's settings. The
 * result is returned to the caller, and any refusal is thrown before there is one.
 */
import { randomUUID } from "node:crypto";
import type { BillChargeInput, BillChargeResponse, BillItemResponse } from "#shared/commerce/bill-lines.ts";
import type { BillDetailResponse, UpdateDraftBill } from "#shared/commerce/bills.ts";
import {
  BUYER_COPIES,
  type BuyerCopy,
  byCopy,
  SHIPPING_COPIES,
  type ShippingCopy,
} from "#shared/commerce/buyer-copies.ts";
import { DISPATCH_FIELDS, type DispatchField } from "#shared/commerce/document-fields.ts";
import { classifySupply, placeOfBuyer } from "#shared/documents/gst-states.ts";
import type { TaxPolicy } from "#shared/money/gst.ts";
import { toRupees } from "#shared/money/paise.ts";
import {
  computeDocument,
  computeLine,
  type DocumentTotals,
  grossOf,
  issuedRounding,
} from "#shared/rules/computation.ts";
import { billFormulaValues } from "#shared/rules/formula.ts";
import { companyTaxPolicy, isTaxed, UNTAXED_RATE } from "#shared/rules/tax-policy.ts";
import { notesForNewDocument } from "#shared/settings/billing.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";
import { type Call, settingsOf } from "../call.ts";
import { invalid } from "../refusal.ts";
import type { Shop } from "../store.ts";
import { withFormulas } from "./custom-values.ts";
import { labelled, writeLine } from "./lines.ts";
import { pointsValue } from "./loyalty.ts";
import { refuseUnlisted } from "./owners.ts";
import { usualTier } from "./prices.ts";

const TEXTS = ["notes", "terms", "poReference"] as const;
/**
 * The values of these maps are field names of the document: texts() looks each of them up in the
 * request and in the saved document.
 */
const PARTY = Object.values(BUYER_COPIES);
const SHIPPING = Object.values(SHIPPING_COPIES);

type Header = (typeof TEXTS)[number] | BuyerCopy | ShippingCopy | DispatchField;
type Worked = keyof DocumentTotals | "chargesTotal" | "roundOffWaived" | "taxPolicy" | "supplyKind";

/** What a bill and an estimate have in common. */
export type SalesDocument = Pick<
  BillDetailResponse,
  | Header
  | Worked
  | "customerId"
  | "customerName"
  | "customerPhone"
  | "salespersonId"
  | "salespersonName"
  | "priceTierId"
  | "priceTierName"
  | "pointsRedeemed"
  | "shippingSameAsBilling"
  | "customFields"
  | "bankName"
  | "bankAccountName"
  | "bankAccountNumber"
  | "bankIfsc"
  | "bankAccountType"
  | "showBankDetails"
  | "items"
  | "charges"
> & { branchId: string; bankAccountId: string | null };

/** The fields of a request: one that is absent leaves the document as it was, null empties it. */
export type DocumentInput = Omit<UpdateDraftBill, "invoiceDate" | "dueDate" | "saveAsDraft">;

/**
 * Without `known` the document is new. `date` serves only to find the tax policy of a document
 * that isn't issued yet.
 */
export function writeDocument(
  call: Call,
  input: DocumentInput,
  known: (SalesDocument & { status: string }) | null,
  date: string,
): SalesDocument {
  const { shop } = call;
  const settings = settingsOf(shop);
  // A saved document stays in its branch, even when the call comes from another. The branch
  // decides which GST registration applies and against which lists a new buyer is checked.
  const branchId = known?.branchId ?? call.branchId;
  // An issued invoice lives by the rules of its day: its scheme, its lines' rates, how discounts and points counted.
  const issued = known?.status === "finalized" ? known : null;
  const { defaultNotes, defaultTerms } = settings.billing;
  // The shop's default notes and terms go only into new documents. A saved one whose notes were
  // emptied keeps them empty.
  const before: Partial<Record<Header, string | null | undefined>> = known ?? {
    notes: notesForNewDocument(defaultNotes),
    terms: defaultTerms,
  };
  // An empty string is stored as null, like a field that neither the request nor the saved
  // document has. With saved notes "Fragile", a request without notes keeps them, and one with ""
  // clears them.
  const texts = (fields: readonly Header[]) =>
    Object.fromEntries(
      fields.map((name) => [name, (input[name] === undefined ? before[name] : input[name]) || null]),
    ) as Record<Header, string | null>; // Every field of the list is there.

  const party = partyOf(shop, input, known, texts(PARTY));
  // Only a change of customer is checked. A document whose customer would be refused today can
  // therefore still be edited as long as he stays the same.
  const buyer = party.customerId === known?.customerId ? undefined : shop.customers.get(party.customerId);
  if (buyer) refuseUnlisted(shop, branchId, buyer);
  const company = companyAt(shop, branchId);
  const taxPolicy = issued?.taxPolicy ?? companyTaxPolicy(company, date);
  // tierId goes to the writing of the lines, while the rest is spread into the document. The two
  // can differ, see priceTier.
  const { tierId, ...tier } = priceTier(shop, input.priceTierId ?? known?.priceTierId, party.customerId);
  const salespersonId =
    input.salespersonId === undefined ? (known?.salespersonId ?? null) : input.salespersonId;
  // The request says whether to round, the document stores that rounding was waived, so the
  // meaning is turned round: roundOff false gives roundOffWaived true, and an absent one keeps
  // what was saved.
  const roundOffWaived =
    input.roundOff === undefined ? (known?.roundOffWaived ?? false) : input.roundOff === false;
  const shippingSameAsBilling = input.shippingSameAsBilling ?? known?.shippingSameAsBilling ?? true;
  const issuedLines = issued?.items ?? [];
  const mayUndercut = call.may("billing.discount.override");
  const context = { shop, settings, branchId, taxPolicy, tierId, mayUndercut, issuedLines };

  // Lines in the request replace the whole list. Lines that are kept aren't written anew, yet they
  // go through priceAll with the others, so that the totals fit a changed discount or charge.
  const items =
    input.lines?.map((line, position) => writeLine(context, line, position)) ?? known?.items ?? [];
  const charges = input.charges
    ? input.charges.map((charge, at) => writeCharge(charge, taxPolicy, at))
    : (known?.charges ?? []);
  // `??` alone would treat null like an absent field. Here null takes the redeemed points off, an
  // absent field keeps the saved number, and a 0 passes as it is. The bill discount below follows
  // the same pattern.
  const pointsRedeemed =
    input.redeemPoints ?? (input.redeemPoints === null ? 0 : (known?.pointsRedeemed ?? 0));
  const discountAmount =
    input.discountAmount ?? (input.discountAmount === null ? "0" : (known?.discountAmount ?? "0"));
  const { discountTaxMode = "beforeTax" } = settings.billing;
  // Rounding that the settings don't mention counts as switched on, because only false disables it
  // below.
  const { enableRoundOff, roundOffMode } = issued
    ? issuedRounding(issued, settings.billing)
    : settings.billing;
  // An issued invoice keeps the worth of its points only while both their number and the customer
  // are unchanged. If 100 points were redeemed and just the notes are corrected, the old
  // pointsDiscount stays; with 120 points, or another customer, pointsValue works it out anew.
  const priced = priceAll(items, {
    billDiscount: discountAmount,
    charges,
    rounding: { enabled: enableRoundOff !== false && !roundOffWaived, mode: roundOffMode },
    mode: issued ? (issued.discountAfterTax ? "afterTax" : "beforeTax") : discountTaxMode,
    pointsDiscount:
      issued?.pointsRedeemed === pointsRedeemed && issued.customerId === party.customerId
        ? issued.pointsDiscount
        : pointsValue(shop, settings, party.customerId, pointsRedeemed),
  });

  // A new bill made from an estimate is measured against that estimate, so the discounts given
  // there may pass into the bill.
  const former = known ?? shop.estimates.get(input.convertedFromEstimateId) ?? null;
  if (!mayUndercut) refuseNewDiscounts(settings.billing, { items, discountAmount }, former);

  // Later spreads win. With shippingSameAsBilling the nulls overwrite the shipping texts set just
  // before, so no old address stays behind; the totals come last and settle the computed amounts.
  return {
    ...texts([...TEXTS, ...DISPATCH_FIELDS]),
    ...texts(SHIPPING),
    ...(shippingSameAsBilling && Object.fromEntries(SHIPPING.map((name) => [name, null]))),
    ...party,
    ...tier,
    branchId,
    salespersonId: salespersonId ?? null,
    salespersonName: shop.salespersons.get(salespersonId)?.name ?? null,
    shippingSameAsBilling,
    customFields: withFormulas(
      shop,
      "bill",
      input.customFields ? labelled(shop, "bill", input.customFields) : (known?.customFields ?? []),
      billFigures(priced.totals, items),
    ),
    ...bankDetails(shop, input, known, issued !== null),
    taxPolicy,
    supplyKind:
      issued && !isBuyerSaid(input) ? issued.supplyKind : classifySupply(company, placeOfBuyer(party)),
    roundOffWaived,
    pointsRedeemed,
    items: priced.items.map((line) => ({
      ...line,
      customFields: withFormulas(shop, "bill_line", line.customFields, lineFigures(line)),
    })),
    charges,
    ...priced.totals,
  };
}

type Discounted = Pick<SalesDocument, "items" | "discountAmount">;

/** Where the shop gives no discounts, a document keeps those that it has. */
function refuseNewDiscounts(
  {
    allowDiscounting = true,
    allowItemDiscounting = true,
    allowCartDiscounting = true,
  }: Partial<SettingsBundle["billing"]>,
  { items, discountAmount }: Discounted,
  before: Discounted | null,
) {
  // Discounts on lines are compared as a share of the gross amount, so that a line may grow and
  // keep its percentage: 50 off 500 and 100 off 1000 are both 0.1. With the tolerance below, a
  // former share of 0.1 lets up to 0.1001 through. `|| 1` avoids dividing by zero on a line worth
  // nothing.
  const shareOf = (line: BillItemResponse) =>
    Number(line.discountAmount) / (Number(toRupees(grossOf(line))) || 1);
  // A percentage has two decimals, and the amount is rounded.
  const isGiven = (line: BillItemResponse) =>
    Number(line.discountAmount) === 0 ||
    before?.items.some(
      (former) => former.itemId === line.itemId && shareOf(line) <= shareOf(former) + 0.0001,
    );
  // The discount on the whole bill is compared as an amount, not as a share. It may stay or
  // shrink; with no former document, anything above 0 is new.
  const isOver = Number(discountAmount) > Number(before?.discountAmount ?? "0");
  const hasNoItemDiscounts = !allowDiscounting || !allowItemDiscounting;
  if (
    (hasNoItemDiscounts && !items.every(isGiven)) ||
    (isOver && !(allowDiscounting && allowCartDiscounting))
  )
    throw invalid("This shop gives no discounts");
}

/** A correction that says nothing of the buyer leaves him as he was, with the tax that he was charged. */
const isBuyerSaid = (input: DocumentInput) =>
  (["customerId", "customerName", ...PARTY] as const).some((field) => input[field] !== undefined);

/** What a formula of the shop may name. */
const billFigures = (totals: DocumentTotals, items: BillItemResponse[]) =>
  billFormulaValues(
    {
      taxable: totals.subtotal,
      discount: totals.discountAmount,
      tax: totals.taxAmount,
      charges: totals.chargesTotal,
      roundOff: totals.roundOff,
      total: totals.total,
    },
    items,
  );

/**
 * A bill_line formula gets its figures under these keys, so renaming one would cut off the
 * formulas that shops have saved with it.
 */
const lineFigures = (line: BillItemResponse) => ({
  quantity: line.quantity,
  rate: line.unitPrice,
  discount: line.discountAmount,
  taxable: line.taxableValue,
  tax: line.taxAmount,
  amount: line.lineTotal,
  gstRate: line.gstRate,
});

function priceAll(items: BillItemResponse[], rules: Omit<Parameters<typeof computeDocument>[0], "lines">) {
  try {
    const { lines, totals } = computeDocument({ lines: items, ...rules });
    // Results are matched to items by index, which relies on computeDocument returning the lines
    // in the order given. Computed fields overwrite those of the item.
    return { items: items.map((item, index) => ({ ...item, ...lines[index] })), totals };
  } catch (error) {
    // The message of the error is passed on, so that the counter learns why the figures were
    // refused.
    throw invalid(error instanceof Error ? error.message : String(error));
  }
}

/**
 * Taxes a charge as a line of quantity 1 without discount, so charges and goods share the same
 * arithmetic. Where the policy is untaxed, a rate in the request is ignored. Every call hands out
 * new ids, so charges that are sent again don't keep their former ones.
 */
function writeCharge(charge: BillChargeInput, taxPolicy: TaxPolicy, position: number): BillChargeResponse {
  const gstRate = isTaxed(taxPolicy) ? (charge.gstRate ?? UNTAXED_RATE) : UNTAXED_RATE;
  const gstType = charge.gstType ?? "exclusive";
  const line = { quantity: "1", unitPrice: charge.amount, discountAmount: "0", gstRate, gstType };
  const { lineTotal: total, ...tax } = computeLine(line);
  return {
    id: randomUUID(),
    label: charge.label,
    amount: charge.amount,
    gstRate,
    gstType,
    ...tax,
    total,
    position,
  };
}

function partyOf(
  shop: Shop,
  input: DocumentInput,
  known: (SalesDocument & { status: string }) | null,
  typed: Pick<SalesDocument, BuyerCopy>,
) {
  // Who is not named anew stays on an issued invoice as it names him.
  if (known?.status === "finalized" && known.customerId && input.customerId === undefined) {
    const { customerId, customerName, customerPhone } = known;
    return { customerId, customerName, customerPhone, ...typed };
  }
  // An absent customerId keeps the customer, while null takes him off and leads to the typed name
  // and phone below.
  const asked = input.customerId === undefined ? known?.customerId : input.customerId;
  // A document may still hold the id of a customer who was merged into another; the map leads to
  // the one who remains. One step is followed, not a chain.
  const customer = asked ? shop.customers.find(shop.mergedCustomers.get(asked) ?? asked) : null;
  if (customer) {
    // The customer's record wins: a name, phone or address typed in the same request isn't used
    // here.
    return {
      customerId: customer.id,
      customerName: customer.name,
      customerPhone: customer.phone,
      ...byCopy(BUYER_COPIES, (_, field) => customer[field]),
    };
  }
  // Reached without a customer, and also when the id asked for isn't on file.
  return {
    customerId: null,
    customerName:
      input.customerName === undefined ? (known?.customerName ?? null) : input.customerName || null,
    customerPhone:
      input.customerPhone === undefined ? (known?.customerPhone ?? null) : input.customerPhone || null,
    ...typed,
  };
}

/** The document's own tier or the customer's, else the shop's for billing, or the one marked as default. */
function priceTier(shop: Shop, asked: string | null | undefined, customerId: string | null) {
  // Tiers that are switched off can't be found, so a document that names one falls back to the
  // customer's tier or the usual one.
  const tiers = shop.priceTiers.all().filter((tier) => tier.isActive);
  const find = (id: string | null | undefined) => tiers.find((tier) => tier.id === id);
  const usual = usualTier(shop);
  const ofCustomer = find(shop.customers.get(customerId)?.defaultPriceTierId);
  const tier = find(asked) ?? ofCustomer ?? usual;
  // tierId is null when the usual tier applies without being the customer's own, although
  // priceTierId still names it. If the usual tier is also the customer's default, the lines do get
  // its id.
  return {
    priceTierId: tier?.id ?? null,
    priceTierName: tier?.name ?? null,
    // A saved document names its tier, also where nobody has chosen one.
    tierId: tier === usual && tier !== ofCustomer ? null : (tier?.id ?? null),
  };
}

/** An issued invoice names the account as it was, until somebody chooses one. */
function bankDetails(shop: Shop, input: DocumentInput, known: SalesDocument | null, isIssued: boolean) {
  // A false at any step ends the search, since `??` passes over only null and undefined.
  const showBankDetails =
    input.showBankDetails ?? known?.showBankDetails ?? settingsOf(shop).bank.showOnInvoiceByDefault ?? true;
  // Null counts as a choice too: it goes on to the lookup below, finds no account and empties the
  // details.
  if (known && isIssued && input.bankAccountId === undefined) {
    const { bankAccountId, bankName, bankAccountName, bankAccountNumber, bankIfsc, bankAccountType } = known;
    return {
      ...{ bankAccountId, bankName, bankAccountName, bankAccountNumber, bankIfsc, bankAccountType },
      showBankDetails,
    };
  }
  // Before issue the details are copied from the account at each write, so a change to the account
  // reaches a draft when it is next saved.
  const accounts = shop.moneyAccounts.all();
  const asked = input.bankAccountId === undefined ? known?.bankAccountId : input.bankAccountId;
  const account = accounts.find(({ id }) => id === asked);
  return {
    bankAccountId: account?.id ?? null,
    bankName: account?.bankName ?? null,
    bankAccountName: account?.accountName ?? null,
    bankAccountNumber: account?.accountNumber ?? null,
    bankIfsc: account?.ifsc ?? null,
    bankAccountType: account?.bankAccountType ?? null,
    showBankDetails,
  };
}

/** The company section as the branch's documents see it: under the branch's own GST registration. */
export function companyAt(shop: Shop, branchId: string): CompanyProfile {
  // The GST fields of the settings are taken out before those of the registration go in. Otherwise
  // a branch whose registration has no gstin would show the one from the settings. The state is
  // left in, and serves where the registration names none.
  const { gstin: _, gstFrom: __, compositionRate: ___, ...company } = settingsOf(shop).company;
  const registration = shop.registrations.get(shop.branches.get(branchId)?.registrationId);
  if (!registration) return company;
  return {
    ...company,
    ...(registration.gstin && { gstin: registration.gstin }),
    ...(registration.gstFrom && { gstFrom: registration.gstFrom }),
    ...(registration.state && { state: registration.state }),
    ...(registration.compositionRate && { compositionRate: registration.compositionRate }),
    gstRegistrationType: registration.scheme,
  };
}
