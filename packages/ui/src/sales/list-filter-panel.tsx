import type { RefObject } from "react";
import { CUSTOMER_CHOICES } from "#ui/data/choices.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { optionLabel } from "./bills/filters.ts";
import type { ListControls } from "./list-controls.ts";
import { activeFilterCount, LIST_FILTER_EMPTY, type StatusOptions } from "./list-filter.ts";

interface ListFilterPanelProps<Status extends string, Sort extends string> {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  controls: ListControls<Status, Sort>;
  statuses: StatusOptions<Status>;
  title?: string;
  /** "estimates.estimate-list" */
  guide: string;
}

export function ListFilterPanel<Status extends string, Sort extends string>(
  props: ListFilterPanelProps<Status, Sort>,
) {
  const { anchorRef, open, onClose, controls, statuses, title, guide } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: controls.filters,
    empty: LIST_FILTER_EMPTY,
    onApply: controls.setFilters,
    onClose,
  });
  const people = useStaffMemberOptions(open);

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={title}
      activeCount={activeFilterCount(draft)}
      guide={`${guide}.filter-panel`}
      save={filterSaveState(controls.saved, draft)}
    >
      <FilterRow
        id="status"
        label={translate("billing.bills.statusLabel")}
        value={optionLabel(statuses, draft.status)}
        isSet={draft.status !== "all"}
        guide={`${guide}.filter-row-status`}
      >
        <OptionChips
          options={statuses}
          selected={draft.status}
          onSelect={(status) => choose({ status })}
          guide={`${guide}.filter-chips-status`}
        />
      </FilterRow>
      <PickManyRow
        id="customer"
        label={translate("billing.pos.customer")}
        source={CUSTOMER_CHOICES}
        chosen={draft.customerIds}
        onChange={(customerIds) => choose({ customerIds })}
        searchLabel={translate("billing.bills.filterSearchCustomers")}
        noneLabel={translate("billing.bills.filterNoCustomers")}
        guide={`${guide}.filter-row-customer`}
        listGuide={`${guide}.filter-multi-customer`}
      />
      <PickManyRow
        id="created-by"
        label={translate("common.filters.createdBy")}
        source={people}
        chosen={draft.createdByIds}
        onChange={(createdByIds) => choose({ createdByIds })}
        searchLabel={translate("common.filters.searchPeople")}
        noneLabel={translate("common.filters.noPeople")}
        guide={`${guide}.filter-row-created-by`}
        listGuide={`${guide}.filter-multi-created-by`}
      />
    </FilterPanel>
  );
}
