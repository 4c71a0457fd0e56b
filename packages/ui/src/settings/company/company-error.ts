import { Phone } from "#shared/commerce/fields.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";

export const COMPANY_ERROR_TEXTS = {
  businessName: "settings.company.businessNameRequired",
  primaryPhone: "settings.company.primaryPhoneInvalid",
  gstFrom: "settings.company.gstFromInvalid",
} as const;

export type CompanyErrorField = keyof typeof COMPANY_ERROR_TEXTS;

/** What has to be put right before the server is asked; it checks the rest. */
export function companyError(profile: CompanyProfile, isDateUnfinished: boolean): CompanyErrorField | null {
  const { businessName, primaryPhone } = profile;
  if (!businessName?.trim()) return "businessName";
  if (primaryPhone?.trim() && !Phone.safeParse(primaryPhone).success) return "primaryPhone";
  // It would be saved as no date at all, and GST would be charged on every bill.
  if (isDateUnfinished) return "gstFrom";
  return null;
}
