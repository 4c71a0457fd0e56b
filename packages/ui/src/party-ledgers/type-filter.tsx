import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { LEDGER_TYPE_FILTERS, type LedgerTypeFilterValue } from "./statement.ts";
import type { SupplierLedgerTypeFilter } from "./supplier-statement.ts";

interface TypeFilterProps<Filter extends string> {
  value: Filter | null;
  onChange: (value: Filter) => void;
  guide: string;
}

export const CUSTOMER_LEDGER_KINDS = LEDGER_TYPE_FILTERS.map((value) => ({
  value,
  label: translate(`ledger.filter.${value}`),
}));

export const supplierLedgerKinds = <Filter extends SupplierLedgerTypeFilter>(filters: readonly Filter[]) =>
  filters.map((value) => ({ value, label: kindLabel(value) }));

const kindLabel = (kind: SupplierLedgerTypeFilter) => translate(`ledger.supplier.filter.${kind}`);

/** Which rows of a customer's statement are shown. */
export const CustomerTypeFilter = (props: TypeFilterProps<LedgerTypeFilterValue>) => (
  <TypeFilter {...props} options={CUSTOMER_LEDGER_KINDS} />
);

/** Which rows of a supplier's statement are shown. */
export const SupplierTypeFilter = <Filter extends SupplierLedgerTypeFilter>({
  filters,
  ...props
}: TypeFilterProps<Filter> & { filters: readonly Filter[] }) => (
  <TypeFilter {...props} options={supplierLedgerKinds(filters)} />
);

export const TypeFilter = <Filter extends string>({
  guide,
  ...props
}: TypeFilterProps<Filter> & { options: readonly { value: Filter; label: string }[] }) => (
  <SegmentedControl
    {...props}
    size="sm"
    className="self-center"
    ariaLabel={translate("ledger.filter.label")}
    {...guideId(guide)}
  />
);
