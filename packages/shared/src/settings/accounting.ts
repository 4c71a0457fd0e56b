import { z } from "zod";
import { MoneyRoutingSchema } from "#shared/accounting/money-accounts.ts";
import type { WithDefaults } from "./defaults.ts";

export const RATE_LEDGER_SPLITS = ["rate_supply", "rate"] as const;
/** Credit and debit notes read in the row of their sale or purchase, or in rows of their own. */
export const RATE_LEDGER_RETURNS = ["same", "own"] as const;

export const AccountingSettingsSchema = z
  .object({
    rateLedgers: z
      .object({
        on: z.boolean(),
        by: z.enum(RATE_LEDGER_SPLITS),
        returns: z.enum(RATE_LEDGER_RETURNS),
      })
      .partial(),
    moneyRouting: MoneyRoutingSchema,
  })
  .partial();
export type AccountingSettings = z.infer<typeof AccountingSettingsSchema>;

export const ACCOUNTING_SETTINGS_DEFAULTS: WithDefaults<AccountingSettings> = {
  rateLedgers: { on: false, by: "rate_supply", returns: "same" },
  moneyRouting: {},
};
