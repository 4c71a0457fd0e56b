import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import {
  PURCHASE_RETURN_FILTER_DEFAULTS,
  type PurchaseReturnFilters,
  purchaseReturnStatusOptions,
} from "./columns.ts";

const GUIDE = "purchase-returns.list";

export function PurchaseReturnFilterPanel(props: ListFilterProps<PurchaseReturnFilters>) {
  const { draft, choose, panel } = useListFilterDraft(props, { empty: PURCHASE_RETURN_FILTER_DEFAULTS });
  return (
    <FilterPanel
      {...panel}
      title={translate("purchaseReturns.filterTitle")}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="status"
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
