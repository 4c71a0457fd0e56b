import { PURCHASE_ORDER_STATUSES } from "#shared/commerce/purchase-orders.ts";
import { SUPPLIER_CHOICES, useChosen } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import type { FilterPanelPlace } from "../list-toolbar.tsx";
import { PURCHASE_ORDER_STATUS_LABELS } from "../statuses.ts";
import {
  countOrderFilters,
  PURCHASE_ORDER_FILTER_DEFAULTS,
  type PurchaseOrderListFilters,
} from "./columns.ts";

const GUIDE = "purchasing.purchase-orders";

const STATUS_OPTIONS = [
  { value: "all" as const, label: translate("purchasing.filter.all") },
  ...PURCHASE_ORDER_STATUSES.map((value) => ({
    value,
    label: translate(PURCHASE_ORDER_STATUS_LABELS[value].shortKey),
  })),
];

interface PurchaseOrderFilterPanelProps extends FilterPanelPlace {
  filters: PurchaseOrderListFilters;
  saved: SavedFilters<PurchaseOrderListFilters>;
  onApply: (filters: PurchaseOrderListFilters) => void;
}

export function PurchaseOrderFilterPanel(props: PurchaseOrderFilterPanelProps) {
  const { anchorRef, open, onClose, filters, saved, onApply } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: PURCHASE_ORDER_FILTER_DEFAULTS,
    onApply,
    onClose,
    keepsOnClose: true,
  });
  const { status, supplierIds } = draft;
  const isTooMany = supplierIds.length > 1;
  const all = translate("purchasing.filter.all");
  const [supplier] = useChosen(SUPPLIER_CHOICES, supplierIds).chosen;

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      onApply={() => {
        if (!isTooMany) panel.onApply();
      }}
      applyLabel={translate("purchasing.filter.apply")}
      activeCount={countOrderFilters(draft)}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      save={isTooMany ? undefined : filterSaveState(saved, draft)}
    >
      <FilterRow
        id="status"
        label={translate("purchasing.filter.status")}
        value={STATUS_OPTIONS.find(({ value }) => value === status)?.label ?? all}
        isSet={status !== "all"}
        guide={`${GUIDE}.filter-row-status`}
      >
        <OptionChips
          options={STATUS_OPTIONS}
          selected={status}
          onSelect={(chosen) => choose({ status: chosen })}
          guide={`${GUIDE}.filter-chips-status`}
        />
      </FilterRow>
      <PickManyRow
        id="supplier"
        label={translate("purchasing.filter.supplier")}
        value={isTooMany ? undefined : supplier?.name}
        source={SUPPLIER_CHOICES}
        chosen={supplierIds}
        onChange={(ids) => choose({ supplierIds: ids })}
        searchLabel={translate("purchasing.filter.searchSuppliers")}
        noneLabel={translate("purchasing.filter.noSuppliers")}
        guide={`${GUIDE}.filter-row-supplier`}
        listGuide={`${GUIDE}.filter-suppliers`}
      >
        {isTooMany && (
          <p role="alert" className="mt-2 text-label text-warning-ink">
            {translate("purchasing.filter.oneSupplierOnly")}
          </p>
        )}
      </PickManyRow>
    </FilterPanel>
  );
}
