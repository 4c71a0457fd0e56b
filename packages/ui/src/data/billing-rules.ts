/*
 * Works out the billing rules from the settings, the rights of the user and the company, without
 * hooks, so they can be computed anywhere. A right never switches on what the shop has switched
 * off; it can only soften a blocking limit to a warning. The last day of an estimate is derived
 * from the same policy.
 */
import type { TaxPolicy } from "#shared/money/gst.ts";
import { addDays, businessToday } from "#shared/rules/business-date.ts";
import { companyTaxPolicy } from "#shared/rules/tax-policy.ts";
import { notesForNewDocument } from "#shared/settings/billing.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import type { SettingsBundle } from "#shared/settings/registry.ts";

/**
 * Taken from the function's result, so a rule added there reaches every user of the type without a
 * second list.
 */
export type BillingPolicy = ReturnType<typeof resolveBillingPolicy>;

/**
 * Plain flags, so the caller decides where the rights come from.
 */
export interface BillingRights {
  canEditPrice: boolean;
  canEditIssued: boolean;
  /** Beyond the shop's limits for discounts and prices. */
  canOverrideDiscount: boolean;
}

/** The rules that every billing screen follows: the shop's settings, narrowed by what the user may do. */
export function resolveBillingPolicy(
  settings: SettingsBundle["billing"],
  { canEditPrice, canEditIssued, canOverrideDiscount }: BillingRights,
  company: CompanyProfile,
) {
  // The master switch for discounts. When it is off, item and cart discounts are off too and both
  // maximum percentages become 0, whatever their own settings say: a cart limit of 10 is passed on
  // as 0.
  const { allowDiscounting } = settings;
  /** Whoever may go beyond a limit is told of it all the same. */
  const held = (limit: SettingsBundle["billing"]["minSellingPriceEnforcement"]) =>
    canOverrideDiscount && limit === "block" ? "warn" : limit;
  // Depends on the business day on which the policy is worked out, not on the date of a bill.
  const taxPolicy: TaxPolicy = companyTaxPolicy(company, businessToday());
  // Editing a line price and editing an issued invoice each need the setting and the right
  // together. Both limits go through held: with the right to override, "block" becomes "warn", and
  // other values pass unchanged. Settings that may be absent get a value here, so an absent
  // invoice series setting counts as on.
  return {
    allowDiscounting,
    canOverrideDiscount,
    allowItemDiscounting: allowDiscounting && settings.allowItemDiscounting,
    allowCartDiscounting: allowDiscounting && settings.allowCartDiscounting,
    canEditLinePrice: settings.allowLinePriceEdit && canEditPrice,
    lineDescriptions: settings.posLineDescriptions,
    defaultDiscountType: settings.cartDiscountDefaultType,
    itemDiscountType: settings.itemDiscountInputType,
    maxCartDiscountPercent: allowDiscounting ? settings.maxCartDiscountPercent : 0,
    maxItemDiscountPercent: allowDiscounting ? settings.maxItemDiscountPercent : 0,
    discountLimit: held(settings.discountLimitEnforcement),
    minSellingPrice: held(settings.minSellingPriceEnforcement),
    defaultFullyPaid: settings.defaultFullyPaid,
    defaultPaymentMode: settings.defaultPaymentMode,
    keepLastTotal: settings.keepLastTotal,
    defaultPriceTierId: settings.defaultPriceTierId ?? null,
    enableRoundOff: settings.enableRoundOff,
    roundOffMode: settings.roundOffMode,
    showRoundOffLine: settings.showRoundOffLine,
    paymentEntry: settings.paymentEntry,
    showWhatsappToggle: settings.showWhatsappToggle,
    showPosTabs: settings.showPosTabs,
    defaultEstimateValidityDays: settings.defaultEstimateValidityDays,
    allowEditEstimateValidity: settings.allowEditEstimateValidity,
    defaultNotes: notesForNewDocument(settings.defaultNotes),
    defaultTerms: settings.defaultTerms,
    requireReasonOnReturn: settings.requireReasonOnReturn,
    returnWindowDays: settings.returnWindowDays,
    allowStoreCreditOnReturn: settings.allowStoreCreditOnReturn,
    requireCustomerName: settings.requireCustomerNameOnBill,
    requireCustomerPhone: settings.requireCustomerPhoneOnBill,
    allowWalkInCredit: settings.allowWalkInCredit,
    itemClickAction: settings.itemClickAction,
    customerClickAction: settings.customerClickAction,
    discountTaxMode: settings.discountTaxMode,
    allowInvoiceEditing: settings.allowInvoiceEditing && canEditIssued,
    allowSaveDraft: settings.allowSaveDraft,
    invoiceSeriesEnabled: settings.invoiceSeriesEnabled ?? true,
    taxPolicy,
  };
}

/**
 * The two facts that decide the last day. An empty dueDate means that none was entered, and a date
 * that is there wins. Without one, a saved document of kind "estimate" stays without a last day,
 * while saved null or another kind gets today plus the usual days: with 15 days, the 1st gives the
 * 16th.
 */
interface Estimate {
  dueDate: string;
  saved: { kind: string } | null;
}

/** Until when an estimate stands: a new one has the shop's usual days, and a saved one without a last day has none. */
export const estimateValidTill = (
  { dueDate, saved }: Estimate,
  policy: Pick<BillingPolicy, "defaultEstimateValidityDays">,
): string =>
  dueDate || (saved?.kind === "estimate" ? "" : addDays(businessToday(), policy.defaultEstimateValidityDays));
