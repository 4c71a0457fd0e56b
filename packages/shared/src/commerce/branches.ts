/*
 * Describes branches, their GST registrations and what branches share, both as input to be checked
 * and as data sent back. Input schemas clean the text first and then apply rules that span fields:
 * a new branch names one registration or brings a new one, and a GSTIN must fit its scheme. Edit
 * schemas carry no defaults and no such rules, since an edit may hold just one of the fields
 * concerned. Response schemas take stored text as it is.
 */
import { z } from "zod";
import { CompositionRateSchema } from "#shared/money/gst.ts";
import { BRANCH_NUMBER_MODES } from "#shared/rules/numbering.ts";
import { GST_REGISTRATION_TYPES } from "#shared/settings/company.ts";
import { Uuid } from "./fields.ts";
import { GSTIN_PATTERN } from "./gstin.ts";

export const BRANCH_NAME_MAX = 80;
/**
 * Matches capitals only, so text must be capitalised before it is tested; InvoiceCode does that
 * itself.
 */
export const BRANCH_INVOICE_CODE_PATTERN = /^[A-Z0-9]{1,3}$/;

/**
 * The same array as the company settings use, so a scheme added there is accepted here too. It has
 * to keep "regular" and "unregistered", which the registration schema below relies on.
 */
export const GST_SCHEMES = GST_REGISTRATION_TYPES;
export const GstSchemeSchema = z.enum(GST_SCHEMES);
export type GstScheme = z.infer<typeof GstSchemeSchema>;

export const MASTER_SHARING = ["shared", "separate"] as const;
const masterSharing = z.enum(MASTER_SHARING);
export const ITEM_PRICE_SHARING = ["synced", "perBranch"] as const;
const itemPriceSharing = z.enum(ITEM_PRICE_SHARING);

/** What the branches keep in common; fixed by the second branch but for the prices. */
export const BranchSharingSchema = z
  .object({
    items: masterSharing,
    customers: masterSharing,
    suppliers: masterSharing,
    itemPrice: itemPriceSharing,
  })
  .refine((sharing) => sharing.itemPrice === "synced" || sharing.items === "shared", {
    path: ["itemPrice"],
    message: "Prices per branch need items shared by every branch",
  });
export type BranchSharing = z.infer<typeof BranchSharingSchema>;

export const DEFAULT_BRANCH_SHARING: BranchSharing = {
  items: "shared",
  customers: "shared",
  suppliers: "shared",
  itemPrice: "synced",
};

/**
 * Holds only the price setting, the one part that may still change. The rule about shared items
 * cannot be tested here, because items is not in this input.
 */
export const UpdateBranchSharingSchema = z.object({ itemPrice: itemPriceSharing });
export type UpdateBranchSharing = z.infer<typeof UpdateBranchSharingSchema>;

/**
 * The invoiceCode is not matched against the pattern here, so a stored code that does not fit it
 * can still be read.
 */
export const BranchSchema = z.object({
  id: Uuid,
  name: z.string(),
  code: z.string(),
  invoiceCode: z.string().nullable(),
  registrationId: Uuid,
  isTrading: z.boolean(),
  isActive: z.boolean(),
  numberMode: z.enum(BRANCH_NUMBER_MODES),
});
export type Branch = z.infer<typeof BranchSchema>;

export const GstRegistrationSchema = z.object({
  id: Uuid,
  gstin: z.string().nullable(),
  scheme: GstSchemeSchema,
  state: z.string().nullable(),
  isActive: z.boolean(),
  gstFrom: z.string().nullable(),
  compositionRate: z.string().nullable(),
});
export type GstRegistration = z.infer<typeof GstRegistrationSchema>;

/**
 * Branches point into registrations by registrationId, so several branches can use one
 * registration without repeating it.
 */
export const BranchListSchema = z.object({
  branches: z.array(BranchSchema),
  registrations: z.array(GstRegistrationSchema),
  sharing: BranchSharingSchema.optional(),
  sharingLocked: z.boolean().optional(),
});
export type BranchList = z.infer<typeof BranchListSchema>;

/** The GSTIN of a registration of the shop, turned to capitals. */
export const Gstin = z.string().trim().toUpperCase().regex(GSTIN_PATTERN, "Enter a valid 15-character GSTIN");

/**
 * The order matters: " kb " becomes "KB" and passes, while "KBTN" is refused for its four
 * characters.
 */
export const InvoiceCode = z
  .string()
  .trim()
  .toUpperCase()
  .regex(BRANCH_INVOICE_CODE_PATTERN, "Use 1–3 letters or digits");

/**
 * The rule compares two yes-or-no answers that must agree: is it unregistered, and is the GSTIN
 * missing? An empty object is refused, because the default scheme "regular" is filled in first and
 * then lacks a GSTIN.
 */
export const CreateGstRegistrationSchema = z
  .object({
    gstin: Gstin.optional(),
    scheme: GstSchemeSchema.default("regular"),
    state: z.string().trim().max(80).optional(),
    gstFrom: z.iso.date().nullish(),
    compositionRate: CompositionRateSchema.nullish(),
  })
  .refine((registration) => (registration.scheme === "unregistered") === !registration.gstin, {
    path: ["gstin"],
    message: "A registered scheme needs a GSTIN; unregistered takes none",
  });

export const UpdateGstRegistrationSchema = z.object({
  gstin: Gstin.nullish(),
  scheme: GstSchemeSchema.optional(),
  state: z.string().trim().max(80).nullish(),
  isActive: z.boolean().optional(),
  gstFrom: z.iso.date().nullish(),
  compositionRate: CompositionRateSchema.nullish(),
});
export type UpdateGstRegistration = z.infer<typeof UpdateGstRegistrationSchema>;

/**
 * Trimmed before the length is measured, so a name of nothing but spaces is refused.
 */
const branchName = z.string().trim().min(1).max(BRANCH_NAME_MAX);

/**
 * Exactly one of registrationId and newRegistration must be given: with both or with neither the
 * two sides are equal and the branch is refused.
 */
export const CreateBranchSchema = z
  .object({
    name: branchName,
    invoiceCode: InvoiceCode.optional(),
    isTrading: z.boolean().default(true),
    numberMode: z.enum(BRANCH_NUMBER_MODES).optional(),
    registrationId: Uuid.optional(),
    newRegistration: CreateGstRegistrationSchema.optional(),
    sharing: BranchSharingSchema.optional(),
  })
  .refine((branch) => Boolean(branch.registrationId) !== Boolean(branch.newRegistration), {
    path: ["registrationId"],
    message: "Choose an existing GST registration or add a new one",
  });
/**
 * The type before parsing, so a caller may leave out isTrading, which the schema fills in.
 */
export type CreateBranch = z.input<typeof CreateBranchSchema>;

/**
 * No defaults here: a default would overwrite the stored value whenever the field is left out. A
 * registrationId sent along is dropped, as the schema does not list it.
 */
export const UpdateBranchSchema = z.object({
  name: branchName.optional(),
  invoiceCode: InvoiceCode.nullish(),
  isTrading: z.boolean().optional(),
  isActive: z.boolean().optional(),
  numberMode: z.enum(BRANCH_NUMBER_MODES).optional(),
});
export type UpdateBranch = z.infer<typeof UpdateBranchSchema>;
