import { type ReportFilterSpec, reportFilters } from "#shared/reports/report-ids.ts";
import { useCustomerList } from "#ui/data/customers.ts";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { useSupplierList } from "#ui/data/suppliers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { ReportFilterButton } from "../frame/filter-button.tsx";
import { IdsFilterRow } from "../frame/ids-filter-row.tsx";

export interface ReportFilters {
  customerIds: string[];
  supplierIds: string[];
  salespersonIds: string[];
  status: string;
}

export const EMPTY_REPORT_FILTERS: ReportFilters = {
  customerIds: [],
  supplierIds: [],
  salespersonIds: [],
  status: "",
};

const reportFilterCount = (filters: ReportFilters) =>
  Object.values(filters).filter(({ length }) => length > 0).length;

interface TableFilterButtonProps {
  reportId: string;
  controls: ReturnType<typeof useSavedFilters<ReportFilters>>;
  onApplied: () => void;
}

/** Nothing for a report that takes no filters. */
export function TableFilterButton({ reportId, controls, onApplied }: TableFilterButtonProps) {
  const spec = reportFilters(reportId);
  if (spec.keys.length === 0) return null;
  return (
    <ReportFilterButton
      controls={controls}
      countOf={reportFilterCount}
      onApplied={onApplied}
      guide="reports.table.filter"
      rows={(draft, choose) => <FilterRows spec={spec} draft={draft} choose={choose} />}
    />
  );
}

interface FilterRowsProps {
  draft: ReportFilters;
  choose: (change: Partial<ReportFilters>) => void;
}

const FilterRows = ({ spec, ...row }: FilterRowsProps & { spec: ReportFilterSpec }) => (
  <>
    {spec.keys.includes("customerIds") && <CustomerRow {...row} />}
    {spec.keys.includes("supplierIds") && <SupplierRow {...row} />}
    {spec.keys.includes("salespersonIds") && <SalespersonRow {...row} />}
    {spec.statuses && <StatusRow {...row} statuses={spec.statuses} />}
  </>
);

function CustomerRow({ draft, choose }: FilterRowsProps) {
  return (
    <IdsFilterRow
      id="customerIds"
      label={translate("reports.filter.customer")}
      searchLabel={translate("reports.filter.searchCustomers")}
      items={useCustomerList({}).data?.pages[0]?.items ?? []}
      chosen={draft.customerIds}
      onChange={(customerIds) => choose({ customerIds })}
      guide="reports.table.filter-customer"
    />
  );
}

function SupplierRow({ draft, choose }: FilterRowsProps) {
  return (
    <IdsFilterRow
      id="supplierIds"
      label={translate("reports.filter.supplier")}
      searchLabel={translate("reports.filter.searchSuppliers")}
      items={useSupplierList({}).data?.pages[0]?.items ?? []}
      chosen={draft.supplierIds}
      onChange={(supplierIds) => choose({ supplierIds })}
      guide="reports.table.filter-supplier"
    />
  );
}

function SalespersonRow({ draft, choose }: FilterRowsProps) {
  return (
    <IdsFilterRow
      id="salespersonIds"
      label={translate("reports.filter.salesperson")}
      searchLabel={translate("reports.filter.searchSalespersons")}
      items={useSalespersonList({ sort: "name", order: "asc" }).data?.pages[0]?.items ?? []}
      chosen={draft.salespersonIds}
      onChange={(salespersonIds) => choose({ salespersonIds })}
      guide="reports.table.filter-salesperson"
    />
  );
}

function StatusRow({ draft, choose, statuses }: FilterRowsProps & { statuses: readonly string[] }) {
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
