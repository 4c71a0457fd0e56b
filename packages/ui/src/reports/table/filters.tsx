import { type ReportFilterSpec, reportFilters } from "#shared/reports/report-ids.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { PARTY_FILTERS, type ReportFilters } from "./filter-details.ts";

export const EMPTY_REPORT_FILTERS: ReportFilters = {
  customerIds: [],
  supplierIds: [],
  salespersonIds: [],
  status: "",
};

interface TableFilterButtonProps {
  reportId: string;
  controls: ReturnType<typeof useSavedFilters<ReportFilters>>;
}

/** Nothing for a report that takes no filters. */
export function TableFilterButton({ reportId, controls }: TableFilterButtonProps) {
  const spec = reportFilters(reportId);
  if (spec.keys.length === 0) return null;
  return (
    <FilterButton
      label={translate("reports.filter.button")}
      controls={controls}
      guide="reports.table.filter"
      rows={(draft, choose) => <FilterRows spec={spec} draft={draft} choose={choose} />}
    />
  );
}

interface FilterRowsProps {
  draft: ReportFilters;
  choose: (change: Partial<ReportFilters>) => void;
}

const FilterRows = ({ spec, ...row }: FilterRowsProps & { spec: ReportFilterSpec }) => (
  <>
    {PARTY_FILTERS.filter(({ key }) => spec.keys.includes(key)).map(({ key, name, searchLabel, source }) => (
      <PickManyRow
        key={key}
        id={key}
        label={translate(`reports.filter.${name}`)}
        source={source}
        chosen={row.draft[key]}
        onChange={(ids) => row.choose({ [key]: ids })}
        searchLabel={translate(`reports.filter.${searchLabel}`)}
        noneLabel={translate("reports.filter.none")}
        guide={`reports.table.filter-${name}`}
      />
    ))}
    {spec.statuses && <StatusRow {...row} statuses={spec.statuses} />}
  </>
);

function StatusRow({ draft, choose, statuses }: FilterRowsProps & { statuses: readonly string[] }) {
  const options = [
    { value: "", label: translate("common.filters.all") },
    ...statuses.map((status) => ({ value: status, label: translate(`reports.status.${status}`) })),
  ];
  return (
    <FilterRow
      id="status"
      label={translate("reports.filter.status")}
      value={options.find(({ value }) => value === draft.status)?.label ?? draft.status}
      isSet={draft.status !== ""}
      guide="reports.table.filter-status"
    >
      <OptionChips
        options={options}
        selected={draft.status}
        onSelect={(status) => choose({ status })}
        guide="reports.table.filter-status-chips"
      />
    </FilterRow>
  );
}
