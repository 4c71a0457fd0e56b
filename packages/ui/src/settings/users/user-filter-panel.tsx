import type { RefObject } from "react";
import { MEMBER_STATUSES, type RoleResponse } from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { activeUserFilterCount, EMPTY_USER_FILTER, type UserFilter } from "./team-list.ts";
import { STATUS_DOTS } from "./user-row.tsx";

const ALL = translate("settings.users.filter.all");
const STATUSES = [
  { value: "all", label: ALL },
  ...MEMBER_STATUSES.map((value) => ({
    value,
    label: translate(`settings.users.status_${value}`),
    dot: STATUS_DOTS[value],
  })),
] as const;

interface UserFilterPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  applied: UserFilter;
  onApply: (filter: UserFilter) => void;
  saved: SavedFilters<UserFilter>;
  roles: readonly RoleResponse[];
}

export function UserFilterPanel({ applied, onApply, onClose, saved, roles, ...place }: UserFilterPanelProps) {
  const { draft, choose, panel } = useFilterDraft({ applied, empty: EMPTY_USER_FILTER, onApply, onClose });
  const { roleIds, status } = draft;
  return (
    <FilterPanel
      {...place}
      {...panel}
      title={translate("settings.users.filter.title")}
      activeCount={activeUserFilterCount(draft)}
      guide="settings.users.filter-panel"
      initialOpenRow="role"
      save={filterSaveState(saved, draft)}
    >
      <FilterRow
        id="role"
        label={translate("settings.users.colRole")}
        value={roleIds.length > 0 ? `${roleIds.length} ${translate("common.filters.selectedCount")}` : ALL}
        isSet={roleIds.length > 0}
        guide="settings.users.filter-row-role"
      >
        <MultiSelectList
          items={roles}
          selected={roleIds}
          onToggle={(id) =>
            choose({
              roleIds: roleIds.includes(id) ? roleIds.filter((other) => other !== id) : [...roleIds, id],
            })
          }
          searchPlaceholder={translate("settings.users.filter.searchRoles")}
          noneLabel={translate("settings.users.filter.allRoles")}
          guide="settings.users.filter-role-search"
        />
      </FilterRow>
      <FilterRow
        id="branch"
        label={translate("settings.users.colBranch")}
        value={ALL}
        isSet={false}
        inert
        guide="settings.users.filter-row-branch"
      >
        <p className="text-label text-ink-3">{translate("settings.users.filter.branchLater")}</p>
      </FilterRow>
      <FilterRow
        id="status"
        label={translate("settings.users.colStatus")}
        value={STATUSES.find(({ value }) => value === status)?.label ?? ALL}
        isSet={status !== "all"}
        guide="settings.users.filter-row-status"
      >
        <OptionChips
          options={STATUSES}
          selected={status}
          onSelect={(value) => choose({ status: value })}
          guide="settings.users.filter-chips-status"
        />
      </FilterRow>
    </FilterPanel>
  );
}
