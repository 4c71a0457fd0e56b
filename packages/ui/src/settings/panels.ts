/*
 * Maps each settings panel id to a component that is loaded only when first rendered, with a flag
 * for who may open it. The helpers `panel` and `ownPanel` build the entries and differ only in
 * that flag. The map's values may be undefined, so a caller with an id from elsewhere has to
 * handle one that is not listed.
 */
import { type ComponentType, lazy } from "react";
import type { SettingsBundle } from "#shared/settings/registry.ts";

export interface SettingsPanelProps {
  settings: SettingsBundle;
  /** Whether this person may change the shop's settings. */
  canEdit: boolean;
  /** The id it was opened by: some panels stand for several. */
  panel: string;
}

type Panel = ComponentType<SettingsPanelProps>;

interface SettingsPanel {
  Panel: Panel;
  /** It says by itself who may see what; the others are for whoever may see the shop's settings. */
  isForAll: boolean;
}

/**
 * Ties the name to the module: the import must have an export of that name which takes the panel
 * props, so a misspelt name fails to compile.
 */
type Load<Name extends string> = () => Promise<Record<Name, Panel>>;

/**
 * React's lazy expects a module with a default export, while the panels are named exports, so the
 * loaded one is wrapped as `default`. The import runs inside the callback; called outside it, all
 * panels would load at startup.
 */
const panel = <Name extends string>(load: Load<Name>, name: Name, isForAll = false): SettingsPanel => ({
  Panel: lazy(async (): Promise<{ default: Panel }> => ({ default: (await load())[name] })),
  isForAll,
});

/**
 * For panels that decide by themselves what each person may see, so isForAll is true.
 */
const ownPanel = <Name extends string>(load: Load<Name>, name: Name) => panel(load, name, true);

/**
 * Created once and shared by the eight "-fields" ids, so React sees the same component type for
 * each of them; the `panel` prop tells it which one was opened.
 */
const formFields = panel(() => import("./form-fields/form-fields-panel.tsx"), "FormFieldsPanel");

/** What stands behind each panel id. */
export const SETTINGS_PANELS: Readonly<Record<string, SettingsPanel | undefined>> = {
  company: panel(() => import("./company/company-panel.tsx"), "CompanySettingsPanel"),
  billing: panel(() => import("./billing/billing-panel.tsx"), "BillingSettingsPanel"),
  "saved-addresses": panel(
    () => import("./saved-addresses/saved-addresses-panel.tsx"),
    "SavedAddressesPanel",
  ),
  users: ownPanel(() => import("./users/users-panel.tsx"), "UsersPanel"),
  branches: ownPanel(() => import("./branches/branches-panel.tsx"), "BranchesPanel"),
  "price-tiers": panel(() => import("./price-tiers/price-tiers-panel.tsx"), "PriceTiersPanel"),
  numbering: panel(() => import("./numbering/numbering-panel.tsx"), "NumberingSettingsPage"),
  modules: panel(() => import("./modules/modules-panel.tsx"), "ModulesSettingsPanel"),
  inventory: panel(() => import("./inventory/inventory-panel.tsx"), "InventorySettingsPanel"),
  "item-fields": formFields,
  "supplier-fields": formFields,
  "customer-fields": formFields,
  "purchase-order-fields": formFields,
  "purchase-receipt-fields": formFields,
  "expense-fields": formFields,
  "salesperson-fields": formFields,
  "bill-fields": formFields,
  accounting: ownPanel(() => import("./accounting/accounting-panel.tsx"), "AccountingRulesPage"),
  notifications: panel(() => import("./notifications/notifications-panel.tsx"), "NotificationSettingsPage"),
  sharing: panel(() => import("./sharing/sharing-panel.tsx"), "SharingSettingsPanel"),
  loyalty: panel(() => import("./loyalty/loyalty-panel.tsx"), "LoyaltySettingsPanel"),
  display: ownPanel(() => import("./display/display-panel.tsx"), "DisplaySettingsPanel"),
  support: ownPanel(() => import("./support/support-panel.tsx"), "SupportPanel"),
  printer: ownPanel(() => import("./printer/printer-panel.tsx"), "PrinterSettingsPanel"),
  devices: ownPanel(() => import("./devices/devices-panel.tsx"), "DevicesSettingsPage"),
  shortcuts: ownPanel(() => import("./shortcuts/shortcuts-panel.tsx"), "ShortcutsPanel"),
  about: ownPanel(() => import("./about/about-panel.tsx"), "AboutPanel"),
};
