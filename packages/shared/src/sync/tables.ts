/*
 * Defines what a counter and the server exchange when tables are pulled: the query, the page that
 * answers it, the manifest of tables and the shape of each table's rows. A page is checked in two
 * steps, first its envelope and then, by whoever reads it, each row against the schema of the
 * table it names. Money, rates and quantities travel as text and are not checked for their form
 * here. The list of tables feeds the enum, the type and the permission record, so a table added
 * without a permission entry does not compile.
 */
import { z } from "zod";
import { MoneyAccountBundleSchema } from "#shared/accounting/money-accounts.ts";
import { BillPaymentModeSchema, Uuid } from "#shared/commerce/fields.ts";
import { SupplyKindSchema, TaxPolicySchema } from "#shared/money/gst.ts";
import { BRANCH_NUMBER_MODES, DEFAULT_BRANCH_NUMBER_MODE } from "#shared/rules/numbering.ts";
import { GST_REGISTRATION_TYPES } from "#shared/settings/company.ts";

// Counters and servers of different age meet here: a table is only ever added at the end, a field only with a
// default or as optional.

export const SYNC_TABLES = [
  "priceTiers",
  "items",
  "customers",
  "settings",
  "users",
  "bills",
  "templates",
  "branches",
  "savedAddresses",
  "series",
  "invoiceSeries",
  "moneyAccounts",
] as const;
export const SyncTableSchema = z.enum(SYNC_TABLES);
export type SyncTable = z.infer<typeof SyncTableSchema>;

/** The key that a user needs to read the table; null for what belongs to the enrolled counter itself. */
export const SYNC_TABLE_PERMISSION: Readonly<Record<SyncTable, string | null>> = {
  priceTiers: "inventory.view",
  items: "inventory.view",
  customers: "customers.view",
  settings: "settings.view",
  users: null,
  bills: null,
  templates: "settings.view",
  branches: "settings.view",
  savedAddresses: "settings.view",
  series: null,
  invoiceSeries: "settings.view",
  moneyAccounts: "settings.view",
};

export const SYNC_PAGE_SIZE_DEFAULT = 500;
export const SYNC_PAGE_SIZE_MAX = 2000;
export const SYNC_BILL_WINDOW_DAYS = 60;

/**
 * Query values arrive as text, so the limit is turned into a number before its bounds are checked:
 * "2000" passes, while "0" and "2001" are refused instead of being moved into range. The default
 * is outermost and so steps in before the conversion, which would make an absent limit not a
 * number.
 */
export const SyncPullQuerySchema = z.object({
  cursor: z.string().optional(),
  limit: z.coerce.number().int().min(1).max(SYNC_PAGE_SIZE_MAX).default(SYNC_PAGE_SIZE_DEFAULT),
  deviceId: Uuid.optional(),
});
export type SyncPullQuery = z.infer<typeof SyncPullQuerySchema>;

/**
 * Rows stay `unknown`, so one malformed row does not fail the whole page. The table's name is
 * strict, unlike in the manifest: a page of a table that is not in the list does not parse.
 */
export const SyncPageSchema = z.object({
  table: SyncTableSchema,
  rows: z.array(z.unknown()),
  deletedIds: z.array(z.string()),
  cursor: z.string().nullable(),
  hasMore: z.boolean(),
});
export type SyncPage = z.infer<typeof SyncPageSchema>;

/** The names stay plain text: a newer server may offer a table that this build does not know. */
export const SyncManifestSchema = z.object({ tables: z.array(z.string()) });

/** `updatedAt` is the server's own change time of the row, never the moment of the pull. */
const row = { id: z.string(), updatedAt: z.string() };
const text = z.string();
const textOrNull = z.string().nullable();
/**
 * For fields added later: one that is absent reads as null, and after parsing the two cannot be
 * told apart.
 */
const appendedText = textOrNull.default(null);

export const SyncPriceTierSchema = z.object({ ...row, name: text, isDefault: z.boolean() });
export type SyncPriceTier = z.infer<typeof SyncPriceTierSchema>;

/**
 * The last three fields are optional without a default, so a row that never carried them stays
 * distinct from one that says null. `status`, `itemType` and the tax fields are plain text, so a
 * value that this build does not know does not fail the row.
 */
export const SyncItemSchema = z.object({
  ...row,
  name: text,
  aliasCode: textOrNull,
  barcode: textOrNull,
  hsnCode: textOrNull,
  uom: text,
  sellingPrice: text,
  mrp: textOrNull,
  minSellingPrice: textOrNull,
  gstRate: text,
  gstType: text,
  itemType: text,
  categoryId: textOrNull,
  status: text,
  stockHint: textOrNull,
  tierPrices: z.array(z.object({ tierId: text, price: text })).default([]),
  taxCategory: text.optional(),
  /** Stands on paper in the place of the name. */
  displayName: textOrNull.optional(),
  /** Stands under it on paper, unless something else is written for the line. */
  printNote: textOrNull.optional(),
});
export type SyncItem = z.infer<typeof SyncItemSchema>;

/**
 * `defaultPaymentMode` is the one field here held to a fixed set: an unknown mode fails the row,
 * while an absent one becomes null.
 */
export const SyncCustomerSchema = z.object({
  ...row,
  name: text,
  phone: textOrNull,
  duesBalance: text,
  defaultPriceTierId: appendedText,
  defaultPaymentMode: BillPaymentModeSchema.nullable().default(null),
  gstin: appendedText,
  billingAddress: appendedText,
  state: appendedText,
});
export type SyncCustomer = z.infer<typeof SyncCustomerSchema>;

/**
 * `value` is taken as it comes; its shape has to be checked where the setting is read.
 */
export const SyncSettingSchema = z.object({
  ...row,
  scope: text,
  scopeId: text,
  key: text,
  value: z.unknown(),
});

/**
 * Absent shares become "0.00", so they can be used in sums without a check of their own.
 */
export const SyncBillItemSchema = z.object({
  id: text,
  itemId: textOrNull,
  name: text,
  quantity: text,
  uom: text,
  baseQuantity: text,
  uomFactor: text,
  unitPrice: text,
  discount: text,
  gstRate: text,
  gstType: text,
  taxAmount: text,
  lineTotal: text,
  lineNo: z.number().int(),
  billDiscountShare: text.default("0.00"),
  pointsShare: text.default("0.00"),
});
export type SyncBillItem = z.infer<typeof SyncBillItemSchema>;

/**
 * The number and its parts may be null, so a bill without a number still parses. An empty `items`
 * may also mean that the server sent no lines at all, not that the bill has none. An absent
 * `discountAfterTax` reads as false, whereas an absent `afterTaxDiscount` stays absent.
 */
export const SyncBillSchema = z.object({
  ...row,
  number: textOrNull,
  seriesCode: textOrNull,
  financialYear: textOrNull,
  seq: z.number().int().nullable(),
  status: text,
  customerId: textOrNull,
  customerName: textOrNull,
  customerPhone: textOrNull,
  subtotal: text,
  discountAmount: text,
  taxAmount: text,
  roundOff: text,
  total: text,
  amountPaid: text,
  invoiceDate: textOrNull,
  finalizedAt: textOrNull,
  createdAt: text,
  voidedAt: textOrNull,
  voidReason: textOrNull,
  restoredAt: textOrNull,
  billedByName: textOrNull,
  items: z.array(SyncBillItemSchema).default([]),
  afterTaxDiscount: text.optional(),
  discountAfterTax: z.boolean().default(false),
  invoiceSeriesId: textOrNull.optional(),
  taxPolicy: TaxPolicySchema.optional(),
  supplyKind: SupplyKindSchema.optional(),
  pointsRedeemed: z.number().int().optional(),
  pointsDiscount: text.optional(),
});
export type SyncBill = z.infer<typeof SyncBillSchema>;

export const SYNC_TEMPLATE_DOC_TYPES = ["invoice", "estimate"] as const;
export type SyncTemplateDocType = (typeof SYNC_TEMPLATE_DOC_TYPES)[number];
export const SYNC_TEMPLATE_MEDIA = ["page", "thermal"] as const;
export type SyncTemplateMedium = (typeof SYNC_TEMPLATE_MEDIA)[number];

/**
 * Joins the two into one key, such as "invoice:thermal". Neither list has a value with a colon in
 * it, so the four combinations cannot collide.
 */
export function templateSlotId(docType: SyncTemplateDocType, medium: SyncTemplateMedium): string {
  return `${docType}:${medium}`;
}

/** The definition is checked when it is printed: a layout newer than this build must not stop the pull. */
export const SyncTemplateLayoutSchema = z.object({ templateId: text, name: text, definition: z.unknown() });
export type SyncTemplateLayout = z.infer<typeof SyncTemplateLayoutSchema>;

/**
 * `layout` has to be there, while `preset` may be null. Unlike the definition inside a layout,
 * `docType` and `medium` are closed lists, and a new value in either fails the row.
 */
export const SyncTemplateSchema = z.object({
  ...row,
  docType: z.enum(SYNC_TEMPLATE_DOC_TYPES),
  medium: z.enum(SYNC_TEMPLATE_MEDIA),
  layout: SyncTemplateLayoutSchema,
  preset: SyncTemplateLayoutSchema.nullable(),
  fallbackReason: textOrNull,
});
export type SyncTemplate = z.infer<typeof SyncTemplateSchema>;

/**
 * The default mode fills in only for an absent `numberMode`; null or an unknown mode is refused,
 * as is an unknown `scheme`.
 */
export const SyncBranchSchema = z.object({
  ...row,
  name: text,
  code: text,
  invoiceCode: textOrNull,
  isTrading: z.boolean(),
  isActive: z.boolean(),
  registrationId: text,
  gstin: textOrNull,
  scheme: z.enum(GST_REGISTRATION_TYPES),
  state: textOrNull,
  numberMode: z.enum(BRANCH_NUMBER_MODES).default(DEFAULT_BRANCH_NUMBER_MODE),
  gstFrom: appendedText,
});
export type SyncBranch = z.infer<typeof SyncBranchSchema>;

/** How far the server has seen this counter's own number series run. */
export const SyncSeriesMarkSchema = z.object({
  ...row,
  docType: text,
  seriesCode: text,
  periodKey: text,
  nextSeq: z.number().int(),
});
export type SyncSeriesMark = z.infer<typeof SyncSeriesMarkSchema>;

/**
 * Rows are checked one at a time, so parsing does not establish that a branch has just one default
 * series.
 */
export const SyncInvoiceSeriesSchema = z.object({
  ...row,
  branchId: text,
  prefix: text,
  name: text,
  isDefault: z.boolean(),
  retired: z.boolean(),
});
export type SyncInvoiceSeries = z.infer<typeof SyncInvoiceSeriesSchema>;

/**
 * Does not spread the common `row` fields: only the change time is added, and the rest is as the
 * shared bundle defines it.
 */
export const SyncMoneyAccountSchema = MoneyAccountBundleSchema.extend({ updatedAt: text });
export type SyncMoneyAccount = z.infer<typeof SyncMoneyAccountSchema>;

/**
 * `parts` is a list instead of an object, which keeps the order of the parts and lets through keys
 * that this build does not know.
 */
export const SyncSavedAddressSchema = z.object({
  ...row,
  name: text,
  phone: textOrNull,
  parts: z.array(z.object({ key: text, value: text })),
});
export type SyncSavedAddress = z.infer<typeof SyncSavedAddressSchema>;
