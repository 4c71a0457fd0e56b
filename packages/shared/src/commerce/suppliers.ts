/*
 * Defines the supplier record: the choices for its fields, the requests that create and change it,
 * the query that lists suppliers and the answers. Each list of choices feeds both a runtime check
 * and a type, so a value is added in one place. The update request and the answer with payables
 * are derived from the schemas before them, and a field added there appears in them too. Requests
 * are strict about lengths and forms, while the answers mostly take plain strings.
 */
import { z } from "zod";
import { BoolFlag, MoneyString, PercentString } from "#shared/money/text-forms.ts";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import {
  ADDRESS_FIELDS,
  addressResponseFields,
  EmailAddress,
  integerFromText,
  listQueryFields,
  optionalText,
  Phone,
  requiredText,
  Uuid,
} from "./fields.ts";

export const SUPPLIER_STATUSES = ["active", "inactive"] as const;
export const SupplierStatusSchema = z.enum(SUPPLIER_STATUSES);
export type SupplierStatus = z.infer<typeof SupplierStatusSchema>;

export const SUPPLIER_CATEGORIES = ["fmcg", "food_beverage", "personal_care", "healthcare", "other"] as const;
export const SupplierCategorySchema = z.enum(SUPPLIER_CATEGORIES);
export type SupplierCategory = z.infer<typeof SupplierCategorySchema>;

export const SUPPLIER_PAYMENT_MODES = ["neft", "rtgs", "upi", "cash", "cheque", "credit"] as const;
export const SupplierPaymentModeSchema = z.enum(SUPPLIER_PAYMENT_MODES);
export type SupplierPaymentMode = z.infer<typeof SupplierPaymentModeSchema>;

export const SUPPLIER_ACCOUNT_TYPES = ["current", "savings"] as const;
export const SupplierAccountTypeSchema = z.enum(SUPPLIER_ACCOUNT_TYPES);
export type SupplierAccountType = z.infer<typeof SupplierAccountTypeSchema>;

/**
 * The codes are matched exactly and in lower case, so "194C" is refused. "not_applicable" is an
 * answer of its own, different from a section left empty.
 */
export const SUPPLIER_TDS_SECTIONS = ["not_applicable", "194c", "194j", "194q", "194h"] as const;
export const SupplierTdsSectionSchema = z.enum(SUPPLIER_TDS_SECTIONS);
export type SupplierTdsSection = z.infer<typeof SupplierTdsSectionSchema>;

export const SUPPLIER_SORT_FIELDS = ["recent", "name", "code"] as const;
export const SupplierSortSchema = z.enum(SUPPLIER_SORT_FIELDS);
export type SupplierSort = z.infer<typeof SupplierSortSchema>;

/**
 * Name and phone are not in this list, as CreateSupplierSchema does not let them be null or
 * missing. Bank details and terms are not here either; they appear as whole sections in
 * SUPPLIER_FIELD_SECTIONS.
 */
export const REQUIRABLE_SUPPLIER_FIELDS = [
  "email",
  "website",
  "companyName",
  "gstin",
  "category",
  "tags",
  "notes",
  "contactPersons",
  ...ADDRESS_FIELDS,
  "country",
] as const;
/** Plain texts that a supplier may do without. */
export const SUPPLIER_TEXT_FIELDS = [
  "email",
  "website",
  "companyName",
  "gstin",
  "notes",
  ...ADDRESS_FIELDS,
  "country",
  "bankName",
  "accountHolderName",
  "accountNumber",
  "ifscCode",
  "branchName",
  "upiId",
] as const;
export const SUPPLIER_FIELD_SECTIONS = ["banking", "terms"] as const;
/**
 * Takes the single fields and the sections as two separate lists, so a name belongs in just one of
 * them.
 */
export const SupplierFieldsSettingSchema = fieldsSettingSchema(
  REQUIRABLE_SUPPLIER_FIELDS,
  SUPPLIER_FIELD_SECTIONS,
);

/**
 * Only firstName must be given, and a name of nothing but spaces is refused because it is trimmed
 * first. Each person is checked alone, so the schema does not look at how many are marked
 * isPrimary.
 */
export const SupplierContactPersonSchema = z.object({
  isPrimary: z.boolean().nullish(),
  firstName: z.string().trim().min(1).max(80),
  lastName: optionalText(80),
  role: optionalText(80),
  contact: optionalText(160),
});

/**
 * A label may stand without a value, but not a value without a label.
 */
export const SupplierCustomFieldSchema = z.object({
  label: z.string().trim().min(1).max(80),
  value: optionalText(500),
});

/** GSTIN, PIN code and IFSC are free texts here, unlike a customer's: they are copied off paper. */
export const CreateSupplierSchema = z.object({
  name: requiredText("Supplier name is required", 1, 200),
  code: z.string().trim().min(1).max(40).nullish(),
  phone: Phone,
  email: EmailAddress.nullish(),
  website: z.url("must be a valid URL").max(300).nullish(),
  companyName: optionalText(200),
  gstin: optionalText(15),
  category: SupplierCategorySchema.nullish(),
  tags: z.array(z.string().trim().min(1).max(40)).max(20).nullish(),
  notes: z.string().max(1000).nullish(),
  contactPersons: z.array(SupplierContactPersonSchema).max(10).nullish(),
  addressLine1: optionalText(200),
  addressLine2: optionalText(200),
  area: optionalText(120),
  city: optionalText(100),
  state: optionalText(100),
  pincode: optionalText(12),
  country: optionalText(100),
  bankName: optionalText(120),
  accountHolderName: optionalText(160),
  accountNumber: optionalText(40),
  accountType: SupplierAccountTypeSchema.nullish(),
  ifscCode: optionalText(20),
  branchName: optionalText(160),
  upiId: optionalText(80),
  creditDays: integerFromText(0, 3650).nullish(),
  defaultPaymentMode: SupplierPaymentModeSchema.nullish(),
  purchasePriceIncludesGst: z.boolean().nullish(),
  minimumOrderValue: MoneyString.nullish(),
  tdsSection: SupplierTdsSectionSchema.nullish(),
  tdsRate: PercentString.nullish(),
  tcsApplicable: z.boolean().nullish(),
  reverseChargeApplicable: z.boolean().nullish(),
  customFields: z.array(SupplierCustomFieldSchema).max(20).nullish(),
  status: SupplierStatusSchema.nullish(),
});
/**
 * The type after parsing, so code that holds one has texts such as the contact names and tags
 * already trimmed.
 */
export type CreateSupplier = z.infer<typeof CreateSupplierSchema>;

/**
 * Every field may be missing, even the name, but a field that is sent must pass the same check as
 * on creation. Missing and null stay different after parsing: code that saves the change must not
 * treat a field left out as one that was emptied.
 */
export const UpdateSupplierSchema = CreateSupplierSchema.partial();

/**
 * Several fields that a request may leave out must be present here: code and status need a value,
 * the flags a boolean, and tags, contactPersons and customFields at least an empty list. Email and
 * website are plain strings, so a stored value that the request would refuse can still be read.
 * Contact persons and custom fields reuse the request's schemas, so tightening those also affects
 * the reading of saved suppliers.
 */
export const SupplierResponseSchema = z.object({
  id: Uuid,
  code: z.string(),
  name: z.string(),
  ownerBranchId: Uuid.nullish(),
  phone: z.string(),
  email: z.string().nullable(),
  website: z.string().nullable(),
  companyName: z.string().nullable(),
  gstin: z.string().nullable(),
  category: SupplierCategorySchema.nullable(),
  tags: z.array(z.string()),
  notes: z.string().nullable(),
  contactPersons: z.array(SupplierContactPersonSchema),
  ...addressResponseFields,
  country: z.string().nullable(),
  bankName: z.string().nullable(),
  accountHolderName: z.string().nullable(),
  accountNumber: z.string().nullable(),
  accountType: SupplierAccountTypeSchema.nullable(),
  ifscCode: z.string().nullable(),
  branchName: z.string().nullable(),
  upiId: z.string().nullable(),
  creditDays: z.number().int().nullable(),
  defaultPaymentMode: SupplierPaymentModeSchema.nullable(),
  purchasePriceIncludesGst: z.boolean(),
  minimumOrderValue: z.string().nullable(),
  tdsSection: SupplierTdsSectionSchema.nullable(),
  tdsRate: z.string().nullable(),
  tcsApplicable: z.boolean(),
  reverseChargeApplicable: z.boolean(),
  customFields: z.array(SupplierCustomFieldSchema),
  status: SupplierStatusSchema,
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type SupplierResponse = z.infer<typeof SupplierResponseSchema>;

/**
 * Spreading the shape puts the supplier's fields and the purchase figures on one level, so code
 * that reads a SupplierResponse can read this as well. A supplier may have no last purchase, but
 * payable is always a text.
 */
export const SupplierWithPayablesResponseSchema = z.object({
  ...SupplierResponseSchema.shape,
  payable: z.string(),
  lastPurchaseDate: z.string().nullable(),
  lastPurchaseAmount: z.string().nullable(),
});
export type SupplierWithPayablesResponse = z.infer<typeof SupplierWithPayablesResponseSchema>;

/**
 * The filters accept null as well as being left out, so code that builds the search must treat
 * both as no filter. Status and category use the same choices as the record itself.
 */
export const ListSuppliersQuerySchema = z.object({
  ...listQueryFields,
  status: SupplierStatusSchema.nullish(),
  category: SupplierCategorySchema.nullish(),
  sort: SupplierSortSchema.nullish(),
  hasPayables: BoolFlag.nullish(),
});
/**
 * The type after parsing, for the code that runs the query, unlike the search and transfer
 * queries, whose types describe what a caller passes in.
 */
export type ListSuppliersQuery = z.infer<typeof ListSuppliersQuerySchema>;
