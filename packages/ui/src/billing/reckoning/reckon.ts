import type { BillEditability } from "#shared/commerce/bill-edits.ts";
import { classifySupply } from "#shared/documents/gst-states.ts";
import { canSellOnCredit } from "#shared/documents/settlement.ts";
import { issuedRounding } from "#shared/rules/computation.ts";
import { companyTaxPolicy } from "#shared/rules/tax-policy.ts";
import type { BillingPolicy } from "#ui/data/billing-rules.ts";
import { isOfEarlierMonth } from "#ui/data/earlier-month.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { aheadNote } from "#ui/kit/fields/faults.ts";
import type { PaymentTerms } from "#ui/kit/payment/payment-entry.ts";
import { initialPaymentMethod } from "#ui/kit/payment/split-payment.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { chargesTotals } from "../lines/charges.ts";
import { cartStockNotice } from "../lines/stock-guard.ts";
import { customerOf, partyOf } from "../sale/buyer.ts";
import { missingBillFields } from "../sale/field-specs.ts";
import { missingRequiredFields } from "../sale/field-values.ts";
import { issuedOf, type OpenBill } from "../sale/open-bill.ts";
import {
  belowFloorMessage,
  blockingCapBreach,
  cartDiscountRoom,
  discountBeyondBill,
  discountCapBreach,
  discountCapMessage,
  missingFieldMessage,
  overspentPointsMessage,
  validateBillForSave,
} from "./checks.ts";
import { discountNotGiven } from "./given-discount.ts";
import type { Shop } from "./shop.ts";
import { dueAtCounter } from "./tenders.ts";
import { type CartTotals, cartTotals } from "./totals.ts";

/**
 * The shop's rules as they hold for one sale: an issued invoice keeps those of its day, and what the settings propose is for
 * the next bill once goods are on this one.
 */
export function rulesFor(
  sale: Pick<OpenBill, "saved" | "documentDate" | "proposed">,
  shop: Shop,
): BillingPolicy {
  const issued = issuedOf(sale);
  const { policy, settings, today } = shop;
  return {
    ...policy,
    ...sale.proposed,
    ...(issued?.rounded && issuedRounding(issued.rounded, policy)),
    taxPolicy: issued?.taxPolicy ?? companyTaxPolicy(settings.company, sale.documentDate || today),
    discountTaxMode: issued?.discountTaxMode ?? policy.discountTaxMode,
  };
}

/** What a sale comes to with so much taken off by points. */
export function totalsOf(sale: OpenBill, shop: Shop, rules: BillingPolicy, pointsDiscount = "0"): CartTotals {
  const { taxPolicy, roundOffMode, discountTaxMode } = rules;
  return cartTotals(sale.lines, {
    cartDiscount: sale.cartDiscount,
    discountType: sale.discountType ?? rules.defaultDiscountType,
    roundOff: sale.roundOff && rules.enableRoundOff,
    roundOffMode,
    charges: chargesTotals(sale.charges, taxPolicy),
    discountTaxMode,
    supplyKind:
      (sale.buyer.isAsIssued && issuedOf(sale)?.supplyKind) ||
      classifySupply(shop.settings.company, partyOf(sale.buyer)),
    taxPolicy,
    pointsDiscount,
  });
}

/** The texts that the sale's own screen has a field for, and that the shop may ask for. */
function textsOf({ screen, poReference, note, terms }: OpenBill, policy: BillingPolicy) {
  if (screen === "pos") return {};
  if (screen === "quick") return { poReference };
  return { poReference, notes: note ?? policy.defaultNotes, terms: terms ?? policy.defaultTerms };
}

/** What the shop's rules say to a sale: whether it may be saved, and how it may be paid. */
export function checksOf(sale: OpenBill, shop: Shop, rules: BillingPolicy, totals: CartTotals) {
  const { lines, buyer, extras } = sale;
  const issued = issuedOf(sale);
  const party = partyOf(buyer);
  const customer = customerOf(buyer);
  const isFillable = customer === null || shop.canEditCustomer;
  const creditAllowed = canSellOnCredit({
    hasCustomer: customer !== null,
    allowWalkInCredit: rules.allowWalkInCredit,
    name: party.name,
    phone: party.phone,
  });
  const texts = {
    ...(isFillable && { customerEmail: party.email, billingAddress: party.addressLine1 }),
    ...((isFillable || !party.shipSameAsBilling) && {
      shippingAddress: party.shipSameAsBilling ? party.addressLine1 : party.shipping.addressLine1,
    }),
    ...extras.dispatch,
    ...textsOf(sale, rules),
  };
  const missing = [
    ...missingBillFields(shop.fields, texts),
    ...missingRequiredFields(shop.customFields, extras.custom),
  ];
  const breach = discountCapBreach(lines, totals, rules);
  const room = cartDiscountRoom(lines, totals, rules);
  const beyondRoom = room && `${translate("billing.pos.cartDiscount")} - ${room}`;
  // Goods that are only offered, or that have left already, take nothing from the shelf.
  const takesStock = sale.docType === "invoice" && !issued;
  const notGiven = discountNotGiven(sale, totals, rules);
  const blockedReason =
    validateBillForSave({
      lines,
      party,
      policy: rules,
      notGiven,
      capBreach: blockingCapBreach(lines, totals, rules),
      salespersonRequired: shop.needsSalesperson,
      salespersonId: sale.salespersonId,
      missingFields: missing.map(({ label }) => label),
      beyondRoom,
      beyondAll: discountBeyondBill(
        sale.cartDiscount,
        sale.discountType ?? rules.defaultDiscountType,
        totals,
      ),
    }) ?? overspentPointsMessage(issued, totals);
  const named = missing.find(({ label }) => blockedReason === missingFieldMessage(label));
  const missesSalesperson = blockedReason === translate("billing.pos.salespersonRequired");
  return {
    blockedReason,
    /** Saved with it, a draft would be a document that has this discount already. */
    draftBlockedReason: notGiven,
    /** The field that it names. */
    missingField: missesSalesperson
      ? "salesperson"
      : named?.key === "shippingAddress" && party.shipSameAsBilling
        ? "billingAddress"
        : named?.key,
    softNotice:
      (breach && discountCapMessage(breach, rules)) ??
      aheadNote(sale.documentDate ?? "") ??
      // The return of that month may be filed.
      (takesStock && sale.documentDate && isOfEarlierMonth(sale.documentDate)
        ? translate("billing.edit.gstNote")
        : null) ??
      otherThanEstimate(sale, totals) ??
      (rules.minSellingPrice === "warn" ? (belowFloorMessage(lines, rules) ?? beyondRoom) : null) ??
      (takesStock ? cartStockNotice(shop.stock, lines) : null),
    creditAllowed,
    paymentMode: initialPaymentMethod(customer?.defaultPaymentMode, rules.defaultPaymentMode, creditAllowed),
  };
}

/** The customer holds a paper with the sum that he was promised. */
function otherThanEstimate({ estimateId, estimateTotal }: OpenBill, { total }: Pick<CartTotals, "total">) {
  if (!estimateId || !estimateTotal || Number(total) === Number(estimateTotal)) return null;
  return translate("billing.pos.otherThanEstimate", { total: formatRupees(estimateTotal) });
}

/** `editability`: what the server says of the payments of an issued invoice. */
export function termsOf(
  sale: OpenBill,
  rules: BillingPolicy,
  { total }: Pick<CartTotals, "total">,
  usual: PaymentTerms["usual"],
  editability: BillEditability | undefined,
): PaymentTerms {
  const issued = issuedOf(sale);
  const atCounter = (sum: string) => (editability ? dueAtCounter(sum, editability) : sum);
  return {
    due: issued ? atCounter(total) : total,
    autoFill: !issued && rules.defaultFullyPaid,
    usual,
    recorded: editability?.allowTenders ? editability.tenders : null,
    recordedDue: issued?.rounded && atCounter(issued.rounded.total),
  };
}
