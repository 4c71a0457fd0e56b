/*
 * Draws the filter panel for users, with rows for role, branch and status. The rows read from the
 * draft that useListFilterDraft keeps, and each passes its own field to choose as a partial
 * change. The branch row is inert and only holds a note.
 */
import { MEMBER_STATUSES, type RoleResponse } from "#shared/staff/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { EMPTY_USER_FILTER, type UserFilter } from "./team-list.ts";
import { STATUS_DOTS } from "./user-row.tsx";

const GUIDE = "settings.users";
/**
 * Translated once, when the module loads. Serves both as the first status option and as the fixed
 * value of the branch row.
 */
const ALL = translate("settings.users.filter.all");
/**
 * "all" comes first and has no dot; the rest follow the order of MEMBER_STATUSES.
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
 * Roles only feed the role row; all other props go to the draft hook untouched.
 */
export function UserFilterPanel({ roles, ...list }: UserFilterPanelProps) {
  // EMPTY_USER_FILTER tells the hook what unfiltered means: no role ids and the status "all".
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
