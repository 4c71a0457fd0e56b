import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { countFilters, filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { type ListFilterProps, useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { SALESPERSON_FILTER_DEFAULTS, type SalespersonListFilters } from "./columns.ts";

const GUIDE = "salespersons.salesperson-list";

const ALL = { value: "all", label: translate("salespersons.filter.all") } as const;
const STATUSES = [
  ALL,
  { value: "active", label: translate("salespersons.form.statusActive"), dot: "var(--success-ink)" },
  { value: "inactive", label: translate("salespersons.form.statusInactive"), dot: "var(--ink-3)" },
] as const;

type Plans = readonly CommissionPlanResponse[];

export const salespersonFilterNames = (filters: SalespersonListFilters, plans: Plans): NamedFilter[] => [
  [translate("salespersons.filter.status"), chosenLabel(STATUSES, filters.status)],
  [translate("salespersons.filter.plan"), plans.find(({ id }) => id === filters.planId)?.name],
];

interface SalespersonFilterPanelProps extends ListFilterProps<SalespersonListFilters> {
  plans: Plans;
}

export function SalespersonFilterPanel(props: SalespersonFilterPanelProps) {
  const { anchorRef, open, onClose, filters, onApply, saved, plans } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: SALESPERSON_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("salespersons.filter.title")}
      applyLabel={translate("salespersons.filter.apply")}
      activeCount={countFilters(draft)}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      save={filterSaveState(saved, draft)}
    >
      <PickOneRow
        id="status"
        label={translate("salespersons.filter.status")}
        options={STATUSES}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={GUIDE}
      />
      <PickOneRow
        id="plan"
        label={translate("salespersons.filter.plan")}
        options={[ALL, ...plans.map(({ id, name }) => ({ value: id, label: name }))]}
        chosen={draft.planId}
        onChange={(planId) => choose({ planId })}
        guide={GUIDE}
      />
    </FilterPanel>
  );
}
