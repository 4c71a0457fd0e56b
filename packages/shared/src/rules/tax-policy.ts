import {
  isTaxableCategory,
  type PurchaseTaxType,
  type SupplyKind,
  type TaxCategory,
  type TaxPolicy,
} from "#shared/money/gst.ts";
import { computedPaise, type Paise, toRupees } from "#shared/money/paise.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";

/** The rate of a line on which no GST is charged. */
export const UNTAXED_RATE = "0";

export interface GstRegistration {
  gstin?: string | null | undefined;
  scheme?: string | null | undefined;
  /** YYYY-MM-DD; blank for every date. */
  gstFrom?: string | null | undefined;
}

export function resolveTaxPolicy(registration: GstRegistration, documentDate: string): TaxPolicy {
  if (!registration.gstin?.trim() || registration.scheme === "unregistered") return "none";
  const from = registration.gstFrom?.trim();
  if (from && documentDate < from) return "none";
  return registration.scheme === "composition" ? "composition" : "regular";
}

export function companyTaxPolicy(
  company: Pick<CompanyProfile, "gstin" | "gstRegistrationType" | "gstFrom">,
  documentDate: string,
): TaxPolicy {
  return resolveTaxPolicy({ ...company, scheme: company.gstRegistrationType }, documentDate);
}

export function isTaxed(policy: TaxPolicy): boolean {
  return policy === "regular";
}

/** At which rate a line is taxed: exempt goods bear no tax, whatever rate their record has. */
export const chargedRate = <Rate extends string>(
  policy: TaxPolicy,
  { gstRate, taxCategory }: { gstRate: Rate; taxCategory?: TaxCategory | null | undefined },
): Rate | typeof UNTAXED_RATE => (isTaxed(policy) && isTaxableCategory(taxCategory) ? gstRate : UNTAXED_RATE);

export interface GstHeads {
  cgst: string;
  sgst: string;
  igst: string;
}

export function splitGstHeads(taxAmount: string, supplyKind: SupplyKind): GstHeads {
  return sumGstHeads([taxAmount], supplyKind);
}

/** Each amount is split by itself, so that the odd paisa of each stays with CGST. */
export function sumGstHeads(taxAmounts: readonly string[], supplyKind: SupplyKind): GstHeads {
  let tax: Paise = 0n;
  let cgst: Paise = 0n;
  for (const amount of taxAmounts.map(computedPaise)) {
    tax += amount;
    cgst += (amount + 1n) / 2n;
  }
  return supplyKind === "inter"
    ? { cgst: "0.00", sgst: "0.00", igst: toRupees(tax) }
    : { cgst: toRupees(cgst), sgst: toRupees(tax - cgst), igst: "0.00" };
}

/** The tax type that a purchase or expense is recorded with, and what left the user no choice. */
export function effectivePurchaseTaxType(input: {
  policy: TaxPolicy;
  supplier?: { gstin?: string | null } | null | undefined;
  showTaxType: boolean;
  chosen?: PurchaseTaxType | null | undefined;
  shopDefault: PurchaseTaxType;
}): { taxType: PurchaseTaxType; forcedBy: "policy" | "supplier" | null } {
  if (!isTaxed(input.policy)) return { taxType: "no_gst", forcedBy: "policy" };
  if (input.supplier && !input.supplier.gstin?.trim()) return { taxType: "no_gst", forcedBy: "supplier" };
  return { taxType: (input.showTaxType && input.chosen) || input.shopDefault, forcedBy: null };
}
