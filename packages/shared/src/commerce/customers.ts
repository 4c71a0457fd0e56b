/*
 * Describes customers as they are created, edited, listed and returned, with their balance,
 * statistics and filter choices. The buyer fields come from the same list that names their copies
 * on sales documents, so a field added there appears here in both input and response. Input has
 * strict forms for fields such as GSTIN and email, while responses accept the stored text as it
 * is.
 */
import { z } from "zod";
import { MoneyString } from "#shared/money/text-forms.ts";
import { fieldsSettingSchema } from "#shared/rules/custom-fields.ts";
import { recordOf } from "#shared/rules/record-of.ts";
import { BUYER_FIELDS, buyerText } from "./buyer-copies.ts";
import {
  ADDRESS_FIELDS,
  BillPaymentModeSchema,
  EmailAddress,
  ListFromText,
  listQueryFields,
  optionalText,
  Phone,
  Pincode,
  requiredText,
  Uuid,
} from "./fields.ts";
import { PRICE_TIER_NAME_MAX } from "./price-tiers.ts";

export const CUSTOMER_STATUSES = ["active", "inactive"] as const;
export const CustomerStatusSchema = z.enum(CUSTOMER_STATUSES);
export type CustomerStatus = z.infer<typeof CustomerStatusSchema>;

export const CUSTOMER_SORT_FIELDS = ["recent", "name"] as const;
export const CustomerSortSchema = z.enum(CUSTOMER_SORT_FIELDS);

/**
 * Fields that the shop's settings can make compulsory. The name is not among them because creation
 * demands it anyway. The literal types are kept so that the settings schema can work with the
 * exact names.
 */
export const REQUIRABLE_CUSTOMER_FIELDS = [
  "defaultPriceTierId",
  "defaultPaymentMode",
  "email",
  "companyName",
  "gstin",
  "creditLimit",
  "openingBalance",
  ...ADDRESS_FIELDS,
  "tags",
  "notes",
] as const;
export const CustomerFieldsSettingSchema = fieldsSettingSchema(REQUIRABLE_CUSTOMER_FIELDS);

/** A customer's GSTIN must be typed in capitals; a GST registration of the shop turns to them by itself. */
export const CustomerGstin = z
  .string()
  .trim()
  .regex(/^[0-9]{2}[A-Z]{5}[0-9]{4}[A-Z][0-9A-Z]Z[0-9A-Z]$/, "must be a valid 15-character GSTIN");

/**
 * The spread gives every buyer field a plain text form with a length limit. The email, gstin and
 * pincode below it replace that form with a stricter one, so they must stay after the spread;
 * placed before it, they would be overwritten and their checks lost.
 */
export const CreateCustomerSchema = z.object({
  name: requiredText("Name is required", 1, 120),
  phone: Phone,
  ...recordOf(BUYER_FIELDS, buyerText),
  email: EmailAddress.nullish(),
  companyName: optionalText(160),
  gstin: CustomerGstin.nullish(),
  defaultPriceTierId: Uuid.nullish(),
  defaultPriceTierName: optionalText(PRICE_TIER_NAME_MAX),
  defaultPaymentMode: BillPaymentModeSchema.nullish(),
  pincode: Pincode.nullish(),
  /** Names: the server makes a tag that is new. */
  tags: z.array(z.string().trim().min(1).max(40)).max(20).nullish(),
  openingBalance: MoneyString.nullish(),
  creditLimit: MoneyString.nullish(),
  notes: z.string().max(1000).nullish(),
  status: CustomerStatusSchema.nullish(),
  idempotencyKey: Uuid.nullish(),
});
export type CreateCustomer = z.infer<typeof CreateCustomerSchema>;

/**
 * Made partial last, so that the replaced name becomes optional too. An empty edit passes, and a
 * name that is given must still have 1 to 120 characters after trimming.
 */
export const UpdateCustomerSchema = CreateCustomerSchema.extend({
  name: z.string().trim().min(1).max(120),
}).partial();
export type UpdateCustomer = z.infer<typeof UpdateCustomerSchema>;

/**
 * The buyer fields are all nullable text here, so a stored GSTIN or email that fails today's input
 * checks does not make the customer unreadable.
 */
export const CustomerResponseSchema = z.object({
  id: Uuid,
  name: z.string(),
  ownerBranchId: Uuid.nullish(),
  phone: z.string().nullable(),
  ...recordOf(BUYER_FIELDS, () => z.string().nullable()),
  companyName: z.string().nullable(),
  defaultPriceTierId: Uuid.nullable(),
  defaultPriceTierName: z.string().nullable(),
  defaultPaymentMode: BillPaymentModeSchema.nullable(),
  tags: z.array(z.object({ id: Uuid, name: z.string(), color: z.string() })),
  openingBalance: z.string(),
  creditLimit: z.string().nullable(),
  notes: z.string().nullable(),
  status: CustomerStatusSchema,
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type CustomerResponse = z.infer<typeof CustomerResponseSchema>;

export const CustomerWithBalanceResponseSchema = z.object({
  ...CustomerResponseSchema.shape,
  balanceDue: z.string(),
  /** What the shop holds for the customer, and pays the next invoice with: an advance or store credit. */
  advance: z.string().optional(),
});
export type CustomerWithBalanceResponse = z.infer<typeof CustomerWithBalanceResponseSchema>;

/**
 * The firstBillAt may be null, which leaves room for a customer without a bill.
 */
export const CustomerStatsResponseSchema = z.object({
  lifetimeSpend: z.string(),
  totalOrders: z.number().int(),
  avgOrder: z.string(),
  firstBillAt: z.string().nullable(),
});
export type CustomerStatsResponse = z.infer<typeof CustomerStatsResponseSchema>;

export const CustomerFacetsResponseSchema = z.object({
  cities: z.array(z.string()),
  tags: z.array(z.object({ id: Uuid, name: z.string() })),
});
export type CustomerFacetsResponse = z.infer<typeof CustomerFacetsResponseSchema>;

/**
 * ListFromText runs first, and the names it yields are then trimmed and measured. A single blank
 * or overlong name refuses the whole filter, as does a 51st name.
 */
const nameList = (maxLength: number) =>
  ListFromText.pipe(z.array(z.string().trim().min(1).max(maxLength)).max(50));

/**
 * The limits of 80 for a city and 40 for a tag equal those on input. If those grow, these must
 * follow, or a longer name could be stored but not filtered by. Unlike cities and tags,
 * priceTierIds must arrive as a real array.
 */
export const ListCustomersQuerySchema = z.object({
  ...listQueryFields,
  sort: CustomerSortSchema.nullish(),
  status: CustomerStatusSchema.nullish(),
  cities: nameList(80).nullish(),
  tags: nameList(40).nullish(),
  dueBand: z.enum(["has-due", "no-due"]).nullish(),
  priceTierIds: z.array(Uuid).max(50).nullish(),
});
export type ListCustomersQuery = z.infer<typeof ListCustomersQuerySchema>;
