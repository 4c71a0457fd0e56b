/*
 * Describes the register of what the operator spends: categories, vendors, repeating commitments,
 * single expenses and assets to renew. A vendor can have commitments, and an expense can point to
 * a commitment that it settles, or to none. Input schemas check the form of money, dates and
 * category keys; answers carry money as text, so that decimals do not pass through floating point.
 * Create schemas may add defaults, while update schemas are built from fields without them.
 */
import { z } from "zod";
import { integerFromText, trimmed, Uuid } from "#shared/commerce/fields.ts";
import { Count, filled } from "./fields.ts";

/**
 * Takes "0", "1499" and "1499.00", but no sign, comma, blank or third decimal. The whole part has
 * no length limit, so a text of eleven digits passes here and would make toPaise throw;
 * computedPaise can read it.
 */
const money = (label: string) => z.string().regex(/^[0-9]+(\.[0-9]{1,2})?$/, `Enter ${label} like 1499.00`);

/** The bill in its own currency, and in rupees. */
const amountFields = { amount: money("the billed amount"), amountInr: money("the rupee amount") };
/**
 * Blanks go before the length is counted, so " USD " becomes "USD". Letter case stays as typed,
 * and the three characters are not looked up in a list of currencies.
 */
const Currency = z.string().trim().length(3);

/**
 * Checks the shape, not the calendar. The fixed width with leading zeros makes the order of the
 * texts the order of the dates, which OpsInsightsQuerySchema relies on.
 */
export const isoDate = z.string().regex(/^[0-9]{4}-[0-9]{2}-[0-9]{2}$/, "Use a date like 2026-09-10");

/**
 * One to 40 lower-case letters, digits or hyphens, the first of them no hyphen: "office-rent"
 * passes, "-rent" and "Office" do not.
 */
export const OpsExpenseCategorySchema = z.string().regex(/^[a-z0-9][a-z0-9-]{0,39}$/, "Choose a category");

export const EXPENSE_CYCLES = ["monthly", "quarterly", "yearly", "one-off"] as const;
export const ExpenseCycleSchema = z.enum(EXPENSE_CYCLES);
export const ASSET_KINDS = ["email", "phone", "domain", "account", "registration"] as const;
export const AssetKindSchema = z.enum(ASSET_KINDS);

const ColorSlot = z.int().min(1).max(8);

export const OpsExpenseCategoryRowSchema = z.object({
  key: OpsExpenseCategorySchema,
  name: z.string(),
  colorSlot: ColorSlot.nullable(),
  /** Can be renamed, but not deleted. */
  system: z.boolean(),
  /** What a delete has to move. */
  usage: Count,
});
/**
 * Takes no key: one that is sent is dropped in parsing, as z.object strips keys it does not know.
 */
export const CreateOpsExpenseCategorySchema = z.object({
  name: filled(60, "Enter a name"),
  colorSlot: ColorSlot.nullish(),
});
export const UpdateOpsExpenseCategorySchema = CreateOpsExpenseCategorySchema.partial();
export const DeleteOpsExpenseCategorySchema = z.object({ moveTo: OpsExpenseCategorySchema.optional() });

/** Archived, never deleted: expenses name their vendor. */
export const OpsVendorSchema = z.object({
  id: Uuid,
  name: z.string(),
  category: OpsExpenseCategorySchema,
  website: z.string().nullable(),
  notes: z.string().nullable(),
  archivedAt: z.string().nullable(),
  createdAt: z.string(),
});
export const CreateOpsVendorSchema = z.object({
  name: filled(120),
  category: OpsExpenseCategorySchema,
  website: trimmed(300).nullish(),
  notes: trimmed(500).nullish(),
});
/**
 * `archived` is added before partial(), so it becomes optional like the rest. The other way round,
 * each update would have to send it. Callers send a flag, whereas OpsVendorSchema answers with a
 * time.
 */
export const UpdateOpsVendorSchema = CreateOpsVendorSchema.extend({ archived: z.boolean() }).partial();

/** A cost that comes again. */
export const OpsCommitmentSchema = z.object({
  id: Uuid,
  vendorId: Uuid,
  vendorName: z.string(),
  label: z.string(),
  category: OpsExpenseCategorySchema,
  cycle: ExpenseCycleSchema,
  amount: z.string(),
  currency: z.string(),
  amountInr: z.string(),
  monthlyInr: z.string(),
  /** Billed by usage: the amounts are those of the usual bill. */
  variable: z.boolean(),
  renewsOn: z.string().nullable(),
  active: z.boolean(),
  notes: z.string().nullable(),
  createdAt: z.string(),
});

/**
 * Keep defaults out of these fields, because the update schema is built from them too. A default
 * also fills a key that partial() made optional, so an update of the notes alone would set
 * `active` back to true and the currency to "INR".
 */
const commitmentFields = {
  vendorId: Uuid,
  label: filled(160),
  category: OpsExpenseCategorySchema,
  cycle: ExpenseCycleSchema,
  ...amountFields,
  currency: Currency,
  variable: z.boolean(),
  renewsOn: isoDate.nullish(),
  active: z.boolean(),
  notes: trimmed(500).nullish(),
};
/**
 * The three fields with defaults must stand after the spread, since the later key wins in an
 * object literal.
 */
export const CreateOpsCommitmentSchema = z.object({
  ...commitmentFields,
  currency: Currency.default("INR"),
  variable: z.boolean().default(false),
  active: z.boolean().default(true),
});
export const UpdateOpsCommitmentSchema = z.object(commitmentFields).partial();

export const OpsExpenseSchema = z.object({
  id: Uuid,
  vendorId: Uuid.nullable(),
  vendorName: z.string().nullable(),
  /** What the payment settles; null for a cost that came once. */
  commitmentId: Uuid.nullable(),
  description: z.string(),
  category: OpsExpenseCategorySchema,
  amount: z.string(),
  currency: z.string(),
  amountInr: z.string(),
  incurredOn: z.string(),
  /** The number of the vendor's invoice. */
  reference: z.string().nullable(),
  notes: z.string().nullable(),
  commitmentLabel: z.string().nullable(),
  attachmentCount: z.int(),
  createdAt: z.string(),
});

/**
 * Without a default for the currency, for the same reason as commitmentFields: an update that
 * leaves it out must not turn a bill in dollars into one in rupees.
 */
const expenseFields = {
  vendorId: Uuid.nullish(),
  commitmentId: Uuid.nullish(),
  description: filled(300),
  category: OpsExpenseCategorySchema,
  ...amountFields,
  currency: Currency,
  incurredOn: isoDate,
  reference: trimmed(120).nullish(),
  notes: trimmed(1000).nullish(),
};
export const CreateOpsExpenseSchema = z.object({ ...expenseFields, currency: Currency.default("INR") });
export const UpdateOpsExpenseSchema = z.object(expenseFields).partial();

export const OPS_EXPENSE_SORTS = ["date", "amount", "vendor", "created"] as const;
export const OpsExpenseSortSchema = z.enum(OPS_EXPENSE_SORTS);
export const OPS_EXPENSE_KINDS = ["recurring", "one-off"] as const;

/**
 * `hasAttachment` stays a text after parsing, unlike the flags made with BoolFlag. The text
 * "false" is truthy, so a reader has to compare it with "true" or "false" and not test it
 * directly.
 */
export const OpsExpenseListQuerySchema = z.object({
  category: OpsExpenseCategorySchema.optional(),
  vendorId: Uuid.optional(),
  commitmentId: Uuid.optional(),
  kind: z.enum(OPS_EXPENSE_KINDS).optional(),
  /** "false" finds what still lacks its invoice. */
  hasAttachment: z.enum(["true", "false"]).optional(),
  search: trimmed(120).optional(),
  from: isoDate.optional(),
  to: isoDate.optional(),
  sort: OpsExpenseSortSchema.default("date"),
  order: z.enum(["asc", "desc"]).default("desc"),
  cursor: z.string().max(500).optional(),
  limit: integerFromText(1, 200).default(50),
});

export const OpsExpenseListSchema = z.object({
  items: z.array(OpsExpenseSchema),
  nextCursor: z.string().nullable(),
  summary: z.object({ count: z.int(), totalInr: z.string() }).nullable(),
});

/** Something that the maker holds and has to renew. */
export const OpsAssetSchema = z.object({
  id: Uuid,
  kind: AssetKindSchema,
  /** The address, number, domain or registration itself. */
  identifier: z.string(),
  label: z.string().nullable(),
  vendorId: Uuid.nullable(),
  vendorName: z.string().nullable(),
  renewsOn: z.string().nullable(),
  notes: z.string().nullable(),
  archivedAt: z.string().nullable(),
  createdAt: z.string(),
});
export const CreateOpsAssetSchema = z.object({
  kind: AssetKindSchema,
  identifier: filled(200),
  label: trimmed(160).nullish(),
  vendorId: Uuid.nullish(),
  renewsOn: isoDate.nullish(),
  notes: trimmed(500).nullish(),
});
export const UpdateOpsAssetSchema = CreateOpsAssetSchema.extend({ archived: z.boolean() }).partial();

/**
 * The currency has no default here, so each payment has to name its own. Vendor, category and
 * commitment are no part of the body, and would be dropped if sent.
 */
export const RecordOpsCommitmentPaymentSchema = z.object({
  incurredOn: isoDate,
  ...amountFields,
  currency: Currency,
  /** Left out, the server names the commitment and the month. */
  description: filled(300).optional(),
  reference: trimmed(120).nullish(),
  notes: trimmed(1000).nullish(),
  /** Off for an old bill that is paid late. */
  advanceRenewal: z.boolean().default(true),
});
export const OpsCommitmentPaymentResultSchema = z.object({
  expense: OpsExpenseSchema,
  commitment: OpsCommitmentSchema,
});

/**
 * Spreading the shape of the create schema keeps its defaults. They do not reach into
 * `firstPayment`: a commitment without a currency becomes "INR", but a first payment without one
 * is refused.
 */
export const CreateOpsCommitmentWithPaymentSchema = z.object({
  ...CreateOpsCommitmentSchema.shape,
  firstPayment: RecordOpsCommitmentPaymentSchema.optional(),
});
/**
 * The expense is nullable because the first payment may be left out.
 */
export const OpsCommitmentCreatedSchema = z.object({
  commitment: OpsCommitmentSchema,
  expense: OpsExpenseSchema.nullable(),
});
