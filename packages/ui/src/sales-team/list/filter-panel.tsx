import type { RefObject } from "react";
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import {
  countSalespersonFilters,
  SALESPERSON_FILTER_DEFAULTS,
  type SalespersonListFilters,
} from "./columns.ts";

const GUIDE = "salespersons.salesperson-list";

interface SalespersonFilterPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  filters: SalespersonListFilters;
  onApply: (filters: SalespersonListFilters) => void;
  saved: SavedFilters<SalespersonListFilters>;
  plans: readonly CommissionPlanResponse[];
}

export function SalespersonFilterPanel(props: SalespersonFilterPanelProps) {
  const { anchorRef, open, onClose, filters, onApply, saved, plans } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: SALESPERSON_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  const all = { value: "all", label: translate("salespersons.filter.all") } as const;
  const statuses = [
    all,
    { value: "active", label: translate("salespersons.form.statusActive"), dot: "var(--success-ink)" },
    { value: "inactive", label: translate("salespersons.form.statusInactive"), dot: "var(--ink-3)" },
  ] as const;
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("salespersons.filter.title")}
      applyLabel={translate("salespersons.filter.apply")}
      activeCount={countSalespersonFilters(draft)}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      save={filterSaveState(saved, draft)}
    >
      <FilterRow
        id="status"
        label={translate("salespersons.filter.status")}
        value={statuses.find(({ value }) => value === draft.status)?.label ?? all.label}
        isSet={draft.status !== "all"}
        guide={`${GUIDE}.filter-row-status`}
      >
        <OptionChips
          options={statuses}
          selected={draft.status}
          onSelect={(status) => choose({ status })}
          guide={`${GUIDE}.filter-chips-status`}
        />
      </FilterRow>
      <FilterRow
        id="plan"
        label={translate("salespersons.filter.plan")}
        value={plans.find(({ id }) => id === draft.planId)?.name ?? all.label}
        isSet={draft.planId !== "all"}
        guide={`${GUIDE}.filter-row-plan`}
      >
        <OptionChips
          options={[all, ...plans.map(({ id, name }) => ({ value: id, label: name }))]}
          selected={draft.planId}
          onSelect={(planId) => choose({ planId })}
          guide={`${GUIDE}.filter-chips-plan`}
        />
      </FilterRow>
    </FilterPanel>
  );
}
