/*
 * Declares which parts of the shop's program are switched on, how a salesperson figures in billing
 * and when commission is earned. The schema checks a stored section in which fields may be
 * missing, and the defaults give a value for each one left out.
 */
import { z } from "zod";
import type { WithDefaults } from "./defaults.ts";

export const SALESPERSON_BILLING_MODES = ["hidden", "optional", "required"] as const;
export type SalespersonBillingMode = (typeof SALESPERSON_BILLING_MODES)[number];
/** A bill's commission is earned whole: when it is issued, or with the payment that clears its balance. */
export const COMMISSION_CALCULATION_MODES = ["on_bill_creation", "on_payment_received"] as const;

/**
 * Partial, so a section that stores a single switch passes. Keys that are not listed are dropped
 * by the parse, not refused.
 */
export const ModulesSettingsSchema = z
  .object({
    salespersonEnabled: z.boolean(),
    salespersonInBilling: z.enum(SALESPERSON_BILLING_MODES),
    commissionEnabled: z.boolean(),
    expensesEnabled: z.boolean(),
    purchasingEnabled: z.boolean(),
    estimatesEnabled: z.boolean(),
    loyaltyEnabled: z.boolean(),
    accountingEnabled: z.boolean(),
    commissionCalculation: z.enum(COMMISSION_CALCULATION_MODES),
  })
  .partial();
export type ModulesSettings = z.infer<typeof ModulesSettingsSchema>;

export const MODULES_SETTINGS_DEFAULTS: WithDefaults<ModulesSettings> = {
  salespersonEnabled: true,
  salespersonInBilling: "optional",
  commissionEnabled: true,
  expensesEnabled: true,
  purchasingEnabled: true,
  estimatesEnabled: true,
  loyaltyEnabled: true,
  accountingEnabled: true,
  commissionCalculation: "on_bill_creation",
};
