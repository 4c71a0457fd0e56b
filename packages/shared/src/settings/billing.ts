/*
 * Defines which billing settings a shop may store and which values stand in for those it has not
 * set. The lists of choices come first and feed the enums, the inferred types and the large
 * settings schema, so a choice is added in one place. Parsing leaves missing keys missing; the
 * defaults are a separate object for callers to combine with the stored section. A few helpers
 * read cart column ids, per-document edit rules and default notes.
 */
import { z } from "zod";
import { DefaultPaymentModeSchema, Uuid } from "#shared/commerce/fields.ts";
import { GST_TYPES, GstRateSchema } from "#shared/money/gst.ts";
import { MoneyString } from "#shared/money/text-forms.ts";
import type { WithDefaults } from "./defaults.ts";

export const DEFAULT_BILLING_SCREENS = ["pos", "quick", "invoice"] as const;
/**
 * The same array as GST_TYPES, not a copy, so a type added there is also accepted as a billing
 * default.
 */
export const GST_MODES = GST_TYPES;
export const DISCOUNT_TYPES = ["pct", "flat"] as const;
export type DiscountType = (typeof DISCOUNT_TYPES)[number];
export const DISCOUNT_TAX_MODES = ["beforeTax", "afterTax"] as const;
export type DiscountTaxMode = (typeof DISCOUNT_TAX_MODES)[number];
export const ROUND_OFF_MODES = ["nearest", "down", "up"] as const;
export type RoundOffMode = (typeof ROUND_OFF_MODES)[number];
export const PAYMENT_ENTRY_MODES = ["inline", "modal"] as const;
export const ITEM_CLICK_ACTIONS = ["off", "view", "edit"] as const;
export const ItemClickActionSchema = z.enum(ITEM_CLICK_ACTIONS);
export type ItemClickAction = z.infer<typeof ItemClickActionSchema>;
export const LIMIT_ENFORCEMENTS = ["allow", "warn", "block"] as const;
export const LimitEnforcementSchema = z.enum(LIMIT_ENFORCEMENTS);
export const INVOICE_EDIT_WINDOWS = ["today", "week", "month", "financialYear"] as const;
export type InvoiceEditWindow = (typeof INVOICE_EDIT_WINDOWS)[number];
export const EDIT_RECORD_MODES = ["correction", "rewrite"] as const;
export const DOCUMENT_EDIT_TYPES = [
  "payment",
  "estimate",
  "purchaseOrder",
  "purchase",
  "salesReturn",
  "purchaseReturn",
  "voucher",
] as const;
export type DocumentEditType = (typeof DOCUMENT_EDIT_TYPES)[number];

/** A bill's total is rounded to whole rupees. */
export const ROUND_OFF_STEP_PAISE = 100n;
/** A discount cap of 100 percent caps nothing. */
export const DISCOUNT_CAP_NONE = 100;
export const CHARGE_PRESET_MAX = 12;

export const CART_COLUMN_IDS = ["hsn", "unit", "mrp", "price", "disc", "gst", "gstAmount"] as const;
export const BuiltinCartColumnIdSchema = z.enum(CART_COLUMN_IDS);
export const CUSTOM_CART_COLUMN_PREFIX = "cf:";
/**
 * The part after the prefix must begin with a small letter and go on with small letters, digits or
 * underscores: "cf:shelf_no" passes, while "cf:", "cf:2nd" and "cf:Shelf" fail.
 */
export const CustomCartColumnIdSchema = z.templateLiteral([
  CUSTOM_CART_COLUMN_PREFIX,
  z.string().regex(/^[a-z][a-z0-9_]*$/),
]);
export type CustomCartColumnId = z.infer<typeof CustomCartColumnIdSchema>;
/**
 * No built-in id starts with "cf:", so an id can match only one side of the union. A built-in id
 * added with that prefix would be mistaken for a custom one by isCustomCartColumn.
 */
export const CartColumnIdSchema = z.union([BuiltinCartColumnIdSchema, CustomCartColumnIdSchema]);
export type CartColumnId = z.infer<typeof CartColumnIdSchema>;

/**
 * Looks at the prefix alone, which is enough only because the argument is already typed as a valid
 * column id. Text from outside must go through CartColumnIdSchema first.
 */
export function isCustomCartColumn(id: CartColumnId): id is CustomCartColumnId {
  return id.startsWith(CUSTOM_CART_COLUMN_PREFIX);
}

/**
 * Cuts off the three characters of the prefix: "cf:shelf_no" gives "shelf_no". The parameter type
 * keeps out built-in ids, which would lose their first letters.
 */
export function customCartColumnKey(id: CustomCartColumnId): string {
  return id.slice(CUSTOM_CART_COLUMN_PREFIX.length);
}

/**
 * With seven built-in ids the limit is 2 * 7 + 50 = 64 entries. It grows with CART_COLUMN_IDS and
 * counts entries, not distinct ids.
 */
const CartColumnIds = z.array(CartColumnIdSchema).max(2 * CART_COLUMN_IDS.length + 50);
export const CartColumnPrefsSchema = z.object({ order: CartColumnIds, visible: CartColumnIds });
export type CartColumnPrefs = z.infer<typeof CartColumnPrefsSchema>;
/**
 * The order names every built-in column, while hsn and mrp are left out of visible. They keep a
 * place in the order although they are not shown by default. The spread makes a mutable array that
 * is separate from the readonly list of ids.
 */
export const CART_COLUMNS_DEFAULT: CartColumnPrefs = {
  order: [...CART_COLUMN_IDS],
  visible: ["unit", "price", "disc", "gst", "gstAmount"],
};

/**
 * The label is trimmed before its length is checked, so one made of spaces becomes empty and is
 * refused.
 */
export const ChargePresetSchema = z.object({
  id: Uuid,
  label: z.string().trim().min(1).max(80),
  amount: MoneyString,
  gstRate: GstRateSchema,
});
export type ChargePreset = z.infer<typeof ChargePresetSchema>;

/**
 * Each field may be absent, which documentEditRuleFor reads as the strictest answer: not allowed,
 * or the window "today".
 */
export const DocumentEditRuleSchema = z
  .object({
    allowEdit: z.boolean(),
    window: z.enum(INVOICE_EDIT_WINDOWS),
    allowEditPaid: z.boolean(),
    allowDelete: z.boolean(),
  })
  .partial();
export type DocumentEditRule = z.infer<typeof DocumentEditRuleSchema>;

/**
 * A partial record accepts an object with only some document types; a full record over an enum
 * would demand all seven. A key outside the list is refused.
 */
const DocumentEditingSchema = z.partialRecord(z.enum(DOCUMENT_EDIT_TYPES), DocumentEditRuleSchema);
export type DocumentEditing = z.infer<typeof DocumentEditingSchema>;

/**
 * Fills the gaps of a stored rule so that callers get four definite values. For { payment: {
 * allowEdit: true } }, a payment yields allowEdit true, window "today" and the other two false; a
 * voucher yields false for all three flags.
 */
export function documentEditRuleFor(
  editing: DocumentEditing | undefined,
  doc: DocumentEditType,
): Required<DocumentEditRule> {
  // Covers both gaps at once: no editing section at all, and a section without this document type.
  const rule = editing?.[doc];
  return {
    allowEdit: rule?.allowEdit === true,
    window: rule?.window ?? "today",
    allowEditPaid: rule?.allowEditPaid === true,
    allowDelete: rule?.allowDelete === true,
  };
}

/**
 * Both ends are included, so 0 is a valid cap that leaves no room for a discount and 100 equals
 * DISCOUNT_CAP_NONE. Fractions such as 12.5 pass.
 */
const percent = z.number().min(0).max(100);

/**
 * Because of partial(), an empty object is valid and an absent key stays absent after parsing.
 * Code that needs a value must take it from BILLING_SETTINGS_DEFAULTS, since no default is applied
 * here. A key that is present must still fit its own schema.
 */
export const BillingSettingsSchema = z
  .object({
    requireCustomerNameOnBill: z.boolean(),
    requireCustomerPhoneOnBill: z.boolean(),
    showCustomerDues: z.boolean(),
    customerClickAction: ItemClickActionSchema,
    itemClickAction: ItemClickActionSchema,
    cartColumns: CartColumnPrefsSchema,
    autoRegisterWalkIn: z.boolean(),
    allowWalkInCredit: z.boolean(),
    defaultBillingScreen: z.enum(DEFAULT_BILLING_SCREENS),
    defaultGstMode: z.enum(GST_MODES),
    defaultDueDays: z.int().min(0).max(365),
    enableRoundOff: z.boolean(),
    allowInvoiceEditing: z.boolean(),
    invoiceEditWindow: z.enum(INVOICE_EDIT_WINDOWS),
    allowEditPaidInvoices: z.boolean(),
    allowEditInvoicePayments: z.boolean(),
    editRecordMode: z.enum(EDIT_RECORD_MODES),
    documentEditing: DocumentEditingSchema,
    allowSaveDraft: z.boolean(),
    invoiceSeriesEnabled: z.boolean(),
    allowDiscounting: z.boolean(),
    allowItemDiscounting: z.boolean(),
    allowCartDiscounting: z.boolean(),
    discountTaxMode: z.enum(DISCOUNT_TAX_MODES),
    allowLinePriceEdit: z.boolean(),
    posLineDescriptions: z.boolean(),
    cartDiscountDefaultType: z.enum(DISCOUNT_TYPES),
    itemDiscountInputType: z.enum(DISCOUNT_TYPES),
    maxCartDiscountPercent: percent,
    maxItemDiscountPercent: percent,
    discountLimitEnforcement: LimitEnforcementSchema,
    minSellingPriceEnforcement: LimitEnforcementSchema,
    defaultFullyPaid: z.boolean(),
    defaultPaymentMode: DefaultPaymentModeSchema,
    roundOffMode: z.enum(ROUND_OFF_MODES),
    showRoundOffLine: z.boolean(),
    paymentEntry: z.enum(PAYMENT_ENTRY_MODES),
    showWhatsappToggle: z.boolean(),
    showPosTabs: z.boolean(),
    keepLastTotal: z.boolean(),
    defaultEstimateValidityDays: z.int().min(0).max(365),
    allowEditEstimateValidity: z.boolean(),
    defaultNotes: z.string().max(2000),
    defaultTerms: z.string().max(2000),
    requireReasonOnReturn: z.boolean(),
    returnWindowDays: z.int().min(0).max(3650),
    allowStoreCreditOnReturn: z.boolean(),
    allowCrossBranchReturns: z.boolean(),
    defaultPriceTierId: Uuid.nullable(),
    chargePresets: z.array(ChargePresetSchema).max(CHARGE_PRESET_MAX),
  })
  .partial();
export type BillingSettings = z.infer<typeof BillingSettingsSchema>;

/**
 * The two excluded keys have no default and may be undefined even after the defaults are applied.
 * Every other key is required by the type, so a setting added to the schema fails to compile until
 * it gets a default here or joins the exclusions. The cartColumns value is the
 * CART_COLUMNS_DEFAULT object itself, not a copy, so changing one in place changes the other.
 */
export const BILLING_SETTINGS_DEFAULTS: WithDefaults<
  BillingSettings,
  Exclude<keyof BillingSettings, "invoiceSeriesEnabled" | "defaultPriceTierId">
> = {
  requireCustomerNameOnBill: false,
  requireCustomerPhoneOnBill: false,
  showCustomerDues: true,
  customerClickAction: "view",
  itemClickAction: "view",
  cartColumns: CART_COLUMNS_DEFAULT,
  autoRegisterWalkIn: true,
  allowWalkInCredit: true,
  defaultBillingScreen: "pos",
  defaultGstMode: "exclusive",
  defaultDueDays: 7,
  enableRoundOff: true,
  allowInvoiceEditing: false,
  invoiceEditWindow: "today",
  allowEditPaidInvoices: false,
  allowEditInvoicePayments: false,
  editRecordMode: "correction",
  documentEditing: {},
  allowSaveDraft: false,
  allowDiscounting: true,
  allowItemDiscounting: true,
  allowCartDiscounting: true,
  discountTaxMode: "beforeTax",
  allowLinePriceEdit: false,
  posLineDescriptions: true,
  cartDiscountDefaultType: "pct",
  itemDiscountInputType: "pct",
  maxCartDiscountPercent: DISCOUNT_CAP_NONE,
  maxItemDiscountPercent: DISCOUNT_CAP_NONE,
  discountLimitEnforcement: "block",
  minSellingPriceEnforcement: "block",
  defaultFullyPaid: true,
  defaultPaymentMode: "cash",
  roundOffMode: "nearest",
  showRoundOffLine: true,
  paymentEntry: "inline",
  showWhatsappToggle: true,
  showPosTabs: true,
  keepLastTotal: true,
  defaultEstimateValidityDays: 30,
  allowEditEstimateValidity: true,
  defaultNotes: "",
  defaultTerms: "",
  requireReasonOnReturn: true,
  returnWindowDays: 0,
  allowStoreCreditOnReturn: true,
  allowCrossBranchReturns: false,
  chargePresets: [],
};

/**
 * Half of the 2000 characters that the defaultNotes setting accepts, hence the cut below.
 */
const DOCUMENT_NOTES_MAX = 1000;

/** The notes a new document starts with: the setting may be longer than a document's notes may be. */
export function notesForNewDocument(defaultNotes = ""): string {
  // Notes of 1500 characters keep their first 1000, and shorter ones come back unchanged. An unset
  // setting arrives as undefined and becomes an empty string through the parameter's default.
  return defaultNotes.slice(0, DOCUMENT_NOTES_MAX);
}
