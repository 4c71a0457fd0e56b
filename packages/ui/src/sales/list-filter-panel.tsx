import { CUSTOMER_CHOICES } from "#ui/data/choices.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { countFilters, filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { type ListFilterProps, useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { LIST_FILTER_EMPTY, type ListFilter, type StatusOptions } from "./list-filter.ts";

interface ListFilterPanelProps<Status extends string> extends ListFilterProps<ListFilter<Status>> {
  statuses: StatusOptions<Status>;
  title?: string;
  /** "estimates.estimate-list" */
  guide: string;
}

export function ListFilterPanel<Status extends string>(props: ListFilterPanelProps<Status>) {
  const { anchorRef, open, onClose, filters, onApply, saved, statuses, title, guide } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: LIST_FILTER_EMPTY,
    onApply,
    onClose,
  });
  const people = useStaffMemberOptions(open);

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={title}
      activeCount={countFilters(draft)}
      guide={`${guide}.filter-panel`}
      save={filterSaveState(saved, draft)}
    >
      <PickOneRow
        id="status"
        label={translate("billing.bills.statusLabel")}
        options={statuses}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={guide}
      />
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
