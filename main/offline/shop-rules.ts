import type { Database } from "better-sqlite3";
import { z } from "zod";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import { parsedSection } from "#main/mirror/tables/settings.ts";
import {
  DISCOUNT_CAP_NONE,
  DISCOUNT_TAX_MODES,
  LimitEnforcementSchema,
  ROUND_OFF_MODES,
} from "#shared/settings/billing.ts";

export const NUMBERING_SETTING_KEY = "numbering";
export const BILLING_SETTING_KEY = "billing";

/** The stored section, or undefined when there is none that can be read. */
export function readStoredSection(db: Database, key: string): unknown {
  const text = prepareOnce<[string], string>(
    db,
    "SELECT value FROM settings WHERE key = ? ORDER BY scope LIMIT 1",
  )
    .pluck()
    .get(key);
  return text === undefined ? undefined : parsedSection(text);
}

// Each rule falls back by itself: one value that this build does not know must not change the others.
const BillingRulesSchema = z.object({
  enableRoundOff: z.boolean().catch(true),
  roundOffMode: z.enum(ROUND_OFF_MODES).catch("nearest"),
  discountTaxMode: z.enum(DISCOUNT_TAX_MODES).catch("beforeTax"),
  minSellingPriceEnforcement: LimitEnforcementSchema.catch("block"),
  invoiceSeriesEnabled: z.boolean().catch(true),
  allowSaveDraft: z.boolean().catch(false),
  discountLimitEnforcement: LimitEnforcementSchema.catch("block"),
  maxItemDiscountPercent: z.number().catch(DISCOUNT_CAP_NONE),
  maxCartDiscountPercent: z.number().catch(DISCOUNT_CAP_NONE),
});
export type BillingRules = z.infer<typeof BillingRulesSchema>;

/** The shop's billing settings, as far as they rule a document made here. */
export function readBillingRules(db: Database): BillingRules {
  const stored = readStoredSection(db, BILLING_SETTING_KEY);
  return BillingRulesSchema.safeParse(stored).data ?? BillingRulesSchema.parse({});
}
