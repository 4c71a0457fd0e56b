import type { Database } from "better-sqlite3";
import { z } from "zod";
import { prepareOnce } from "#main/mirror/prepare-once.ts";
import { parsedSection } from "#main/mirror/tables/settings.ts";
import { numberingSettingsFrom } from "#shared/rules/numbering.ts";
import {
  DISCOUNT_CAP_NONE,
  DISCOUNT_TAX_MODES,
  LimitEnforcementSchema,
  ROUND_OFF_MODES,
} from "#shared/settings/billing.ts";

/** Rules of a stored section. They are worked out when its text is another one: each sale asks for them several times. */
function rulesOf<Rules>(key: string, workOut: (stored: unknown) => Rules): (db: Database) => Readonly<Rules> {
  let known: { text: string | undefined; rules: Rules } | undefined;
  return (db) => {
    const text = prepareOnce<[string], string>(
      db,
      "SELECT value FROM settings WHERE key = ? ORDER BY scope LIMIT 1",
    )
      .pluck()
      .get(key);
    if (!known || known.text !== text)
      known = { text, rules: workOut(text === undefined ? undefined : parsedSection(text)) };
    return known.rules;
  };
}

export const readNumberingRules = rulesOf("numbering", numberingSettingsFrom);

// Each rule falls back by itself: one value that this build does not know must not change the others.
const BillingRulesSchema = z.object({
  enableRoundOff: z.boolean().catch(true),
  roundOffMode: z.enum(ROUND_OFF_MODES).catch("nearest"),
  discountTaxMode: z.enum(DISCOUNT_TAX_MODES).catch("beforeTax"),
  minSellingPriceEnforcement: LimitEnforcementSchema.catch("block"),
  invoiceSeriesEnabled: z.boolean().catch(true),
  defaultPriceTierId: z.string().nullable().catch(null),
  allowSaveDraft: z.boolean().catch(false),
  discountLimitEnforcement: LimitEnforcementSchema.catch("block"),
  maxItemDiscountPercent: z.number().catch(DISCOUNT_CAP_NONE),
  maxCartDiscountPercent: z.number().catch(DISCOUNT_CAP_NONE),
});
export type BillingRules = z.infer<typeof BillingRulesSchema>;

/** The shop's billing settings, as far as they rule a document made here. */
export const readBillingRules = rulesOf<BillingRules>(
  "billing",
  (stored) => BillingRulesSchema.safeParse(stored).data ?? BillingRulesSchema.parse({}),
);
