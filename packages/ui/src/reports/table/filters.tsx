/*
 * Builds the filter button of a table report and the toolbar pieces beside it. What the report
 * takes is read once from its spec, which decides whether the button appears and which rows its
 * panel holds. Rows work on a draft: each shows its part of it and reports a change through
 * choose, while the saved filters stay with the controls handed in by the screen.
 */
import { STOCK_REASONS, type StockReason } from "#shared/commerce/stock.ts";
import { type ReportFilterSpec, reportFilters } from "#shared/reports/report-ids.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ToolbarSelect } from "../frame/controls.tsx";
import { PARTY_FILTERS, type ReportFilters } from "./filter-details.ts";

/**
 * The starting value for the screen's saved filters, in which no party is picked.
 */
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
  // The keys alone decide this. Statuses add a row to the panel but do not bring up the button by
  // themselves.
  if (spec.keys.length === 0) return null;
  return (
    <FilterButton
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

/**
 * Takes spec out of the props so that the rest, draft and choose, can be handed on whole to
 * StatusRow. Each row sends a change with just its own key, such as customerIds, and leaves
 * merging it into the draft to choose.
 */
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
        guide={`reports.table.filter-${name}`}
      />
    ))}
    {spec.statuses && <StatusRow {...row} statuses={spec.statuses} />}
  </>
);

function StatusRow({ draft, choose, statuses }: FilterRowsProps & { statuses: readonly string[] }) {
  // The text of the closed row is looked up here as well. A draft status that is not in the list
  // finds no label and is shown as it stands.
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

const ALL_MOVEMENTS = "all";

/** In the place of the dates: such a report knows only how things stand now. */
export const AsOfToday = () => (
  <span className="inline-flex h-7 items-center gap-1.5 px-2 text-label text-ink-3">
    <Icon name="calendar" />
    {translate("reports.table.asOfToday")}
  </span>
);

interface MovementTypeSelectProps {
  value: StockReason | null;
  onChange: (reason: StockReason | null) => void;
}

/**
 * The select speaks in strings and the caller in StockReason or null. A null value goes in as
 * "all", which is also the resting value; when "all" is chosen, find meets no such reason and null
 * goes out. The lookup also gives the chosen string its StockReason type without a cast.
 */
export const MovementTypeSelect = ({ value, onChange }: MovementTypeSelectProps) => (
  <ToolbarSelect
    label={translate("words.type")}
    value={value ?? ALL_MOVEMENTS}
    resting={ALL_MOVEMENTS}
    options={[
      { value: ALL_MOVEMENTS, label: translate("reports.table.allTypes") },
      ...STOCK_REASONS.map((reason) => ({
        value: reason,
        label: translate(`reports.movementType.${reason}`),
      })),
    ]}
    onChange={(chosen) => onChange(STOCK_REASONS.find((reason) => reason === chosen) ?? null)}
    guide="reports.table.movement-type"
  />
);
