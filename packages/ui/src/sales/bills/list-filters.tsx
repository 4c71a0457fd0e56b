import type { RefObject } from "react";
import { useCustomerList } from "#ui/data/customers.ts";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import {
  activeBillFilterCount,
  BILL_DUE_OPTIONS,
  BILL_FILTER_EMPTY,
  BILL_PAYMENT_STATUS_OPTIONS,
  BILL_PAYMENT_TYPE_OPTIONS,
  BILL_STATUS_TABS,
  type BillFilter,
  type FilterOption,
  optionLabel,
  selectedCountText,
  toggleListValue,
} from "./filters.ts";
import { useInvoiceSeriesFilter } from "./series-filter.ts";

interface BillFiltersProps {
  anchorRef: RefObject<HTMLElement | null>;
  onClose: () => void;
  filters: BillFilter;
  onApply: (filters: BillFilter) => void;
  saved: SavedFilters<BillFilter>;
}

type ListFilter = "customerIds" | "salespersonIds" | "createdByIds";

/** What the bills can be narrowed by; drawn while it is open. */
export function BillFilters({ anchorRef, onClose, filters, onApply, saved }: BillFiltersProps) {
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: BILL_FILTER_EMPTY,
    onApply,
    onClose,
  });
  const series = useInvoiceSeriesFilter();
  const customers = useCustomerList({}).data?.pages.flatMap(({ items }) => items) ?? [];
  const salespersons = useSalespersonList().data?.pages.flatMap(({ items }) => items) ?? [];
  const people = useStaffMemberOptions(true);

  /** A row with one choice out of a few. */
  const oneOf = <Name extends Exclude<keyof BillFilter, ListFilter>>(
    name: Name,
    id: string,
    label: string,
    options: readonly FilterOption<BillFilter[Name]>[],
  ) => (
    <FilterRow
      id={id}
      label={label}
      value={optionLabel(options, draft[name])}
      isSet={draft[name] !== "all"}
      guide={`billing.bills.filter-row-${id}`}
    >
      <OptionChips
        options={options}
        selected={draft[name]}
        onSelect={(value) => choose({ [name]: value })}
        guide={`billing.bills.filter-chips-${id}`}
      />
    </FilterRow>
  );

  /** A row with any number of people. */
  const anyOf = (
    name: ListFilter,
    id: string,
    label: string,
    items: readonly { id: string; name: string }[],
    [searchPlaceholder, noneLabel]: readonly [string, string],
  ) => (
    <FilterRow
      id={id}
      label={label}
      value={selectedCountText(draft[name].length)}
      isSet={draft[name].length > 0}
      guide={`billing.bills.filter-row-${id}`}
    >
      <MultiSelectList
        items={items}
        selected={draft[name]}
        onToggle={(chosen) => choose({ [name]: toggleListValue(draft[name], chosen) })}
        searchPlaceholder={searchPlaceholder}
        noneLabel={noneLabel}
        guide={`billing.bills.filter-multi-${id}`}
      />
    </FilterRow>
  );

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open
      {...panel}
      activeCount={activeBillFilterCount(draft)}
      guide="billing.bills.filter-panel"
      save={filterSaveState(saved, draft)}
    >
      {oneOf("status", "status", translate("billing.bills.colStatus"), BILL_STATUS_TABS)}
      {oneOf(
        "paymentStatus",
        "payment-status",
        translate("billing.bills.filterPaymentStatus"),
        BILL_PAYMENT_STATUS_OPTIONS,
      )}
      {oneOf(
        "paymentType",
        "payment-type",
        translate("billing.bills.filterPaymentType"),
        BILL_PAYMENT_TYPE_OPTIONS,
      )}
      {oneOf("dueBand", "due", translate("billing.bills.filterDueAmount"), BILL_DUE_OPTIONS)}
      {anyOf("customerIds", "customer", translate("billing.bills.colCustomer"), customers, [
        translate("billing.bills.filterSearchCustomers"),
        translate("billing.bills.filterNoCustomers"),
      ])}
      {anyOf("salespersonIds", "salesperson", translate("billing.bills.colSalesperson"), salespersons, [
        translate("billing.bills.filterSearchSalespersons"),
        translate("billing.bills.filterNoSalespersons"),
      ])}
      {anyOf("createdByIds", "created-by", translate("common.filters.createdBy"), people, [
        translate("common.filters.searchPeople"),
        translate("common.filters.noPeople"),
      ])}
      {series.show && oneOf("invoiceSeries", "series", translate("invoiceSeries.series"), series.options)}
    </FilterPanel>
  );
}
