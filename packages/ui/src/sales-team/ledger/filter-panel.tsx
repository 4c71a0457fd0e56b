import type { RefObject } from "react";
import { SALESPERSON_CHOICES } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";

const GUIDE = "commission.commission-ledger";

interface LedgerFilters {
  salespersonIds: readonly string[];
}
export const COMMISSION_LEDGER_FILTER_DEFAULTS: LedgerFilters = { salespersonIds: [] };

interface LedgerFilterPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  onClose: () => void;
  filters: LedgerFilters;
  onApply: (filters: LedgerFilters) => void;
  saved: SavedFilters<LedgerFilters>;
}

export function LedgerFilterPanel(props: LedgerFilterPanelProps) {
  const { anchorRef, open, onClose, filters, onApply, saved } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: COMMISSION_LEDGER_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      activeCount={draft.salespersonIds.length > 0 ? 1 : 0}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="salesperson"
      save={filterSaveState(saved, draft)}
    >
      <PickManyRow
        id="salesperson"
        label={translate("commission.ledger.colSalesperson")}
        source={SALESPERSON_CHOICES}
        chosen={draft.salespersonIds}
        onChange={(salespersonIds) => choose({ salespersonIds })}
        searchLabel={translate("commission.ledger.searchSalesperson")}
        noneLabel={translate("billing.bills.filterNoSalespersons")}
        guide={`${GUIDE}.filter-salesperson`}
      />
    </FilterPanel>
  );
}
