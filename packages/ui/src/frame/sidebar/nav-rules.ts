import { isAtOrBelow } from "#ui/session/places.ts";
import type { NavEntry, NavGroupEntry, NavNeeds } from "./nav-tree.ts";

/** What the signed-in person and the shop have. */
export interface NavAccess {
  mayOpen: (path: string) => boolean;
  can: (permission: string) => boolean;
  hasModule: (module?: string | null) => boolean;
  multiBranch: boolean;
}

export function isNavItemVisible(
  { permission, module, multiBranch, to }: NavNeeds & { to?: string },
  { mayOpen, can, hasModule, ...shop }: NavAccess,
): boolean {
  if (multiBranch && !shop.multiBranch) return false;
  if (permission && !can(permission)) return false;
  return hasModule(module) && (to === undefined || mayOpen(to));
}

/** A group of entries is there for those of them that are. */
export function isNavGroupVisible(group: NavGroupEntry, access: NavAccess): boolean {
  if (!isNavItemVisible(group, access)) return false;
  return group.items.length === 0 || group.items.some((entry) => isNavItemVisible(entry, access));
}

/** The group that holds the path; accounting has two, so the longest entry decides. */
export function activeNavGroup(path: string, tree: readonly NavGroupEntry[]): string | null {
  let active: { id: string; length: number } | null = null;
  for (const { id, items } of tree) {
    for (const { to } of items) {
      if (to && path.startsWith(to) && to.length > (active?.length ?? 0)) active = { id, length: to.length };
    }
  }
  return active?.id ?? null;
}

/** Whether the entry stands for the screen in front. */
export function isNavEntryCurrent({ to, exact, notUnder = [] }: Partial<NavEntry>, path: string): boolean {
  if (!to || notUnder.some((other) => isAtOrBelow(path, other))) return false;
  return exact ? path === to : isAtOrBelow(path, to);
}
