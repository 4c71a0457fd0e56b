import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { countFilters, filterSaveState } from "#ui/kit/filters/saved-filters.ts";
import { type ListFilterProps, useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import {
  PURCHASE_RETURN_FILTER_DEFAULTS,
  type PurchaseReturnFilters,
  purchaseReturnStatusOptions,
} from "./columns.ts";

const GUIDE = "purchase-returns.list";

export function PurchaseReturnFilterPanel(props: ListFilterProps<PurchaseReturnFilters>) {
  const { anchorRef, open, onClose, filters, saved, onApply } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: PURCHASE_RETURN_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("purchaseReturns.filterTitle")}
      activeCount={countFilters(draft)}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      save={filterSaveState(saved, draft)}
    >
      <PickOneRow
        id="status"
        label={translate("purchaseReturns.statusLabel")}
        options={purchaseReturnStatusOptions}
        chosen={draft.status}
        onChange={(status) => choose({ status })}
        guide={GUIDE}
      />
    </FilterPanel>
  );
}
