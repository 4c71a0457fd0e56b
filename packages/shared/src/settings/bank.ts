/*
 * Defines one optional flag, showOnInvoiceByDefault, and the defaults in which it is true.
 */
import { z } from "zod";
import type { WithDefaults } from "./defaults.ts";

export const BankSettingsSchema = z.object({ showOnInvoiceByDefault: z.boolean().optional() });
export type BankSettings = z.infer<typeof BankSettingsSchema>;

export const BANK_SETTINGS_DEFAULTS: WithDefaults<BankSettings> = { showOnInvoiceByDefault: true };
