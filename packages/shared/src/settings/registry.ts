/*
 * Gathers the sections of the shop's settings and turns what is stored into one complete bundle.
 * settingsBundleFrom passes the stored sections to overlaid, which checks each and lays it over
 * its defaults; numbering goes through numberingSettingsFrom instead. Sections are judged
 * separately, so a bad value in one does not disturb the others.
 */
import type { z } from "zod";
import type { MoneyAccountBundle } from "#shared/accounting/money-accounts.ts";
import {
  NUMBERING_SETTINGS_DEFAULTS,
  NumberingSettingsSchema,
  numberingSettingsFrom,
} from "#shared/rules/numbering.ts";
import { ACCOUNTING_SETTINGS_DEFAULTS, AccountingSettingsSchema } from "./accounting.ts";
import { BANK_SETTINGS_DEFAULTS, BankSettingsSchema } from "./bank.ts";
import { BILLING_SETTINGS_DEFAULTS, BillingSettingsSchema } from "./billing.ts";
import { COMPANY_PROFILE_DEFAULTS, CompanyProfileSchema } from "./company.ts";
import { INVENTORY_SETTINGS_DEFAULTS, InventorySettingsSchema } from "./inventory.ts";
import { LOYALTY_SETTINGS_DEFAULTS, LoyaltySettingsSchema } from "./loyalty.ts";
import { MODULES_SETTINGS_DEFAULTS, ModulesSettingsSchema } from "./modules.ts";
import { NOTIFICATION_SETTINGS_DEFAULTS, NotificationSettingsSchema } from "./notifications.ts";
import { SECURITY_SETTINGS_DEFAULTS, SecuritySettingsSchema } from "./security.ts";
import { SHARING_SETTINGS_DEFAULTS, SharingSettingsSchema } from "./sharing.ts";

/**
 * The keys are the section names: SettingsSection comes from them, and SETTINGS_DEFAULTS fails the
 * type check unless it names exactly the same ones. A new section also needs its line in
 * settingsBundleFrom.
 */
export const SETTINGS_SCHEMAS = {
  company: CompanyProfileSchema,
  billing: BillingSettingsSchema,
  bank: BankSettingsSchema,
  modules: ModulesSettingsSchema,
  sharing: SharingSettingsSchema,
  loyalty: LoyaltySettingsSchema,
  security: SecuritySettingsSchema,
  inventory: InventorySettingsSchema,
  numbering: NumberingSettingsSchema,
  notifications: NotificationSettingsSchema,
  accounting: AccountingSettingsSchema,
} as const;
export type SettingsSection = keyof typeof SETTINGS_SCHEMAS;

export const SETTINGS_DEFAULTS = {
  company: COMPANY_PROFILE_DEFAULTS,
  billing: BILLING_SETTINGS_DEFAULTS,
  bank: BANK_SETTINGS_DEFAULTS,
  modules: MODULES_SETTINGS_DEFAULTS,
  sharing: SHARING_SETTINGS_DEFAULTS,
  loyalty: LOYALTY_SETTINGS_DEFAULTS,
  security: SECURITY_SETTINGS_DEFAULTS,
  inventory: INVENTORY_SETTINGS_DEFAULTS,
  numbering: NUMBERING_SETTINGS_DEFAULTS,
  notifications: NOTIFICATION_SETTINGS_DEFAULTS,
  accounting: ACCOUNTING_SETTINGS_DEFAULTS,
} as const satisfies Record<SettingsSection, object>;

/**
 * Takes its types from the defaults, because a partial schema infers its fields as optional even
 * after the overlay has filled them.
 */
type EffectiveSections = { [Section in SettingsSection]: (typeof SETTINGS_DEFAULTS)[Section] };

/** The shop's settings as every screen reads them: what is stored and valid, over the defaults. */
export interface SettingsBundle extends EffectiveSections {
  publicSlug: string;
  moneyAccounts: MoneyAccountBundle[];
}

/** Never fails: a section that is missing or broken reads as its defaults. */
export function settingsBundleFrom(
  stored: Readonly<Record<string, unknown>>,
  publicSlug: string,
  // A branch's registration is already in the company section that the caller stored.
  _registration?: unknown,
  moneyAccounts: readonly MoneyAccountBundle[] = [],
): SettingsBundle {
  // The account list is copied, so adding to the bundle's list leaves the caller's array alone;
  // the accounts themselves are shared.
  return {
    publicSlug,
    moneyAccounts: [...moneyAccounts],
    company: overlaid(CompanyProfileSchema, COMPANY_PROFILE_DEFAULTS, stored.company),
    billing: overlaid(BillingSettingsSchema, BILLING_SETTINGS_DEFAULTS, stored.billing),
    bank: overlaid(BankSettingsSchema, BANK_SETTINGS_DEFAULTS, stored.bank),
    modules: overlaid(ModulesSettingsSchema, MODULES_SETTINGS_DEFAULTS, stored.modules),
    sharing: overlaid(SharingSettingsSchema, SHARING_SETTINGS_DEFAULTS, stored.sharing),
    loyalty: overlaid(LoyaltySettingsSchema, LOYALTY_SETTINGS_DEFAULTS, stored.loyalty),
    security: overlaid(SecuritySettingsSchema, SECURITY_SETTINGS_DEFAULTS, stored.security),
    inventory: overlaid(InventorySettingsSchema, INVENTORY_SETTINGS_DEFAULTS, stored.inventory),
    numbering: numberingSettingsFrom(stored.numbering),
    notifications: overlaid(NotificationSettingsSchema, NOTIFICATION_SETTINGS_DEFAULTS, stored.notifications),
    accounting: overlaid(AccountingSettingsSchema, ACCOUNTING_SETTINGS_DEFAULTS, stored.accounting),
  };
}

// At the top level only: a stored list or record replaces its default whole.
function overlaid<Section extends object>(
  schema: z.ZodType<Partial<Section>>,
  defaults: Section,
  stored: unknown,
): Section {
  // Null and undefined become an empty object. A partial schema accepts that and yields the bare
  // defaults; one with required fields, such as security, refuses it and reaches the same defaults
  // through the other branch.
  const checked = schema.safeParse(stored ?? {});
  // Checked data is spread last so that it wins: modules stored as { loyaltyEnabled: false } keeps
  // its other switches at true. On failure the shared defaults object itself is returned, so the
  // result must not be changed in place.
  return checked.success ? { ...defaults, ...checked.data } : defaults;
}
