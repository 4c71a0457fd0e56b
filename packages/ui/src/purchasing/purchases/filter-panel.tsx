import { RECEIPT_PAYMENT_STATUSES } from "#shared/commerce/purchase-orders.ts";
import { SUPPLIER_CHOICES, useChosen } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import type { FilterPanelPlace } from "../list-toolbar.tsx";
import { RECEIPT_PAYMENT_STATUS_LABELS } from "../statuses.ts";
import { countPurchasesFilters, PURCHASES_FILTER_DEFAULTS, type PurchasesFilters } from "./columns.ts";

const GUIDE = "purchasing.purchases";

const SOURCES = [
  { value: "all", label: translate("purchases.filter.sourceAll") },
  { value: "ordered", label: translate("purchases.filter.sourceOrdered") },
  { value: "direct", label: translate("purchases.filter.sourceDirect") },
] as const;

const PAYMENTS = [
  { value: "all" as const, label: translate("common.filters.all") },
  ...RECEIPT_PAYMENT_STATUSES.map((value) => ({
    value,
    label: translate(RECEIPT_PAYMENT_STATUS_LABELS[value].labelKey),
  })),
];

interface PurchasesFilterPanelProps extends FilterPanelPlace {
  filters: PurchasesFilters;
  saved: SavedFilters<PurchasesFilters>;
  onApply: (filters: PurchasesFilters) => void;
}

export function PurchasesFilterPanel(props: PurchasesFilterPanelProps) {
  const { anchorRef, open, onClose, filters, saved, onApply } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: PURCHASES_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  const { source, payment, supplierIds } = draft;
  const [supplier] = useChosen(SUPPLIER_CHOICES, supplierIds).chosen;
  const all = translate("common.filters.all");
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("purchases.filterTitle")}
      activeCount={countPurchasesFilters(draft)}
      guide={`${GUIDE}.filter-panel`}
      save={filterSaveState(saved, draft)}
    >
      <FilterRow
        id="source"
        label={translate("purchases.filter.source")}
        value={SOURCES.find(({ value }) => value === source)?.label ?? all}
        isSet={source !== "all"}
        guide={`${GUIDE}.filter-row-source`}
      >
        <OptionChips
          options={SOURCES}
          selected={source}
          onSelect={(chosen) => choose({ source: chosen })}
          guide={`${GUIDE}.filter-chips-source`}
        />
      </FilterRow>
      <FilterRow
        id="payment"
        label={translate("purchases.filter.payment")}
        value={PAYMENTS.find(({ value }) => value === payment)?.label ?? all}
        isSet={payment !== "all"}
        guide={`${GUIDE}.filter-row-payment`}
      >
        <OptionChips
          options={PAYMENTS}
          selected={payment}
          onSelect={(chosen) => choose({ payment: chosen })}
          guide={`${GUIDE}.filter-chips-payment`}
        />
      </FilterRow>
      <PickManyRow
        id="supplier"
        label={translate("purchases.filter.supplier")}
        value={supplier?.name}
        source={SUPPLIER_CHOICES}
        chosen={supplierIds}
        // The server narrows to one supplier at a time.
        onChange={(ids) => choose({ supplierIds: ids.slice(-1) })}
        searchLabel={translate("purchasing.filter.searchSuppliers")}
        noneLabel={translate("purchasing.filter.noSuppliers")}
        guide={`${GUIDE}.filter-row-supplier`}
        listGuide={`${GUIDE}.filter-multi-supplier`}
      />
    </FilterPanel>
  );
}
