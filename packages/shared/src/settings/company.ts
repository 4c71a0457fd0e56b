/*
 * Defines the company profile a shop may store, with defaults for the three fields chosen from a
 * list. The fields are all optional, so a profile can be saved in part.
 */
import { z } from "zod";
import { EmailAddress, Phone, trimmed } from "#shared/commerce/fields.ts";
import { CompositionRateSchema } from "#shared/money/gst.ts";
import type { WithDefaults } from "./defaults.ts";

export const GST_REGISTRATION_TYPES = ["regular", "composition", "unregistered", "sez"] as const;
/** Stored and shown; the financial year that documents count by begins in April whatever it says. */
export const FINANCIAL_YEAR_STARTS = ["april", "january", "july"] as const;
export const MSME_REGISTRATIONS = ["none", "micro", "small", "medium"] as const;

/**
 * Adds the empty string to what a field accepts, so that a phone, email, date or rate can be
 * cleared. The partial() below allows only a missing key, and an empty text would fail the field's
 * own format.
 */
const orEmpty = <Field extends z.ZodType>(field: Field) => z.literal("").or(field);

export const CompanyProfileSchema = z
  .object({
    businessName: trimmed(120).min(1),
    legalName: trimmed(160),
    primaryPhone: orEmpty(Phone),
    businessEmail: orEmpty(z.string().trim().pipe(EmailAddress)),
    website: trimmed(200),
    gstin: trimmed(15),
    gstRegistrationType: z.enum(GST_REGISTRATION_TYPES),
    gstFrom: orEmpty(z.iso.date()),
    compositionRate: orEmpty(CompositionRateSchema),
    pan: trimmed(10),
    financialYearStart: z.enum(FINANCIAL_YEAR_STARTS),
    addressLine1: trimmed(200),
    addressLine2: trimmed(200),
    area: trimmed(120),
    city: trimmed(80),
    state: trimmed(80),
    pin: trimmed(10),
    msmeRegistration: z.enum(MSME_REGISTRATIONS),
    udyamNumber: trimmed(40),
  })
  .partial();
export type CompanyProfile = z.infer<typeof CompanyProfileSchema>;

/**
 * Only these three have defaults. Any other field may be undefined after the defaults are applied,
 * the business name included, so readers must handle that.
 */
export const COMPANY_PROFILE_DEFAULTS: WithDefaults<
  CompanyProfile,
  "gstRegistrationType" | "financialYearStart" | "msmeRegistration"
> = {
  gstRegistrationType: "regular",
  financialYearStart: "april",
  msmeRegistration: "none",
};
