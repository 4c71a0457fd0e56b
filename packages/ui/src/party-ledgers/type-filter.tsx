import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { LEDGER_TYPE_FILTERS } from "./statement.ts";
import type { SupplierLedgerTypeFilter } from "./supplier-statement.ts";

export const CUSTOMER_LEDGER_KINDS = LEDGER_TYPE_FILTERS.map((value) => ({
  value,
  label: translate(`ledger.filter.${value}`),
}));

export const supplierLedgerKinds = <Filter extends SupplierLedgerTypeFilter>(filters: readonly Filter[]) =>
  filters.map((value) => ({ value, label: kindLabel(value) }));

const kindLabel = (kind: SupplierLedgerTypeFilter) => translate(`ledger.supplier.filter.${kind}`);

interface TypeFilterProps<Kind extends string> {
  options: readonly { value: Kind; label: string }[];
  value: Kind | null;
  onChange: (value: Kind) => void;
  guide: string;
}

/** Which rows of a statement are shown. */
export const TypeFilter = <Kind extends string>({ guide, ...props }: TypeFilterProps<Kind>) => (
  <SegmentedControl
    {...props}
    size="sm"
    className="self-center"
    ariaLabel={translate("ledger.filter.label")}
    guide={guide}
  />
);
