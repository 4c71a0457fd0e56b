/*
 * Narrows and orders a team held in memory, and words how long ago somebody was active. A member
 * must pass search, status and role together to be kept. Sorting works on the array that filter
 * has made, so the team passed in keeps its order. Nothing here reads the clock: lastActiveText
 * gets now from its caller.
 */
import type { MemberStatus, TeamMember } from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import type { SortOrder } from "#ui/kit/list/sort-control.tsx";
import { nameHolds } from "#ui/lib/names.ts";

export interface UserFilter {
  /** Empty for every role. */
  roleIds: string[];
  status: MemberStatus | "all";
}
export const EMPTY_USER_FILTER: UserFilter = { roleIds: [], status: "all" };

export type UserSortField = "name" | "lastActive" | "status";

const searchTextOf = ({ name, email, phone, username, roleName, branchName }: TeamMember) =>
  [name, email, phone, username, roleName, branchName].filter(Boolean).join(" ");

const STATUS_ORDER: Readonly<Record<MemberStatus, number>> = { active: 0, invited: 1, inactive: 2 };

/**
 * Compares in ascending order. A difference of 0, or NaN from an unreadable date, is falsy and
 * leaves the decision to the name, which is also how sorting by "name" works.
 */
function compareTeamMembers(a: TeamMember, b: TeamMember, field: UserSortField): number {
  const difference =
    field === "status"
      ? STATUS_ORDER[a.status] - STATUS_ORDER[b.status]
      : field === "lastActive"
        ? activeAt(a) - activeAt(b)
        : 0;
  return difference || a.name.localeCompare(b.name);
}

/** Who has never signed in comes before everyone else. */
const activeAt = ({ lastActiveAt }: TeamMember) => (lastActiveAt ? Date.parse(lastActiveAt) : 0);

export function filterAndSortTeam(
  team: readonly TeamMember[],
  search: string,
  { roleIds, status }: UserFilter,
  sort: { field: UserSortField; order: SortOrder },
): TeamMember[] {
  const sought = soughtText(search);
  // Multiplies the whole comparison, so in descending order members with equal values run from Z
  // to A as well.
  const direction = sort.order === "asc" ? 1 : -1;
  return team
    .filter(
      (member) =>
        nameHolds(searchTextOf(member), sought) &&
        (status === "all" || member.status === status) &&
        (roleIds.length === 0 || (member.roleId !== null && roleIds.includes(member.roleId))),
    )
    .sort((a, b) => direction * compareTeamMembers(a, b, sort.field));
}

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

/** "Just now", "5 min ago", "1 hour ago", "3 days ago". */
export function lastActiveText(lastActiveAt: string, now: number): string {
  // A time ahead of now counts as 0 and reads as just now.
  const elapsed = Math.max(0, now - Date.parse(lastActiveAt));
  const ago = (unit: number, one: string, many: string) => {
    // Rounds down: 90 minutes are 1.5 hours, so n is 1 and the singular text is taken.
    const n = Math.floor(elapsed / unit);
    return translate(`settings.users.lastActive.${n === 1 ? one : many}`, { n });
  };
  if (elapsed < MINUTE_MS) return translate("settings.users.lastActive.now");
  if (elapsed < HOUR_MS) return ago(MINUTE_MS, "minutes", "minutes");
  return elapsed < DAY_MS ? ago(HOUR_MS, "hour", "hours") : ago(DAY_MS, "day", "days");
}
