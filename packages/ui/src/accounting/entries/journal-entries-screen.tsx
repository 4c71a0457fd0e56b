import { useNavigate, useSearchParams } from "react-router";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { JournalEntrySummary } from "#shared/reports/accounting-overview.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { useJournalEntries } from "#ui/data/accounting.ts";
import { useRows } from "#ui/data/answer.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { PeriodButton } from "#ui/kit/dates/period-button.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useListState } from "#ui/kit/list/list-state.ts";
import { TableCell, TableHeadCell, TableRow } from "#ui/kit/list/table.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { ACCOUNTING_ROUTES } from "#ui/paths/accounting.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { VoucherViewModal } from "../entry/voucher-view-modal.tsx";
import { journalSourceText, originLabel } from "../labels.ts";
import { LIST_PERIODS, loadedCountText, PAGE_SIZE, PagedTable } from "../paged-table.tsx";
import { JournalEntryFilterButton } from "./filter-button.tsx";
import { JOURNAL_ENTRY_FILTER_DEFAULTS } from "./filters.ts";

/** Every entry of the books. An entry in the address stands open over the list. */
export function JournalEntriesScreen() {
  const navigate = useNavigate();
  const [params, setParams] = useSearchParams();
  const entryId = params.get("entry");
  const canCreate = usePermission("accounting.journal.create");
  const state = useListState("journal-entries", {
    sort: "date",
    order: "desc",
    filters: JOURNAL_ENTRY_FILTER_DEFAULTS,
  });
  const { sought } = state;
  const { origin, voucherType, invoiceSeries } = state.filters;
  const { from, to } = state.dates;
  const list = useRows(
    useJournalEntries({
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
  const found = loadedCountText(
    entries.length,
    list.hasNextPage,
    translate("accounting.entries.countSuffix"),
  );
  usePageHeader({ title: translate("accounting.entries.title"), meta: found });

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
        heads={
          <>
            <TableHeadCell className="w-28">{translate("accounting.entries.colDate")}</TableHeadCell>
            <TableHeadCell className="w-[14%]">{translate("accounting.entries.colNumber")}</TableHeadCell>
            <TableHeadCell>{translate("accounting.entries.colNarration")}</TableHeadCell>
            <TableHeadCell className="w-[18%]">{translate("accounting.entries.colSource")}</TableHeadCell>
            <TableHeadCell className="w-24">{translate("accounting.entries.colType")}</TableHeadCell>
            <TableHeadCell align="right" className="w-[14%]">
              {translate("accounting.entries.colAmount")}
            </TableHeadCell>
          </>
        }
        columns={6}
        loadError={translate("accounting.entries.loadError")}
        empty={translate(
          sought || state.isFiltered ? "accounting.entries.noMatch" : "accounting.entries.empty",
        )}
        found={found}
        moreGuide="accounting.entries.load-more"
      >
        {entries.map((entry) => (
          <EntryRow key={entry.id} entry={entry} onOpen={() => setParams({ entry: entry.id })} />
        ))}
      </PagedTable>
      {entryId && (
        <VoucherViewModal key={entryId} entryId={entryId} onClose={() => setParams({}, { replace: true })} />
      )}
    </>
  );
}

function EntryRow({ entry, onOpen }: { entry: JournalEntrySummary; onOpen: () => void }) {
  const narration = entry.narration || entry.sourceLabel || "-";
  const source = journalSourceText(entry);
  return (
    <TableRow className="cursor-default" onClick={onOpen} {...guideId("accounting.entries.row")}>
      <TableCell className="text-ink-2">{formatDayMonthYear(entry.entryDate)}</TableCell>
      <TableCell className="input-mono font-medium">{entry.entryNumber}</TableCell>
      <TableCell title={narration}>{narration}</TableCell>
      <TableCell title={source} className="text-ink-2">
        {source}
      </TableCell>
      <TableCell>
        <ToneBadge>{originLabel(entry.isManual)}</ToneBadge>
      </TableCell>
      <TableCell align="right" className="font-medium">
        {formatRupees(entry.amount)}
      </TableCell>
    </TableRow>
  );
}
