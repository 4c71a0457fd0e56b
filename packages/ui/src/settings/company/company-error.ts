import { Phone } from "#shared/commerce/fields.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";

export interface CompanyError {
  field: "businessName" | "primaryPhone";
  text: "settings.company.businessNameRequired" | "settings.company.primaryPhoneInvalid";
}

/** What has to be put right before the server is asked; it checks the rest. */
export function companyError({ businessName, primaryPhone }: CompanyProfile): CompanyError | null {
  if (!businessName?.trim()) {
    return { field: "businessName", text: "settings.company.businessNameRequired" };
  }
  if (primaryPhone?.trim() && !Phone.safeParse(primaryPhone).success) {
    return { field: "primaryPhone", text: "settings.company.primaryPhoneInvalid" };
  }
  return null;
}
