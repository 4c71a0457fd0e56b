import { z } from "zod";
import { EmailAddress, Phone } from "#shared/commerce/fields.ts";
import { CompositionRateSchema } from "#shared/money/gst.ts";
import type { WithDefaults } from "./defaults.ts";

export const GST_REGISTRATION_TYPES = ["regular", "composition", "unregistered", "sez"] as const;
/** Stored and shown; the financial year that documents count by begins in April whatever it says. */
export const FINANCIAL_YEAR_STARTS = ["april", "january", "july"] as const;
export const MSME_REGISTRATIONS = ["none", "micro", "small", "medium"] as const;

const text = (max: number) => z.string().trim().max(max);
const orEmpty = <Field extends z.ZodType>(field: Field) => z.literal("").or(field);

export const CompanyProfileSchema = z
  .object({
    businessName: text(120).min(1),
    legalName: text(160),
    primaryPhone: orEmpty(Phone),
    businessEmail: orEmpty(z.string().trim().pipe(EmailAddress)),
    website: text(200),
    gstin: text(15),
    gstRegistrationType: z.enum(GST_REGISTRATION_TYPES),
    gstFrom: orEmpty(z.iso.date()),
    compositionRate: orEmpty(CompositionRateSchema),
    pan: text(10),
    financialYearStart: z.enum(FINANCIAL_YEAR_STARTS),
    addressLine1: text(200),
    addressLine2: text(200),
    area: text(120),
    city: text(80),
    state: text(80),
    pin: text(10),
    msmeRegistration: z.enum(MSME_REGISTRATIONS),
    udyamNumber: text(40),
  })
  .partial();
export type CompanyProfile = z.infer<typeof CompanyProfileSchema>;

export const COMPANY_PROFILE_DEFAULTS: WithDefaults<
  CompanyProfile,
  "gstRegistrationType" | "financialYearStart" | "msmeRegistration"
> = {
  gstRegistrationType: "regular",
  financialYearStart: "april",
  msmeRegistration: "none",
};
