import type { RefObject } from "react";
import { useSalespersonList } from "#ui/data/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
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
  const people = useSalespersonList({ sort: "name", order: "asc" }).data?.pages[0]?.items ?? [];
  const { salespersonIds: chosen } = draft;
  const toggle = (id: string) =>
    choose({
      salespersonIds: chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id],
    });
  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      {...panel}
      activeCount={chosen.length > 0 ? 1 : 0}
      guide={`${GUIDE}.filter-panel`}
      initialOpenRow="salesperson"
      save={filterSaveState(saved, draft)}
    >
      <FilterRow
        id="salesperson"
        label={translate("commission.ledger.colSalesperson")}
        value={
          chosen.length > 0
            ? `${chosen.length} ${translate("common.filters.selectedCount")}`
            : translate("common.filters.all")
        }
        isSet={chosen.length > 0}
        guide={`${GUIDE}.filter-salesperson`}
      >
        <MultiSelectList
          items={people}
          selected={chosen}
          onToggle={toggle}
          searchPlaceholder={translate("commission.ledger.searchSalesperson")}
          noneLabel={translate("billing.bills.filterNoSalespersons")}
          guide={`${GUIDE}.filter-salesperson-list`}
        />
      </FilterRow>
    </FilterPanel>
  );
}
