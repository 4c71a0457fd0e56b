import { RECEIPT_PAYMENT_STATUSES } from "#shared/commerce/purchase-orders.ts";
import { SUPPLIER_CHOICES, useChosen } from "#ui/data/choices.ts";
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { RECEIPT_PAYMENT_STATUS_LABELS } from "../statuses.ts";
import { PURCHASES_FILTER_DEFAULTS, type PurchasesFilters } from "./columns.ts";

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

export const purchasesFilterNames = (filters: PurchasesFilters): NamedFilter[] => [
  [translate("purchases.filter.source"), chosenLabel(SOURCES, filters.source)],
  [translate("purchases.filter.payment"), chosenLabel(PAYMENTS, filters.payment)],
  [translate("purchases.filter.supplier"), SUPPLIER_CHOICES, filters.supplierIds],
];

export function PurchasesFilterPanel(props: ListFilterProps<PurchasesFilters>) {
  const { draft, choose, panel } = useListFilterDraft(props, { empty: PURCHASES_FILTER_DEFAULTS });
  const { supplierIds } = draft;
  const [supplier] = useChosen(SUPPLIER_CHOICES, supplierIds).chosen;
  return (
    <FilterPanel {...panel} title={translate("purchases.filterTitle")} guide={`${GUIDE}.filter-panel`}>
      <PickOneRow
        id="source"
        label={translate("purchases.filter.source")}
        options={SOURCES}
        chosen={draft.source}
        onChange={(source) => choose({ source })}
        guide={GUIDE}
      />
      <PickOneRow
        id="payment"
        label={translate("purchases.filter.payment")}
        options={PAYMENTS}
        chosen={draft.payment}
        onChange={(payment) => choose({ payment })}
        guide={GUIDE}
      />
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
