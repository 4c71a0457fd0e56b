import { useRef, useState } from "react";
import { LEDGER_ENTRY_KINDS } from "#shared/accounting/account-ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { MultiSelectList } from "#ui/kit/filters/multi-select-list.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { LEDGER_FILTER_DEFAULTS, type LedgerFilters } from "./constants.ts";

interface LedgerFilterButtonProps {
  filters: LedgerFilters;
  onChange: (filters: LedgerFilters) => void;
  saved: SavedFilters<LedgerFilters>;
  /** Empty for an account that does not split by rate. */
  rates: readonly { id: string; name: string }[];
}

const chosenText = (count: number) =>
  count === 0 ? translate("common.filters.all") : `${count} ${translate("common.filters.selectedCount")}`;

const toggled = <Value,>(list: readonly Value[], value: Value) =>
  list.includes(value) ? list.filter((one) => one !== value) : [...list, value];

/** Which entries of a ledger are shown. */
export function LedgerFilterButton({ filters, onChange, saved, rates }: LedgerFilterButtonProps) {
  const chipRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: LEDGER_FILTER_DEFAULTS,
    onApply: onChange,
    onClose: () => setOpen(false),
  });
  const countOf = (of: LedgerFilters) =>
    Number(of.kinds.length > 0) + Number(rates.length > 0 && of.rates.length > 0);
  return (
    <>
      <FilterChip
        ref={chipRef}
        icon="filter"
        label={translate("accounting.ledger.filter")}
        active={open}
        dot={countOf(filters) > 0}
        onClick={() => setOpen(!open)}
        guide="accounting.ledger.filter-btn"
      />
      <FilterPanel
        anchorRef={chipRef}
        open={open}
        activeCount={countOf(draft)}
        initialOpenRow="kind"
        save={filterSaveState(saved, draft)}
        guide="accounting.ledger.filter-panel"
        {...panel}
      >
        <FilterRow
          id="kind"
          label={translate("accounting.ledger.filterType")}
          value={chosenText(draft.kinds.length)}
          isSet={draft.kinds.length > 0}
          guide="accounting.ledger.filter-type"
        >
          <MultiSelectList
            items={LEDGER_ENTRY_KINDS.map((id) => ({ id, name: translate(`accounting.ledger.kind.${id}`) }))}
            selected={draft.kinds}
            onToggle={(id) => {
              const kind = LEDGER_ENTRY_KINDS.find((one) => one === id);
              if (kind) choose({ kinds: toggled(draft.kinds, kind) });
            }}
            searchPlaceholder={translate("reports.filter.searchTypes")}
            noneLabel={translate("reports.filter.none")}
            guide="accounting.ledger.filter-type-list"
          />
        </FilterRow>
        {rates.length > 0 && (
          <FilterRow
            id="rate"
            label={translate("accounting.ledger.filterRate")}
            value={chosenText(draft.rates.length)}
            isSet={draft.rates.length > 0}
            guide="accounting.ledger.filter-rate"
          >
            <MultiSelectList
              items={rates}
              selected={draft.rates}
              onToggle={(id) => choose({ rates: toggled(draft.rates, id) })}
              searchPlaceholder={translate("accounting.ledger.searchRates")}
              noneLabel={translate("reports.filter.none")}
              guide="accounting.ledger.filter-rate-list"
            />
          </FilterRow>
        )}
      </FilterPanel>
    </>
  );
}
