import { CUSTOMER_CHOICES, SALESPERSON_CHOICES } from "#ui/data/choices.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { countFilters, filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { type ListFilterProps, useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import {
  BILL_DUE_OPTIONS,
  BILL_FILTER_EMPTY,
  BILL_PAYMENT_STATUS_OPTIONS,
  BILL_PAYMENT_TYPE_OPTIONS,
  BILL_STATUS_TABS,
  type BillFilter,
} from "./filters.ts";
import { useInvoiceSeriesFilter } from "./series-filter.ts";

type OneOfFilter = Exclude<keyof BillFilter, "customerIds" | "salespersonIds" | "createdByIds">;

/** What the bills can be narrowed by; drawn while it is open. */
export function BillFilters(props: ListFilterProps<BillFilter>) {
  const { anchorRef, onClose, filters, onApply, saved } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: BILL_FILTER_EMPTY,
    onApply,
    onClose,
  });
  const series = useInvoiceSeriesFilter();
  const people = useStaffMemberOptions(true);

  /** A row with one choice out of a few. */
  const oneOf = <Name extends OneOfFilter>(
    name: Name,
    id: string,
    label: string,
    options: readonly ChipOption<BillFilter[Name]>[],
  ) => (
    <PickOneRow
      id={id}
      label={label}
      options={options}
      chosen={draft[name]}
      onChange={(value) => choose({ [name]: value })}
      guide="billing.bills"
    />
  );

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open
      {...panel}
      activeCount={countFilters(draft)}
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
      <PickManyRow
        id="customer"
        label={translate("billing.bills.colCustomer")}
        source={CUSTOMER_CHOICES}
        chosen={draft.customerIds}
        onChange={(customerIds) => choose({ customerIds })}
        searchLabel={translate("billing.bills.filterSearchCustomers")}
        noneLabel={translate("billing.bills.filterNoCustomers")}
        guide="billing.bills.filter-row-customer"
        listGuide="billing.bills.filter-multi-customer"
      />
      <PickManyRow
        id="salesperson"
        label={translate("billing.bills.colSalesperson")}
        source={SALESPERSON_CHOICES}
        chosen={draft.salespersonIds}
        onChange={(salespersonIds) => choose({ salespersonIds })}
        searchLabel={translate("billing.bills.filterSearchSalespersons")}
        noneLabel={translate("billing.bills.filterNoSalespersons")}
        guide="billing.bills.filter-row-salesperson"
        listGuide="billing.bills.filter-multi-salesperson"
      />
      <PickManyRow
        id="created-by"
        label={translate("common.filters.createdBy")}
        source={people}
        chosen={draft.createdByIds}
        onChange={(createdByIds) => choose({ createdByIds })}
        searchLabel={translate("common.filters.searchPeople")}
        noneLabel={translate("common.filters.noPeople")}
        guide="billing.bills.filter-row-created-by"
        listGuide="billing.bills.filter-multi-created-by"
      />
      {series.show && oneOf("invoiceSeries", "series", translate("invoiceSeries.series"), series.options)}
    </FilterPanel>
  );
}
