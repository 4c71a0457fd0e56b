/*
 * Lists the entries of the settings navigation and answers what a person gets to see of them. The
 * list is fixed; access rules and the search text each narrow it through the same filter, which
 * returns new groups, so one can be applied to the result of the other. An entry can stand for
 * several panels, and finding a panel's name, marking the current entry and collecting the
 * reachable panels all take that into account.
 */
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import type { EditionCapabilities, EditionCapability } from "#ui/session/editions.ts";
import type { ModuleKey } from "#ui/session/module-rules.ts";

interface SettingsNavItem {
  /** The panel's id, which is also the end of its path. */
  id: string;
  label: TextKey;
  icon: IconName;
  /**
   * This and the next two are conditions for showing the entry. One that is left out does not
   * restrict anything, and those that are given must all hold.
   */
  permission?: string;
  capability?: EditionCapability;
  feature?: ModuleKey;
  /** Further panels that this entry stands for. */
  matches?: readonly string[];
}

export interface SettingsNavGroup {
  label: TextKey;
  items: readonly SettingsNavItem[];
}

/**
 * Spread into entries that need one of the two general settings permissions; entries with a
 * permission of their own name it directly.
 */
const EDIT = { permission: "settings.global" };
const VIEW = { permission: "settings.view" };

/**
 * Groups and entries appear in this order. Panel ids, those in `matches` included, should occur
 * once, because the first entry that stands for a panel gives it its name.
 */
export const SETTINGS_NAV: readonly SettingsNavGroup[] = [
  {
    label: "settings.nav.account",
    items: [
      { id: "company", label: "settings.nav.company", icon: "snCompany", ...EDIT },
      { id: "saved-addresses", label: "settings.nav.savedAddresses", icon: "snCompany", ...VIEW },
      { id: "users", label: "settings.nav.users", icon: "snUsers", permission: "users.view" },
      { id: "branches", label: "settings.nav.branches", icon: "snCompany", permission: "branches.manage" },
    ],
  },
  {
    label: "settings.nav.operations",
    items: [
      { id: "billing", label: "settings.nav.billing", icon: "snBilling", ...EDIT },
      { id: "numbering", label: "settings.nav.numbering", icon: "snBilling", ...EDIT },
      { id: "modules", label: "settings.nav.modules", icon: "snModules", ...EDIT },
      { id: "inventory", label: "settings.nav.inventory", icon: "snInventory", ...EDIT },
      {
        id: "accounting",
        label: "settings.nav.accounting",
        icon: "accounting",
        permission: "accounting.view",
        feature: "accounting",
      },
      { id: "price-tiers", label: "settings.nav.priceTiers", icon: "snInventory", ...VIEW },
      {
        id: "item-fields",
        label: "settings.nav.formFields",
        icon: "snItemFields",
        ...EDIT,
        matches: [
          "supplier-fields",
          "customer-fields",
          "purchase-order-fields",
          "purchase-receipt-fields",
          "expense-fields",
          "salesperson-fields",
          "bill-fields",
        ],
      },
    ],
  },
  {
    label: "settings.nav.communication",
    items: [
      {
        id: "sharing",
        label: "settings.nav.sharing",
        icon: "shareNodes",
        ...EDIT,
        capability: "publicSharing",
      },
      { id: "notifications", label: "settings.nav.notifications", icon: "snNotifications", ...EDIT },
      { id: "loyalty", label: "settings.nav.loyalty", icon: "snLoyalty", ...EDIT, feature: "loyalty" },
    ],
  },
  {
    label: "settings.nav.system",
    items: [
      { id: "display", label: "settings.nav.display", icon: "sliders" },
      { id: "support", label: "settings.nav.support", icon: "support", ...EDIT },
      { id: "printer", label: "settings.nav.printer", icon: "printer" },
      { id: "devices", label: "settings.nav.devices", icon: "snModules", permission: "devices.manage" },
      { id: "shortcuts", label: "settings.nav.shortcuts", icon: "snShortcuts" },
      { id: "about", label: "settings.nav.about", icon: "infoCircle", ...EDIT },
    ],
  },
];

const itemsOf = (groups: readonly SettingsNavGroup[]) => groups.flatMap((group) => group.items);

/**
 * For `bill-fields` this is true of the `item-fields` entry, which lists it in `matches`.
 */
export const standsFor = (item: SettingsNavItem, panel: string) =>
  item.id === panel || (item.matches?.includes(panel) ?? false);

/** The panel's name in the navigation. */
export function settingsPanelLabel(panel: string): string {
  // Searches the full list and not what the person may see, so a panel has a name even where its
  // entry is hidden. An id that no entry stands for is returned as it is.
  const item = itemsOf(SETTINGS_NAV).find((candidate) => standsFor(candidate, panel));
  return item ? translate(item.label) : panel;
}

/** The panels that the listed entries lead to. */
export const panelsOf = (groups: readonly SettingsNavGroup[]): ReadonlySet<string> =>
  new Set(itemsOf(groups).flatMap(({ id, matches = [] }) => [id, ...matches]));

/**
 * Groups left without entries are dropped, so that no heading stands alone. The groups are copied,
 * because `SETTINGS_NAV` is shared by everyone who reads it.
 */
function keepItems(groups: readonly SettingsNavGroup[], keep: (item: SettingsNavItem) => boolean) {
  return groups
    .map((group) => ({ ...group, items: group.items.filter(keep) }))
    .filter((group) => group.items.length > 0);
}

/**
 * What the access filter asks about the person, the shop's modules and the edition.
 */
interface SettingsNavAccess {
  isPermitted: (permission: string) => boolean;
  hasModule: (module: ModuleKey) => boolean;
  capabilities: EditionCapabilities;
}

/**
 * `accounting` needs both its permission and its module, while `display` has no condition and is
 * there for everybody.
 */
export const visibleSettingsNav = ({ isPermitted, hasModule, capabilities }: SettingsNavAccess) =>
  keepItems(
    SETTINGS_NAV,
    ({ permission, capability, feature }) =>
      (!permission || isPermitted(permission)) &&
      (!capability || capabilities[capability]) &&
      (!feature || hasModule(feature)),
  );

/** The entries whose label holds the text as one piece. */
export function searchSettingsNav(groups: readonly SettingsNavGroup[], query: string) {
  // An empty text is part of every label, so a blank query keeps all entries. Inner spaces count:
  // two words must stand next to each other in the label, in that order.
  const text = query.trim().toLowerCase();
  return keepItems(groups, ({ label }) => translate(label).toLowerCase().includes(text));
}
