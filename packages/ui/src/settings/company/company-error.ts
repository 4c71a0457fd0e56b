import { Phone } from "#shared/commerce/fields.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";

export const COMPANY_ERROR_TEXTS = {
  businessName: "settings.company.businessNameRequired",
  primaryPhone: "settings.company.primaryPhoneInvalid",
} as const;

export type CompanyErrorField = keyof typeof COMPANY_ERROR_TEXTS;

/** What has to be put right before the server is asked; it checks the rest. */
export function companyError(profile: CompanyProfile): CompanyErrorField | null {
  const { businessName, primaryPhone } = profile;
  if (!businessName?.trim()) return "businessName";
  if (primaryPhone?.trim() && !Phone.safeParse(primaryPhone).success) return "primaryPhone";
  return null;
}
