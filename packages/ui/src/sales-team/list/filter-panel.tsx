/*
 * Draws the panel that narrows the list of salespersons by status and commission plan, and turns
 * the same filters into label and value pairs for an export. The panel works on a draft from
 * useListFilterDraft: each row reads its own field of the draft and hands choose a patch with that
 * field alone. The plans come from the caller and serve both as options and as the source of
 * names.
 */
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { SALESPERSON_FILTER_DEFAULTS, type SalespersonListFilters } from "./columns.ts";

const GUIDE = "salespersons.salesperson-list";

/**
 * Both rows offer this choice, so in the plan row the word "all" stands among plan ids.
 */
const ALL = { value: "all", label: translate("salespersons.filter.all") } as const;
const STATUSES = [
  ALL,
  { value: "active", label: translate("salespersons.form.statusActive"), dot: "var(--success-ink)" },
  { value: "inactive", label: translate("salespersons.form.statusInactive"), dot: "var(--ink-3)" },
] as const;

type Plans = readonly CommissionPlanResponse[];

/**
 * A planId that matches no plan, as "all" does, gives undefined in place of a name; the pair
 * itself stays in the result, so there are two pairs whatever is chosen.
 */
export const salespersonFilterNames = (filters: SalespersonListFilters, plans: Plans): NamedFilter[] => [
  [translate("salespersons.filter.status"), chosenLabel(STATUSES, filters.status)],
  [translate("salespersons.filter.plan"), plans.find(({ id }) => id === filters.planId)?.name],
];

interface SalespersonFilterPanelProps extends ListFilterProps<SalespersonListFilters> {
  plans: Plans;
}

export function SalespersonFilterPanel(props: SalespersonFilterPanelProps) {
  const { draft, choose, panel } = useListFilterDraft(props, { empty: SALESPERSON_FILTER_DEFAULTS });
  return (
    <FilterPanel
      {...panel}
      title={translate("salespersons.filter.title")}
      applyLabel={translate("salespersons.filter.apply")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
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
        options={[ALL, ...props.plans.map(({ id, name }) => ({ value: id, label: name }))]}
        chosen={draft.planId}
        onChange={(planId) => choose({ planId })}
        guide={GUIDE}
      />
    </FilterPanel>
  );
}
