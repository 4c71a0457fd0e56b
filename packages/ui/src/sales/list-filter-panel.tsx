import type { RefObject } from "react";
import { useCustomerList } from "#ui/data/customers.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { optionLabel, selectedCountText, toggleListValue } from "./bills/filters.ts";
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
  const customers = useCustomerList({}).data?.pages[0]?.items ?? [];
  const people = useStaffMemberOptions(open);

  const anyOf = (
    field: "customerIds" | "createdByIds",
    id: string,
    label: string,
    items: readonly { id: string; name: string }[],
    [searchPlaceholder, noneLabel]: readonly [string, string],
  ) => (
    <FilterRow
      id={id}
      label={label}
      value={selectedCountText(draft[field].length)}
      isSet={draft[field].length > 0}
      guide={`${guide}.filter-row-${id}`}
    >
      <MultiSelectList
        items={items}
        selected={draft[field]}
        onToggle={(chosen) => choose({ [field]: toggleListValue(draft[field], chosen) })}
        searchPlaceholder={searchPlaceholder}
        noneLabel={noneLabel}
        guide={`${guide}.filter-multi-${id}`}
      />
    </FilterRow>
  );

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
      {anyOf("customerIds", "customer", translate("billing.pos.customer"), customers, [
        translate("billing.bills.filterSearchCustomers"),
        translate("billing.bills.filterNoCustomers"),
      ])}
      {anyOf("createdByIds", "created-by", translate("common.filters.createdBy"), people, [
        translate("common.filters.searchPeople"),
        translate("common.filters.noPeople"),
      ])}
    </FilterPanel>
  );
}
