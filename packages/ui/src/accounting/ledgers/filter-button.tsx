/*
 * Offers the filter for entry kinds and, where the account has them, for GST rates. FilterButton
 * hands the rows a draft together with a choose function, and each row reports only its own part
 * of the filters through it.
 */
import { LEDGER_ENTRY_KINDS } from "#shared/accounting/account-ledgers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import type { LedgerFilters } from "./constants.ts";

/**
 * Badge counting goes by group: two kinds and one rate count as 2, not 3. Chosen kinds are put
 * back into the order of LEDGER_ENTRY_KINDS, so the order of clicking leaves no trace in the
 * filters.
 */
interface LedgerFilterButtonProps {
  /**
   * Saved rates are left untouched when the account has none to offer; they are just neither
   * counted nor shown.
   */
  controls: ReturnType<typeof useSavedFilters<LedgerFilters>>;
  /** Empty for an account that does not split by rate. */
  rates: readonly { id: string; name: string }[];
}

/** Which entries of a ledger are shown. */
export const LedgerFilterButton = ({ controls, rates }: LedgerFilterButtonProps) => (
  <FilterButton
    label={translate("accounting.ledger.filter")}
    controls={controls}
    firstRow="kind"
    countOf={(of) => Number(of.kinds.length > 0) + Number(rates.length > 0 && of.rates.length > 0)}
    guide="accounting.ledger.filter"
    rows={(draft, choose) => (
      <>
        <PickManyRow
          id="kind"
          label={translate("accounting.ledger.filterType")}
          source={LEDGER_ENTRY_KINDS.map((id) => ({ id, name: translate(`accounting.ledger.kind.${id}`) }))}
          chosen={draft.kinds}
          onChange={(ids) => choose({ kinds: LEDGER_ENTRY_KINDS.filter((kind) => ids.includes(kind)) })}
          searchLabel={translate("reports.filter.searchTypes")}
          noneLabel={translate("reports.filter.none")}
          guide="accounting.ledger.filter-type"
        />
        {rates.length > 0 && (
          <PickManyRow
            id="rate"
            label={translate("accounting.ledger.filterRate")}
            source={rates}
            chosen={draft.rates}
            onChange={(ids) => choose({ rates: ids })}
            searchLabel={translate("accounting.ledger.searchRates")}
            noneLabel={translate("reports.filter.none")}
            guide="accounting.ledger.filter-rate"
          />
        )}
      </>
    )}
  />
);
