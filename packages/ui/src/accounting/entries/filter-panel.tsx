/*
 * Lets the user pick journal entry filters in a panel placed against an anchor element. The picks
 * go into a draft kept by useFilterDraft, which also gets the applied filters, the defaults and
 * both callbacks, and returns the props spread onto the panel. The rows, the active count and the
 * save state read that draft and not `filters`, so they follow the picks as they are made. The
 * local `row` helper builds the rows, so they share one rule for their summary text and for
 * counting as set.
 */
import type { RefObject } from "react";
import { JOURNAL_ORIGINS } from "#shared/accounting/journal-sources.ts";
import { VOUCHER_TYPES } from "#shared/accounting/vouchers.ts";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import { FilterRow } from "#ui/kit/filters/filter-row.tsx";
import { OptionChips } from "#ui/kit/filters/option-chips.tsx";
import { filterSaveState, type SavedFilters } from "#ui/kit/filters/saved-filters.ts";
import { useFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";
import { useInvoiceSeriesFilter } from "#ui/sales/bills/series-filter.ts";
import { JOURNAL_ENTRY_FILTER_DEFAULTS, type JournalEntryFilters, journalFilterCount } from "./filters.ts";

interface JournalEntryFilterPanelProps {
  anchorRef: RefObject<HTMLElement | null>;
  open: boolean;
  filters: JournalEntryFilters;
  /**
   * Goes into filterSaveState together with the draft, not with the applied `filters`.
   */
  saved: SavedFilters<JournalEntryFilters>;
  onApply: (filters: JournalEntryFilters) => void;
  onClose: () => void;
}

const GUIDE = "accounting.entries";

export function JournalEntryFilterPanel(props: JournalEntryFilterPanelProps) {
  const { anchorRef, open, filters, saved, onApply, onClose } = props;
  const { draft, choose, panel } = useFilterDraft({
    applied: filters,
    empty: JOURNAL_ENTRY_FILTER_DEFAULTS,
    onApply,
    onClose,
  });
  const series = useInvoiceSeriesFilter();

  // `Value` is inferred per call, so `onSelect` gets the exact option type of its row and can hand
  // it to `choose` without a cast. The summary is the label of the chosen option, or empty text
  // when the options don't hold that value. With origin "" and none "", the summary is the "all
  // origins" label and the row is not set.
  const row = <Value extends string>(
    id: string,
    label: string,
    options: readonly { value: Value; label: string }[],
    { chosen, none, onSelect, guide }: ChipRow<Value>,
  ) => (
    <FilterRow
      id={id}
      label={label}
      value={options.find(({ value }) => value === chosen)?.label ?? ""}
      isSet={chosen !== none}
      guide={`${GUIDE}.filter-row-${id}`}
    >
      <OptionChips options={options} selected={chosen} onSelect={onSelect} guide={`${GUIDE}.${guide}`} />
    </FilterRow>
  );

  return (
    <FilterPanel
      anchorRef={anchorRef}
      open={open}
      activeCount={journalFilterCount(draft)}
      initialOpenRow="type"
      save={filterSaveState(saved, draft)}
      guide={`${GUIDE}.filter-panel`}
      {...panel}
    >
      {row(
        "origin",
        translate("accounting.entries.origin"),
        [
          { value: "" as const, label: translate("accounting.entries.allOrigins") },
          ...JOURNAL_ORIGINS.map((value) => ({ value, label: translate(`accounting.${value}`) })),
        ],
        { chosen: draft.origin, none: "", onSelect: (origin) => choose({ origin }), guide: "origin" },
      )}
      {row(
        "type",
        translate("accounting.voucher.type"),
        [
          { value: "" as const, label: translate("accounting.entries.allTypes") },
          ...VOUCHER_TYPES.map((value) => ({
            value,
            label: translate(`accounting.voucher.typeLabel.${value}`),
          })),
        ],
        {
          chosen: draft.voucherType,
          none: "",
          // The argument is a VoucherType or ""; the `"" as const` in the options keeps it from
          // widening to string.
          onSelect: (voucherType) => choose({ voucherType }),
          guide: "voucher-type",
        },
      )}
      {series.show &&
        row("series", translate("invoiceSeries.series"), series.options, {
          chosen: draft.invoiceSeries,
          none: ALL_INVOICE_SERIES,
          // This row's neutral value is ALL_INVOICE_SERIES, as in the defaults, and not the "" of
          // the two rows above.
          onSelect: (invoiceSeries) => choose({ invoiceSeries }),
          guide: "series",
        })}
    </FilterPanel>
  );
}

interface ChipRow<Value extends string> {
  chosen: Value;
  /**
   * The value that narrows nothing; the row counts as set when `chosen` differs from it.
   */
  none: Value;
  onSelect: (value: Value) => void;
  /**
   * Last part of the chips' guide id, separate from the row id: the row "type" has chips under
   * "accounting.entries.voucher-type".
   */
  guide: string;
}
