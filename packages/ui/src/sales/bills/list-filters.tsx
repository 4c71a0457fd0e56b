/*
 * Draws the filter panel for bills, one row for each thing they can be narrowed by.
 * useListFilterDraft holds the choices as a draft; each row reads its value from there and reports
 * a change through choose as a patch of just its own field. Single choices go through the local
 * oneOf helper, while customers, salespeople and creators use rows that hold lists of ids.
 */
import { SALESPERSON_CHOICES } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { CreatedByRow, CustomersRow } from "../list-filter-panel.tsx";
import {
  BILL_DUE_OPTIONS,
  BILL_FILTER_EMPTY,
  BILL_PAYMENT_STATUS_OPTIONS,
  BILL_PAYMENT_TYPE_OPTIONS,
  BILL_STATUS_TABS,
  type BillFilter,
} from "./filters.ts";
import { useInvoiceSeriesFilter } from "./series-filter.ts";

/**
 * Leaves out the fields that hold id lists, since PickOneRow takes a single chosen value. A new
 * list field in BillFilter must be excluded here as well.
 */
type OneOfFilter = Exclude<keyof BillFilter, "customerIds" | "salespersonIds" | "createdByIds">;

/** What the bills can be narrowed by; drawn while it is open. */
export function BillFilters(props: ListFilterProps<BillFilter>) {
  // The empty filter given here has status "all", unlike the defaults, which keep to finalized
  // bills.
  const { draft, choose, panel } = useListFilterDraft(props, { empty: BILL_FILTER_EMPTY });
  // Read on every render, even when the series row stays hidden, because a hook may not depend on
  // a condition.
  const series = useInvoiceSeriesFilter();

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

  // oneOf is called as a function and not used as a component. It is made anew at each render, so
  // as a component it would count as a new type each time and React would remount its rows. The
  // series row comes last and is drawn only when series.show is set.
  return (
    <FilterPanel {...panel} guide="billing.bills.filter-panel">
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
      <CustomersRow draft={draft} choose={choose} guide="billing.bills" />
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
      <CreatedByRow draft={draft} choose={choose} guide="billing.bills" />
      {series.show && oneOf("invoiceSeries", "series", translate("invoiceSeries.series"), series.options)}
    </FilterPanel>
  );
}
