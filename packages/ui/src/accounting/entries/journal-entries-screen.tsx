/*
 * Lists the journal entries page by page, with search, period and filters, and opens a clicked
 * entry in a modal over the list. Search, dates and filters live in one list state, which the
 * toolbar changes and from which the query is built, leaving out whatever narrows nothing. The
 * open entry is held in the address and not in component state: a row click writes the `entry`
 * parameter and closing the modal clears it. The page header and the table share one text for the
 * number of rows loaded.
 */
import { useNavigate, useSearchParams } from "react-router";
import { JOURNAL_ORIGINS, type JournalOrigin } from "#shared/accounting/journal-sources.ts";
import { VOUCHER_TYPES, type VoucherType } from "#shared/accounting/vouchers.ts";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRows } from "#ui/data/last-answer.ts";
import { usePages } from "#ui/data/reads.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import { FilterButton } from "#ui/kit/filters/filter-button.tsx";
import { PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import type { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { useInvoiceSeriesFilter } from "#ui/sales/bills/series-filter.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { journalSourceText, originLabel } from "../labels.ts";
import { LIST_PERIODS, loadedCountText, PAGE_SIZE, PagedTable } from "../paged-table.tsx";
import { VoucherViewModal } from "./voucher-view-modal.tsx";

/**
 * `||` and not `??`, so an empty narration also falls through to the source label, and an empty
 * label to the dash. It serves both the cell and its title, so the two show the same text.
 */
const narrationOf = ({ narration, sourceLabel }: JournalEntrySummary) => narration || sourceLabel || "-";

/**
 * Built once when the module loads, so the headings are translated at that moment and not on each
 * render.
 */
const COLUMNS: readonly Column<JournalEntrySummary>[] = [
  {
    label: translate("accounting.entries.colDate"),
    width: 100,
    look: "text-ink-2",
    cell: (entry) => formatDayMonthYear(entry.entryDate),
  },
  {
    label: translate("accounting.entries.colNumber"),
    width: 120,
    look: "input-mono font-medium",
    cell: (entry) => entry.entryNumber,
  },
  {
    label: translate("accounting.entries.colNarration"),
    width: 220,
    isLong: true,
    title: narrationOf,
    cell: narrationOf,
  },
  {
    label: translate("accounting.entries.colSource"),
    width: 150,
    look: "text-ink-2",
    title: journalSourceText,
    cell: journalSourceText,
  },
  {
    label: translate("accounting.entries.colType"),
    width: 90,
    // The summary already carries `isManual`; the modal works it out from the source type instead.
    // Both pass it to originLabel, so list and modal use the same wording.
    cell: (entry) => <ToneBadge>{originLabel(entry.isManual)}</ToneBadge>,
  },
  {
    label: translate("accounting.entries.colAmount"),
    width: 110,
    isAmount: true,
    look: "font-medium",
    // Formatted for display; the column's `isAmount` marks it as money for the table.
    cell: (entry) => formatRupees(entry.amount),
  },
];

/** Every entry of the books. An entry in the address stands open over the list. */
export function JournalEntriesScreen() {
  const navigate = useNavigate();
  const [params, setParams] = useSearchParams();
  // Null when the address has no such parameter and "" for a bare "?entry="; neither opens the
  // modal.
  const entryId = params.get("entry");
  // Governs the button for a new entry; the list itself doesn't depend on it.
  const canCreate = usePermission("accounting.journal.create");
  // This state is also handed to the filter button as `controls`, so it must keep fitting what
  // useSavedFilters returns for these filters.
  const state = useListState("journal-entries", {
    sort: "date",
    order: "desc",
    filters: JOURNAL_ENTRY_FILTER_DEFAULTS,
  });
  // The query uses `sought`, while the search box shows and sets `state.search`; they are separate
  // fields of the list state.
  const { sought } = state;
  const { origin, voucherType, invoiceSeries } = state.filters;
  const { from, to } = state.dates;
  // Spreading an empty string or another falsy value adds no key, so an unset filter is left out
  // of the request instead of being sent empty. With a start date, no end date and all else at its
  // default, the request holds just `limit` and `dateFrom`. The series is compared with
  // ALL_INVOICE_SERIES because that marker, and not emptiness, stands for "all".
  const list = useRows(
    usePages(api.accounting.journalEntries, {
      limit: PAGE_SIZE,
      ...(from && { dateFrom: from }),
      ...(to && { dateTo: to }),
      ...(invoiceSeries !== ALL_INVOICE_SERIES && { invoiceSeries }),
      ...(voucherType && { voucherType }),
      ...(origin && { origin }),
      ...(sought && { search: sought }),
    }),
  );
  const entries = list.rows;
  // Counts the rows loaded so far, not all matches, and passes on whether another page follows so
  // that the text can take it into account.
  const found = loadedCountText(
    entries.length,
    list.hasNextPage,
    translate("accounting.entries.countSuffix"),
  );
  usePageHeader({ title: translate("accounting.entries.title"), meta: found });

  // The modal is keyed by the entry id, so a change of address to another entry mounts a fresh
  // modal instead of reusing the old one's state. The empty text depends on whether a search or
  // filter is active, which tells "nothing matches" from "no entries yet".
  return (
    <>
      <ListFilterBar>
        <ListSearchBox
          value={state.search}
          onChange={state.setSearch}
          label={translate("accounting.entries.searchPlaceholder")}
          guide="accounting.entries.search-input"
        />
        <ToolbarDivider />
        <PeriodButton
          value={state.range}
          onChange={state.setRange}
          presets={LIST_PERIODS}
          guide="accounting.entries.date-range"
        />
        <JournalEntryFilterButton controls={state} />
        <span className="flex-1" />
        {canCreate && (
          <ListCreateButton
            label={translate("accounting.entries.newEntry")}
            onClick={() => void navigate(ACCOUNTING_ROUTES.voucher())}
            guide="accounting.entries.new-entry"
          />
        )}
      </ListFilterBar>
      <PagedTable
        list={list}
        columns={COLUMNS}
        keyOf={({ id }) => id}
        rowProps={({ id }) => ({
          className: "cursor-default",
          // An object given to setParams replaces the whole query string, so other parameters are
          // dropped. Opening adds a history step, so Back closes the modal; closing uses
          // `replace`, so that Back doesn't open the same entry again.
          onClick: () => setParams({ entry: id }),
          ...guideId("accounting.entries.row"),
        })}
        loadError={translate("accounting.entries.loadError")}
        empty={translate(
          sought || state.isFiltered ? "accounting.entries.noMatch" : "accounting.entries.empty",
        )}
        found={found}
        moreGuide="accounting.entries.load-more"
      />
      {entryId && (
        <VoucherViewModal key={entryId} entryId={entryId} onClose={() => setParams({}, { replace: true })} />
      )}
    </>
  );
}

interface JournalEntryFilterButtonProps {
  /**
   * Follows the return type of useSavedFilters; the screen passes its whole list state here.
   */
  controls: ReturnType<typeof useSavedFilters<JournalEntryFilters>>;
}

const GUIDE = "accounting.entries";

/**
 * The origin and type rows start with an option whose value is "". Picking it stores "" in that
 * field, and the screen's query then leaves the parameter out. `choose` gets one field at a time,
 * as in { origin: chosen }.
 */
function JournalEntryFilterButton({ controls }: JournalEntryFilterButtonProps) {
  // Supplies the series options and whether to show their row; as a hook it has to run even when
  // the row stays hidden.
  const series = useInvoiceSeriesFilter();
  return (
    <FilterButton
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

/** Empty for any. */
interface JournalEntryFilters {
  origin: JournalOrigin | "";
  voucherType: VoucherType | "";
  /**
   * A plain string, unlike the two unions above, since its options come from
   * useInvoiceSeriesFilter at run time.
   */
  invoiceSeries: string;
}

/**
 * The query leaves out each of these values, so the defaults list entries of any origin, type and
 * series.
 */
const JOURNAL_ENTRY_FILTER_DEFAULTS: JournalEntryFilters = {
  origin: "",
  voucherType: "",
  invoiceSeries: ALL_INVOICE_SERIES,
};
