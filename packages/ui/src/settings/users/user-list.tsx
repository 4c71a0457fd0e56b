/*
 * Shows the staff roster as a table that can be searched, filtered and sorted. useListState holds
 * the search, filters and sort, and each render derives the visible rows from them with
 * filterAndSortTeam, so no second list has to be kept in step. The bar and the column heads change
 * the same sort. Opening a person and inviting are left to the caller, while the filter panel gets
 * its list props from the bar.
 */
import { MEMBER_STATUSES, type RoleResponse, type TeamMember } from "#shared/staff/team.ts";
import { useStaffRoster } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { ListBar } from "#ui/kit/list/list-bar.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import type { SortOption } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { EMPTY_USER_FILTER, filterAndSortTeam, type UserFilter, type UserSortField } from "./team-list.ts";
import type { UserDrawerMode } from "./user-drawer.tsx";
import { LAST_ACTIVE_ROOM, STATUS_DOTS, UserRow } from "./user-row.tsx";

/**
 * The same three fields have sortable heads in the table; role and branch have neither an option
 * here nor a sortable head.
 */
const USER_SORT_OPTIONS: readonly SortOption<UserSortField>[] = [
  { field: "name", labelKey: "settings.users.sort.name" },
  { field: "lastActive", labelKey: "settings.users.sort.lastActive" },
  { field: "status", labelKey: "settings.users.sort.status" },
];

interface UserListProps {
  roles: readonly RoleResponse[];
  inviteLabel: string;
  /**
   * Reached only through a button that needs the "users.invite" permission.
   */
  onInvite: () => void;
  /**
   * The row chooses the mode along with the member, so the caller need not work out whether to
   * view or edit.
   */
  onOpen: (member: TeamMember, mode: UserDrawerMode) => void;
}

/** Everybody who works in the shop or is invited to. */
export function UserList({ roles, inviteLabel, onInvite, onOpen }: UserListProps) {
  const roster = useStaffRoster(true);
  // Empty until data is there. The table gets the roster itself as well, so it need not take this
  // empty array for an empty team.
  const team = roster.data ?? [];
  const canInvite = usePermission("users.invite");
  const canManage = usePermission("users.manage");
  // Starts with names from A to Z and nothing filtered.
  const list = useListState<UserFilter, UserSortField>("users", {
    sort: "name",
    order: "asc",
    filters: EMPTY_USER_FILTER,
  });
  const { search, filters, isFiltered, sort, order, turn } = list;
  const shown = filterAndSortTeam(team, search, filters, { field: sort, order });
  // Says why no row is left, and is used only then. With five members and a filter that none of
  // them meets, a blank search gives "noFilterMatch". Once "ann" is typed too, the text is
  // "noSearchMatch", even if the filter alone would have emptied the list.
  const emptyText =
    team.length === 0 ? "empty" : isFiltered && search.trim() === "" ? "noFilterMatch" : "noSearchMatch";
  // Shared by the three sortable heads. They call turn, while the sort control in the bar calls
  // sortBy.
  const sorting = { sort, order, onSort: turn };

  // The column count of 6 has to match the heads: user, role, branch, last active, status and one
  // without a label. A column added to the heads needs the count raised and a cell in UserRow.
  return (
    <>
      <ListBar
        state={list}
        searchLabel={translate("settings.users.search")}
        filterPanel={(panel) => <UserFilterPanel {...panel} roles={roles} />}
        sorts={USER_SORT_OPTIONS}
        onSort={list.sortBy}
        guide="settings.users"
        guides={{ search: "search" }}
      >
        {canInvite && (
          <Button onClick={onInvite} guide="settings.users.invite-btn">
            {inviteLabel}
          </Button>
        )}
      </ListBar>
      <TableFrame
        list={roster}
        columns={6}
        isEmpty={shown.length === 0}
        loadError={translate("settings.users.loadError")}
        empty={<ListNotice title={translate(`settings.users.${emptyText}`)} />}
        heads={
          <>
            <SortableHeader field="name" label={translate("settings.users.colUser")} {...sorting} />
            <TableHeadCell className="w-44">{translate("settings.users.colRole")}</TableHeadCell>
            <TableHeadCell className="w-32.5">{translate("settings.users.colBranch")}</TableHeadCell>
            <SortableHeader
              field="lastActive"
              label={translate("settings.users.colLastActive")}
              width={110}
              className={LAST_ACTIVE_ROOM}
              {...sorting}
            />
            <SortableHeader
              field="status"
              label={translate("settings.users.colStatus")}
              width={104}
              {...sorting}
            />
            <TableHeadCell className="w-20" />
          </>
        }
      >
        {shown.map((member) => (
          <UserRow key={member.id} member={member} canManage={canManage} onOpen={onOpen} />
        ))}
      </TableFrame>
    </>
  );
}

/**
 * Prefix for the guide names of the panel and its rows; the status row gets it bare.
 */
const GUIDE = "settings.users";
/**
 * A module constant, so its text is fixed at load and does not follow a later change of language.
 */
const ALL = translate("settings.users.filter.all");
/**
 * Puts "all" ahead of the real statuses, matching the value that filterAndSortTeam takes as no
 * limit on status. Each real status brings its dot from STATUS_DOTS.
 */
const STATUSES = [
  { value: "all", label: ALL },
  ...MEMBER_STATUSES.map((value) => ({
    value,
    label: translate(`settings.users.status_${value}`),
    dot: STATUS_DOTS[value],
  })),
] as const;

interface UserFilterPanelProps extends ListFilterProps<UserFilter> {
  roles: readonly RoleResponse[];
}

/**
 * Rendered by the bar's filterPanel callback, which supplies the list props; UserList adds the
 * roles. They are split again here, because the hook takes the list props alone.
 */
function UserFilterPanel({ roles, ...list }: UserFilterPanelProps) {
  // The rows show the draft and not the filters the table uses, so they must read and write
  // through draft and choose. A row passes only its own field, such as { status }, and leaves it
  // to the hook to keep the others.
  const { draft, choose, panel } = useListFilterDraft(list, { empty: EMPTY_USER_FILTER });
  return (
    <FilterPanel
      {...panel}
      title={translate("settings.users.filter.title")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="role"
    >
      <PickManyRow
        id="role"
        label={translate("settings.users.colRole")}
        source={roles}
        chosen={draft.roleIds}
        onChange={(roleIds) => choose({ roleIds })}
        searchLabel={translate("settings.users.filter.searchRoles")}
        noneLabel={translate("settings.users.filter.allRoles")}
        guide={`${GUIDE}.filter-row-role`}
        listGuide={`${GUIDE}.filter-role-search`}
      />
      <FilterRow
        id="branch"
        label={translate("settings.users.colBranch")}
        value={ALL}
        isSet={false}
        inert
        guide={`${GUIDE}.filter-row-branch`}
      >
        <p className="text-label text-ink-3">{translate("settings.users.filter.branchLater")}</p>
      </FilterRow>
      <PickOneRow
        id="status"
        label={translate("settings.users.colStatus")}
        options={STATUSES}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={GUIDE}
      />
    </FilterPanel>
  );
}
