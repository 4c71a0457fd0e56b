import type { ModulesSettings } from "#shared/settings/modules.ts";

export const MODULE_KEYS = [
  "accounting",
  "billing",
  "commission",
  "customers",
  "estimates",
  "expenses",
  "gst_compliance",
  "inventory",
  "loyalty",
  "purchasing",
  "reports",
  "returns",
  "salespersons",
  "sharing",
  "suppliers",
] as const;
/** A part of the application that a shop can do without. */
export type ModuleKey = (typeof MODULE_KEYS)[number];

export const ALWAYS_ON_MODULES: readonly ModuleKey[] = ["billing", "inventory"];

/** A module is there only while the one it rests on is. */
export const MODULE_PARENTS: Readonly<Partial<Record<ModuleKey, ModuleKey>>> = {
  commission: "salespersons",
  purchasing: "suppliers",
  loyalty: "customers",
};

/** The shop's setting that switches the module off. */
export const MODULE_SWITCH_KEYS: Readonly<Partial<Record<ModuleKey, keyof ModulesSettings>>> = {
  salespersons: "salespersonEnabled",
  commission: "commissionEnabled",
  expenses: "expensesEnabled",
  purchasing: "purchasingEnabled",
  estimates: "estimatesEnabled",
  loyalty: "loyaltyEnabled",
  accounting: "accountingEnabled",
};

/** These are granted whatever modules the shop has. */
export const MODULE_EXEMPT_PERMISSIONS: readonly string[] = [
  "accounting.payable.pay",
  "reports.view",
  "reports.own_shift",
];

const isModuleKey = (key: string): key is ModuleKey => MODULE_KEYS.some((module) => module === key);

/** Off only where the switch says so: a shop that never chose has everything. */
export function moduleEnabled(switches: ModulesSettings, key: string): boolean {
  if (!isModuleKey(key)) return false;
  if (ALWAYS_ON_MODULES.includes(key)) return true;
  const moduleSwitch = MODULE_SWITCH_KEYS[key];
  if (moduleSwitch && switches[moduleSwitch] === false) return false;
  const parent = MODULE_PARENTS[key];
  return parent ? moduleEnabled(switches, parent) : true;
}

/** The module without which a permission counts for nothing. */
export function permissionModule(permission: string): ModuleKey | null {
  if (MODULE_EXEMPT_PERMISSIONS.includes(permission)) return null;
  const [key = ""] = permission.split(".");
  return isModuleKey(key) && !ALWAYS_ON_MODULES.includes(key) ? key : null;
}
