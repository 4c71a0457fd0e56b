/*
 * Lets the user narrow the order list by status and by supplier. Choices go into a draft, and
 * applying it hands them on. The supplier picker can tick several while only one may be applied,
 * so the panel holds back both applying and saving until at most one is left. The same status
 * options also give the names under which an export states its filters.
 */
import { PURCHASE_ORDER_STATUSES } from "#shared/commerce/purchase-orders.ts";
import { SUPPLIER_CHOICES, useChosen } from "#ui/data/choices.ts";
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { PURCHASE_ORDER_STATUS_LABELS } from "../statuses.ts";
import { PURCHASE_ORDER_FILTER_DEFAULTS, type PurchaseOrderListFilters } from "./columns.ts";

const GUIDE = "purchasing.purchase-orders";

/**
 * "all" stands first and matches the default filter. The rest follow the shared list of statuses,
 * so a new status appears here by itself once it has a label.
 */
const STATUS_OPTIONS = [
  { value: "all" as const, label: translate("purchasing.filter.all") },
  ...PURCHASE_ORDER_STATUSES.map((value) => ({
    value,
    label: translate(PURCHASE_ORDER_STATUS_LABELS[value].shortKey),
  })),
];

/**
 * The status is turned into its label here, while suppliers are passed as ids together with the
 * source that knows their names.
 */
export const orderFilterNames = (filters: PurchaseOrderListFilters): NamedFilter[] => [
  [translate("purchasing.filter.status"), chosenLabel(STATUS_OPTIONS, filters.status)],
  [translate("purchasing.filter.supplier"), SUPPLIER_CHOICES, filters.supplierIds],
];

export function PurchaseOrderFilterPanel(props: ListFilterProps<PurchaseOrderListFilters>) {
  // `choose` takes only the part that changes, so picking a status leaves the suppliers in the
  // draft alone.
  const { draft, choose, panel } = useListFilterDraft(props, {
    empty: PURCHASE_ORDER_FILTER_DEFAULTS,
    keepsOnClose: true,
  });
  const { supplierIds } = draft;
  // No supplier or one is fine. From the second on, a warning appears, the row shows no name,
  // saving is withdrawn and applying does nothing.
  const isTooMany = supplierIds.length > 1;
  // Takes the first chosen supplier. It is undefined when none is chosen, hence the `?.` where its
  // name is read.
  const [supplier] = useChosen(SUPPLIER_CHOICES, supplierIds).chosen;

  return (
    <FilterPanel
      {...panel}
      onApply={() => {
        // This handler and the `save` below must stand after `{...panel}`, because later props
        // win; before it, the panel's own would replace them and let several suppliers through.
        if (!isTooMany) panel.onApply();
      }}
      applyLabel={translate("purchasing.filter.apply")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      save={isTooMany ? undefined : panel.save}
    >
      <PickOneRow
        id="status"
        label={translate("purchasing.filter.status")}
        options={STATUS_OPTIONS}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={GUIDE}
      />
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
