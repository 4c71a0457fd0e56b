/*
 * Offers the filters of the journal entry list behind one button: a row for origin, one for
 * voucher type and, where the series hook says to show it, one for invoice series. The chosen
 * values come from the filter state handed in as `controls`, and a pick goes back through `choose`
 * as a patch holding just the field that changed. No filter state is kept here, so the owner of
 * `controls` decides what a pick does to the list.
 */
import { JOURNAL_ORIGINS } from "#shared/accounting/journal-sources.ts";
import { VOUCHER_TYPES } from "#shared/accounting/vouchers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useInvoiceSeriesFilter } from "#ui/sales/bills/series-filter.ts";
import type { JournalEntryFilters } from "./filters.ts";

interface JournalEntryFilterButtonProps {
  /**
   * Taken from the return type of useSavedFilters, so a change to what that hook returns reaches
   * this prop with no edit here.
   */
  controls: ReturnType<typeof useSavedFilters<JournalEntryFilters>>;
}

/**
 * Prefix of the guide ids: the origin chips become "accounting.entries.origin".
 */
const GUIDE = "accounting.entries";

export function JournalEntryFilterButton({ controls }: JournalEntryFilterButtonProps) {
  // Called on each render, as hooks must be; `series.show` decides below whether the row is drawn,
  // and hiding the row does not touch `invoiceSeries`.
  const series = useInvoiceSeriesFilter();
  return (
    <FilterButton
      label={translate("accounting.entries.filter")}
      controls={controls}
      firstRow="type"
      guide={`${GUIDE}.filter`}
      rows={({ origin, voucherType, invoiceSeries }, choose) => (
        <>
          <PickOneRow
            id="origin"
            label={translate("accounting.entries.origin")}
            options={[
              { value: "", label: translate("accounting.entries.allOrigins") },
              ...JOURNAL_ORIGINS.map((value) => ({ value, label: translate(`accounting.${value}`) })),
            ]}
            chosen={origin}
            onChange={(chosen) => choose({ origin: chosen })}
            guide={GUIDE}
            chipsGuide={`${GUIDE}.origin`}
          />
          <PickOneRow
            id="type"
            label={translate("accounting.voucher.type")}
            options={[
              { value: "", label: translate("accounting.entries.allTypes") },
              ...VOUCHER_TYPES.map((value) => ({
                value,
                label: translate(`accounting.voucher.typeLabel.${value}`),
              })),
            ]}
            chosen={voucherType}
            onChange={(chosen) => choose({ voucherType: chosen })}
            guide={GUIDE}
            chipsGuide={`${GUIDE}.voucher-type`}
          />
          {series.show && (
            <PickOneRow
              id="series"
              label={translate("invoiceSeries.series")}
              options={series.options}
              chosen={invoiceSeries}
              onChange={(chosen) => choose({ invoiceSeries: chosen })}
              guide={GUIDE}
              chipsGuide={`${GUIDE}.series`}
            />
          )}
        </>
      )}
    />
  );
}
