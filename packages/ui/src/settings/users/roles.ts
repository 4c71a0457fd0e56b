import type { PermissionCatalogEntry, RoleResponse } from "#shared/staff/team.ts";
import { settings } from "#ui/i18n/settings.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { translateAny } from "#ui/i18n/translate-any.ts";

const SYSTEM_ROLE_ORDER = [
  "Owner",
  "Manager",
  "Cashier",
  "Inventory Manager",
  "Accountant",
  "Viewer",
  "Salesman",
];

/** The place in a list; what is not in it comes after all that is. */
const placeIn = (order: readonly string[], name: string) => {
  const place = order.indexOf(name);
  return place === -1 ? order.length : place;
};

/** Built-in roles in the order of their rights, then the shop's own by name. */
export function compareRoles(a: RoleResponse, b: RoleResponse): number {
  if (a.isSystem !== b.isSystem) return a.isSystem ? -1 : 1;
  const places = a.isSystem ? placeIn(SYSTEM_ROLE_ORDER, a.name) - placeIn(SYSTEM_ROLE_ORDER, b.name) : 0;
  return places || a.name.localeCompare(b.name);
}

/** A role while it is edited; without an id while it is new. */
export interface RoleDraft {
  id: string | null;
  name: string;
  description: string;
  permissionKeys: readonly string[];
}

export const roleToDraft = ({ id, name, description, permissionKeys }: RoleResponse): RoleDraft => ({
  id,
  name,
  description: description ?? "",
  permissionKeys,
});

const sameKeySet = (a: readonly string[], b: readonly string[]) =>
  a.length === b.length && a.every((key) => b.includes(key));

export const isRoleChanged = (draft: RoleDraft, role: RoleResponse | null) =>
  draft.id === null ||
  (role !== null &&
    (draft.name !== role.name ||
      draft.description !== (role.description ?? "") ||
      !sameKeySet(draft.permissionKeys, role.permissionKeys)));

/** Whoever makes a document has to find its goods, its customer and who sold it, and then the document itself. */
const TO_SELL = ["inventory.view", "customers.view", "salespersons.view"];
const BROUGHT: Readonly<Record<string, readonly string[]>> = {
  "billing.invoice.create": ["billing.view", ...TO_SELL],
  "estimates.create": ["estimates.view", ...TO_SELL],
};

/** The keys with some of them switched on, together with those that they need, or off. */
export function withKeys(keys: readonly string[], switched: readonly string[], on: boolean): string[] {
  if (!on) return keys.filter((key) => !switched.includes(key));
  return [...new Set([...keys, ...switched.flatMap((key) => [key, ...(BROUGHT[key] ?? [])])])];
}

/** The order of the groups; "activity" and whatever a newer server adds follow. */
const MODULES = [
  "billing",
  "returns",
  "estimates",
  "inventory",
  "purchasing",
  "suppliers",
  "customers",
  "salespersons",
  "commission",
  "expenses",
  "accounting",
  "reports",
  "sharing",
  "staff",
  "settings",
  "audit",
];

/** `billing.invoice.edit_own` is explained under "billingInvoiceEditOwn". */
const textNameOf = (key: string) => key.replace(/[._]([a-z])/g, (_, letter: string) => letter.toUpperCase());

const EXPLAINED = Object.keys(settings.users.permDesc);

export const explanationOf = (key: string) =>
  EXPLAINED.includes(textNameOf(key))
    ? translateAny(`settings.users.permDesc.${textNameOf(key)}`)
    : undefined;

export interface PermissionGroup {
  module: string;
  label: string;
  entries: PermissionCatalogEntry[];
}

/** The permissions as the editor lays them out: those of a module together, explained ones first. */
export function permissionGroups(catalog: readonly PermissionCatalogEntry[]): PermissionGroup[] {
  const modules = [...new Set(catalog.map(({ module }) => module))];
  return modules
    .sort((a, b) => placeIn(MODULES, a) - placeIn(MODULES, b) || a.localeCompare(b))
    .map((module) => ({
      module,
      label: moduleLabel(module),
      entries: catalog.filter((entry) => entry.module === module).sort(comparePermissions),
    }));
}

const moduleLabel = (module: string) =>
  translateAny(`settings.users.perms.${Object.hasOwn(settings.users.perms, module) ? module : "other"}`);

function comparePermissions(a: PermissionCatalogEntry, b: PermissionCatalogEntry): number {
  const places = placeIn(EXPLAINED, textNameOf(a.key)) - placeIn(EXPLAINED, textNameOf(b.key));
  return places || a.key.localeCompare(b.key);
}

export const memberCountText = (count: number) =>
  pluralize(count, translate("settings.users.roles.user"), translate("settings.users.roles.users"));

/** Why a role cannot be deleted yet; null when nobody holds it. */
export function roleDeleteBlockedText({ memberCount, pendingInviteCount }: RoleResponse): string | null {
  const n = memberCount || pendingInviteCount;
  if (n === 0) return null;
  const holders = memberCount > 0 ? "User" : "Invite";
  const text = `settings.users.roles.deleteBlocked${holders}${n === 1 ? "One" : "Many"}` as const;
  return translate(text, { n });
}
