import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { LEDGER_TYPE_FILTERS, type LedgerTypeFilterValue } from "./statement.ts";
import type { SupplierLedgerTypeFilter } from "./supplier-statement.ts";

interface TypeFilterProps<Filter extends string> {
  value: Filter;
  onChange: (value: Filter) => void;
  guide: string;
}

/** Which rows of a customer's statement are shown. */
export const CustomerTypeFilter = (props: TypeFilterProps<LedgerTypeFilterValue>) => (
  <TypeFilter
    {...props}
    options={LEDGER_TYPE_FILTERS.map((value) => ({ value, label: translate(`ledger.filter.${value}`) }))}
  />
);

interface SupplierTypeFilterProps<Filter extends string> extends TypeFilterProps<Filter> {
  filters: readonly Filter[];
}

/** Which rows of a supplier's statement are shown. */
export const SupplierTypeFilter = <Filter extends SupplierLedgerTypeFilter>({
  filters,
  ...props
}: SupplierTypeFilterProps<Filter>) => (
  <TypeFilter {...props} options={filters.map((value) => ({ value, label: supplierFilterLabel(value) }))} />
);

const supplierFilterLabel = (filter: SupplierLedgerTypeFilter) =>
  translate(`ledger.supplier.filter.${filter}`);

interface TypeFilterOptions<Filter extends string> extends TypeFilterProps<Filter> {
  options: readonly { value: Filter; label: string }[];
}

const TypeFilter = <Filter extends string>({ guide, ...props }: TypeFilterOptions<Filter>) => (
  <SegmentedControl
    {...props}
    size="sm"
    className="self-center"
    ariaLabel={translate("ledger.filter.label")}
    {...guideId(guide)}
  />
);
