/*
 * Shows the commission ledger's filter panel with a single row for picking salespersons. Picks go
 * into a draft held by useListFilterDraft, which also supplies the panel's own props.
 */
import { SALESPERSON_CHOICES } from "#ui/data/choices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";

const GUIDE = "commission.commission-ledger";

interface LedgerFilters {
  salespersonIds: readonly string[];
}
/**
 * Serves as the draft's empty state: no ids means that no salesperson has been picked.
 */
export const COMMISSION_LEDGER_FILTER_DEFAULTS: LedgerFilters = { salespersonIds: [] };

/**
 * The row that starts open is named by its id, so initialOpenRow and the id of PickManyRow must
 * stay the same.
 */
export function LedgerFilterPanel(props: ListFilterProps<LedgerFilters>) {
  const { draft, choose, panel } = useListFilterDraft(props, { empty: COMMISSION_LEDGER_FILTER_DEFAULTS });
  return (
    <FilterPanel {...panel} guide={`${GUIDE}.filter-panel`} initialOpenRow="salesperson">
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
