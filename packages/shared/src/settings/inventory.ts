/*
 * Defines the stock, purchase and item-code settings a shop may store, and a default for each. As
 * in the billing section, parsing only checks what is present, and the defaults object supplies
 * the rest when a caller combines the two. The click action is shared with billing, so both offer
 * the same choices.
 */
import { z } from "zod";
import { BarcodeFormatSchema } from "#shared/commerce/barcodes.ts";
import { DefaultPurchaseTaxTypeSchema, GST_TYPES } from "#shared/money/gst.ts";
import { QtyString } from "#shared/money/text-forms.ts";
import { ItemClickActionSchema } from "./billing.ts";
import type { WithDefaults } from "./defaults.ts";

export const ITEM_TYPES = ["product", "service"] as const;
export const ItemTypeSchema = z.enum(ITEM_TYPES);

export const OUT_OF_STOCK_POLICIES = ["block", "warn", "allow"] as const;
export const BATCH_PICK_POLICIES = ["oldest", "newest", "cheapest", "costliest", "expiry", "ask"] as const;
export type BatchPickPolicy = (typeof BATCH_PICK_POLICIES)[number];
/**
 * The same array as GST_TYPES; both the selling and the cost price type below draw on it.
 */
export const ITEM_PRICE_TYPES = GST_TYPES;
export const ITEM_CODE_MODES = ["auto", "manual"] as const;
/**
 * The schema's itemCodeDigits spells out the same range as min(2) and max(6), so the two must be
 * changed together.
 */
export const ITEM_CODE_DIGITS = [2, 3, 4, 5, 6] as const;

const percent = z.number().min(0).max(100);

/**
 * An absent key is valid and stays absent. The item code prefix is trimmed before its length is
 * measured and may be empty, whereas defaultUom needs at least one character.
 */
export const InventorySettingsSchema = z
  .object({
    outOfStockPolicy: z.enum(OUT_OF_STOCK_POLICIES),
    allowDuplicateItemNames: z.boolean(),
    batchPricing: z.boolean(),
    captureBatchNo: z.boolean(),
    captureExpiry: z.boolean(),
    batchPickPolicy: z.enum(BATCH_PICK_POLICIES),
    allowLooseSale: z.boolean(),
    barcodeFormat: BarcodeFormatSchema,
    nearExpiryWarnDays: z.int().min(0).max(365),
    warnBelowPurchasePrice: z.boolean(),
    globalLowStockQty: QtyString,
    defaultItemType: ItemTypeSchema,
    defaultPriceType: z.enum(ITEM_PRICE_TYPES),
    defaultCostPriceType: z.enum(ITEM_PRICE_TYPES),
    showPurchaseTaxType: z.boolean(),
    defaultPurchaseTaxType: DefaultPurchaseTaxTypeSchema,
    defaultUom: z.string().min(1).max(12),
    defaultMarginPct: percent,
    minMarginPct: percent,
    updatePricesOnReceive: z.boolean(),
    keepOldPriceOnReceive: z.boolean(),
    recordPaymentOnReceive: z.boolean(),
    warnOverReceipt: z.boolean(),
    purchaseItemClickAction: ItemClickActionSchema,
    itemCodeMode: z.enum(ITEM_CODE_MODES),
    itemCodePrefix: z.string().trim().max(8),
    itemCodeDigits: z.int().min(2).max(6),
  })
  .partial();
export type InventorySettings = z.infer<typeof InventorySettingsSchema>;

/**
 * No key is excluded from WithDefaults here, unlike in billing, so a setting added to the schema
 * does not compile until it has a value in this object. The low-stock quantity is the text "10",
 * not a number, because its schema is one for quantities in text form.
 */
export const INVENTORY_SETTINGS_DEFAULTS: WithDefaults<InventorySettings> = {
  outOfStockPolicy: "allow",
  allowDuplicateItemNames: false,
  batchPricing: false,
  captureBatchNo: true,
  captureExpiry: true,
  batchPickPolicy: "oldest",
  allowLooseSale: true,
  barcodeFormat: "ean13",
  nearExpiryWarnDays: 30,
  warnBelowPurchasePrice: true,
  globalLowStockQty: "10",
  defaultItemType: "product",
  defaultPriceType: "inclusive",
  defaultCostPriceType: "inclusive",
  showPurchaseTaxType: true,
  defaultPurchaseTaxType: "gst_itc",
  defaultUom: "pcs",
  defaultMarginPct: 25,
  minMarginPct: 5,
  updatePricesOnReceive: false,
  keepOldPriceOnReceive: false,
  recordPaymentOnReceive: false,
  warnOverReceipt: true,
  purchaseItemClickAction: "view",
  itemCodeMode: "auto",
  itemCodePrefix: "ITM-",
  itemCodeDigits: 4,
};
