import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import type { FilterPanelPlace } from "../list-toolbar.tsx";
import {
  PURCHASE_RETURN_FILTER_DEFAULTS,
  type PurchaseReturnFilters,
  purchaseReturnStatusOptions,
} from "./columns.ts";

const GUIDE = "purchase-returns.list";

interface PurchaseReturnFilterPanelProps extends FilterPanelPlace {
  filters: PurchaseReturnFilters;
  saved: SavedFilters<PurchaseReturnFilters>;
  onApply: (filters: PurchaseReturnFilters) => void;
}

export function PurchaseReturnFilterPanel(props: PurchaseReturnFilterPanelProps) {
  const { anchorRef, open, onClose, filters, saved, onApply } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: PURCHASE_RETURN_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  const isSet = draft.status !== "all";
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      title={translate("purchaseReturns.filterTitle")}
      activeCount={isSet ? 1 : 0}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
      save={filterSaveState(saved, draft)}
    >
      <FilterRow
        id="status"
        label={translate("purchaseReturns.statusLabel")}
        value={purchaseReturnStatusOptions.find(({ value }) => value === draft.status)?.label ?? ""}
        isSet={isSet}
        guide={`${GUIDE}.filter-row-status`}
      >
        <OptionChips
          options={purchaseReturnStatusOptions}
          selected={draft.status}
          onSelect={(status) => choose({ status })}
          guide={`${GUIDE}.filter-chips-status`}
        />
      </FilterRow>
    </FilterPanel>
  );
}
