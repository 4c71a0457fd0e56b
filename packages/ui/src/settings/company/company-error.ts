/*
 * Checks a company profile before it is saved, and puts its GSTIN and PAN into the form in which
 * they are stored. companyError stops at the first wrong field and returns its name, which is also
 * the key of its message in COMPANY_ERROR_TEXTS.
 */
import type { z } from "zod";
import { Gstin } from "#shared/commerce/branches.ts";
import { EmailAddress, Phone } from "#shared/commerce/fields.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import { gstinText } from "#ui/kit/fields/text-readers.ts";

export const COMPANY_ERROR_TEXTS = {
  businessName: "settings.company.businessNameRequired",
  businessEmail: "settings.users.drawer.emailInvalid",
  gstin: "settings.company.gstinInvalid",
  pan: "settings.company.panInvalid",
  primaryPhone: "settings.company.primaryPhoneInvalid",
} as const;

export type CompanyErrorField = keyof typeof COMPANY_ERROR_TEXTS;

/**
 * Five letters, four digits and a letter, as in ABCDE1234F.
 */
const PAN_PATTERN = /^[A-Z]{5}\d{4}[A-Z]$/;

/**
 * Empty or blank text is not wrong, since these fields may be left out.
 */
const isWrong = (text: string | undefined, schema: z.ZodType) =>
  Boolean(text?.trim()) && !schema.safeParse(text?.trim()).success;

/** The numbers that the tax office gives, as it writes them. */
export const withCapitals = <Profile extends CompanyProfile>(profile: Profile): Profile => ({
  ...profile,
  ...(profile.gstin && { gstin: gstinText(profile.gstin) }),
  ...(profile.pan && { pan: gstinText(profile.pan) }),
});

/** What has to be put right before the server is asked; it checks the rest. */
export function companyError(profile: CompanyProfile): CompanyErrorField | null {
  const { businessName, primaryPhone } = profile;
  if (!businessName?.trim()) return "businessName";
  if (isWrong(profile.businessEmail, EmailAddress)) return "businessEmail";
  // Read as withCapitals writes it, so "29aaaaa0000a1z5" is not refused for its small letters.
  if (isWrong(gstinText(profile.gstin ?? ""), Gstin)) return "gstin";
  if (profile.pan?.trim() && !PAN_PATTERN.test(gstinText(profile.pan))) return "pan";
  if (primaryPhone?.trim() && !Phone.safeParse(primaryPhone).success) return "primaryPhone";
  // Only the business name is required; a profile with nothing else passes.
  return null;
}
