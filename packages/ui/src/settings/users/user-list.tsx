import { useRef, useState } from "react";
import type { RoleResponse, TeamMember } from "#shared/staff/team.ts";
import { useStaffRoster } from "#ui/data/team.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { SortControl, type SortOption, type SortOrder } from "#ui/kit/list/sort-control.tsx";
import { SortableHeader } from "#ui/kit/list/sortable-header.tsx";
import { TableHeadCell } from "#ui/kit/list/table.tsx";
import { TableFrame } from "#ui/kit/list/table-frame.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import {
  activeUserFilterCount,
  EMPTY_USER_FILTER,
  filterAndSortTeam,
  type UserSortField,
} from "./team-list.ts";
import type { UserDrawerMode } from "./user-drawer.tsx";
import { UserFilterPanel } from "./user-filter-panel.tsx";
import { UserRow } from "./user-row.tsx";

const USER_SORT_OPTIONS: readonly SortOption<UserSortField>[] = [
  { field: "name", labelKey: "settings.users.sort.name" },
  { field: "lastActive", labelKey: "settings.users.sort.lastActive" },
  { field: "status", labelKey: "settings.users.sort.status" },
];

interface UserListProps {
  roles: readonly RoleResponse[];
  inviteLabel: string;
  onInvite: () => void;
  onOpen: (member: TeamMember, mode: UserDrawerMode) => void;
}

/** Everybody who works in the shop or is invited to. */
export function UserList({ roles, inviteLabel, onInvite, onOpen }: UserListProps) {
  const roster = useStaffRoster(true);
  const team = roster.data ?? [];
  const canInvite = usePermission("users.invite");
  const canManage = usePermission("users.manage");
  const filterRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState<"filter" | "sort" | null>(null);
  const [search, setSearch] = useState("");
  const [sort, setSort] = useState<{ field: UserSortField; order: SortOrder }>({
    field: "name",
    order: "asc",
  });
  const { filters, setFilters, saved } = useSavedFilters("users", EMPTY_USER_FILTER);
  const isFiltered = activeUserFilterCount(filters) > 0;
  const shown = filterAndSortTeam(team, search, filters, sort);
  const emptyText =
    team.length === 0 ? "empty" : isFiltered && search.trim() === "" ? "noFilterMatch" : "noSearchMatch";

  const sortBy = (field: UserSortField) =>
    setSort({ field, order: sort.field === field && sort.order === "asc" ? "desc" : "asc" });
  const header = (field: UserSortField, label: string, width?: number) => (
    <SortableHeader
      field={field}
      label={label}
      sort={sort.field}
      order={sort.order}
      onSort={sortBy}
      width={width}
    />
  );

  return (
    <>
      <ListFilterBar>
        <ListSearchBox
          value={search}
          onChange={setSearch}
          label={translate("settings.users.search")}
          placeholder={translate("settings.users.search")}
          guide="settings.users.search"
        />
        <FilterChip
          ref={filterRef}
          icon="filter"
          label={translate("common.filterLabel")}
          active={isFiltered || open === "filter"}
          dot={isFiltered}
          onClick={() => setOpen(open === "filter" ? null : "filter")}
          guide="settings.users.filter-btn"
        />
        <SortControl
          options={USER_SORT_OPTIONS}
          sort={sort.field}
          order={sort.order}
          onChange={(field, order) => setSort({ field, order })}
          open={open === "sort"}
          onOpenChange={(isOpen) => setOpen(isOpen ? "sort" : null)}
          guide="settings.users.sort-btn"
          panelGuide="settings.users.sort-panel"
        />
        <span className="flex-1" />
        {canInvite && (
          <Button onClick={onInvite} {...guideId("settings.users.invite-btn")}>
            {inviteLabel}
          </Button>
        )}
      </ListFilterBar>
      <UserFilterPanel
        anchorRef={filterRef}
        open={open === "filter"}
        onClose={() => setOpen(null)}
        applied={filters}
        onApply={setFilters}
        saved={saved}
        roles={roles}
      />
      <TableFrame
        list={roster}
        columns={6}
        isEmpty={shown.length === 0}
        loadError={translate("settings.users.loadError")}
        empty={<ListNotice title={translate(`settings.users.${emptyText}`)} />}
        heads={
          <>
            {header("name", translate("settings.users.colUser"))}
            <TableHeadCell className="w-44">{translate("settings.users.colRole")}</TableHeadCell>
            <TableHeadCell className="w-32.5">{translate("settings.users.colBranch")}</TableHeadCell>
            {header("lastActive", translate("settings.users.colLastActive"), 110)}
            {header("status", translate("settings.users.colStatus"), 104)}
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
