/*
 * Shows one table report, picked by the id in the route, with its toolbar, total cards, pages and
 * export. Choices in the toolbar are gathered into one query, which drives the pager, the read of
 * a page and the export alike. What comes back decides the rest: the registration, the sort marks,
 * the totals and whether rows can be opened. The kind of report settles which control for time is
 * shown: a GST period, a fixed label for today, or a range of dates.
 */
import { useState } from "react";
import { useParams } from "react-router";
import { defaultGstPeriod, gstPeriodLabel } from "#shared/accounting/gst-periods.ts";
import type { StockReason } from "#shared/commerce/stock.ts";
import {
  gstReportPeriodKind,
  REPORT_TABLE_IDS,
  reportIsAsOf,
  reportTakesSeriesFilter,
} from "#shared/reports/report-ids.ts";
import type { ReportSortDir, ReportTable } from "#shared/reports/tables.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { VoucherViewModal } from "#ui/accounting/entries/voucher-view-modal.tsx";
import { GstPeriodPicker, GstRegistrationPicker } from "#ui/accounting/gst/picker.tsx";
import { api } from "#ui/api/endpoints.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useReportTable } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { countFilters } from "#ui/kit/filters/saved-filters.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useSought } from "#ui/kit/list/list-state.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import { usePermission } from "#ui/session/permissions.ts";
import {
  DateRangeButton,
  InvoiceSeriesSelect,
  REPORT_DATE_PRESETS,
  ReportSearchBox,
} from "../frame/controls.tsx";
import { gstHeading, useNarrowedDetails } from "../frame/headings.ts";
import { PagedTableCard } from "../frame/paged-table-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { REPORT_PAGE_SIZE, useCursorPager } from "../frame/report-pages.ts";
import { reportExportLabels } from "./cells.ts";
import { useFilterDetails } from "./filter-details.ts";
import { AsOfToday, EMPTY_REPORT_FILTERS, MovementTypeSelect, TableFilterButton } from "./filters.tsx";
import { GstTableNotices } from "./gst-notices.tsx";
import { ServerReportTable, TotalCards } from "./report-table.tsx";

/** Any report that the shop's server describes by itself. Each begins with its own choices. */
export function ReportTableScreen() {
  const { reportId = "" } = useParams();
  // The key makes React mount a new TableReport when the id changes. Without it, plain state such
  // as an open entry would be carried from one report into the next.
  return <TableReport key={reportId} reportId={reportId} />;
}

function TableReport({ reportId }: { reportId: string }) {
  // Empty for a report that does not go by GST periods; the period, the pickers and the dates sent
  // all hang on it.
  const gstKind = gstReportPeriodKind(reportId);
  const isAsOf = reportIsAsOf(reportId);
  // Goods are dead once nobody has bought them for so long, as Insights say too: in the first days of a month nearly all were.
  const isOfDeadStock = reportId === "dead-stock";
  // Each choice is stored under a name that begins with the report's id, so that a search or
  // period set on one report does not turn up on another.
  const [dates, setDates] = useLeftState<DateRangeValue>(`${reportId}.period`, {
    preset: isOfDeadStock ? "last90" : "month",
  });
  // One that nobody chose moves on with the months: a counter may stand open for weeks.
  const [chosenPeriod, setGstPeriod] = useLeftState<string | null>(`${reportId}.gst-period`, null);
  // The default is worked out anew at each render and is not put into state, so null keeps meaning
  // that nobody chose. For a report without a GST kind, the && stops before the default is asked
  // for.
  const gstPeriod = chosenPeriod ?? (gstKind && defaultGstPeriod(gstKind, businessToday()));
  const [registrationId, setRegistrationId] = useLeftState<string | null>(`${reportId}.registration`, null);
  const [search, setSearch] = useLeftState(`${reportId}.search`, "");
  const [series, setSeries] = useLeftState<string | null>(`${reportId}.series`, null);
  const [movement, setMovement] = useLeftState<StockReason | null>(`${reportId}.movement`, null);
  const [sort, setSort] = useLeftState<{ sort: string; dir: ReportSortDir } | null>(`${reportId}.sort`, null);
  const [openEntry, setOpenEntry] = useState<string | null>(null);
  const filters = useSavedFilters(`report.${reportId}`, EMPTY_REPORT_FILTERS);
  // Rows open when the user has this permission and the answer has drill set. If either fails, the
  // table gets no onOpen and its rows do not react to a click.
  const canOpen = usePermission("accounting.view");

  const sought = useSought(search);
  const period = useDateRange(dates);
  // A GST report goes by its period and an as-of report by today, so neither sends dates. The hook
  // above still runs for them, since React needs the same hooks at every render.
  const range = gstKind || isAsOf ? { from: null, to: null } : period;
  // Without cursor or limit, as the pager and the export take it in this form. A null sort spreads
  // to nothing, which leaves the order to the server until a header is clicked. Anything new that
  // narrows the report belongs here, or the table and its file would differ.
  const query = {
    ...range,
    ...sort,
    ...filters.filters,
    period: gstPeriod,
    registrationId,
    search: sought,
    invoiceSeries: series,
    movementType: movement,
  };
  const pager = useCursorPager(reportId, query);
  // The page on screen is the shared query plus the place and size of the page.
  const read = useReportTable(reportId, {
    ...query,
    cursor: pager.cursor,
    limit: REPORT_PAGE_SIZE,
    withTotal: true,
  });
  const { data, answered, isCurrent } = read;
  const narrowedDetails = useNarrowedDetails();
  const filterDetails = useFilterDetails(reportId);

  // Finding the id in the list also narrows its type, so the title key can be checked. An id that
  // is not listed gets the general title of the reports.
  const known = REPORT_TABLE_IDS.find((id) => id === reportId);
  const title = translate(known ? `reports.table.${known}.title` : "nav.reports");
  /** The registration is the server's choice when none was made: only an answer knows it. */
  const subtitleOf = ({ gst }: Pick<ReportTable, "gst">) => {
    // The heading is taken from what was answered, not from the choices now in the toolbar.
    if (answered.period) return gstHeading(gstPeriodLabel(answered.period), gst?.registration);
    return isAsOf ? translate("reports.table.asOfToday") : formatCompactDateSpan(answered.from, answered.to);
  };
  // Before there is any data, the empty object stands in and the heading goes without a
  // registration.
  const subtitle = subtitleOf(data ?? {});
  // Chooses the words for an empty table: no matches when something narrows the report, otherwise
  // that there is nothing to show.
  const isNarrowed =
    narrowedDetails(answered).length > 0 || movement !== null || countFilters(filters.filters) > 0;
  const nothing = isAsOf ? "reports.table.emptyNow" : "reports.table.empty";

  function sortBy(key: string) {
    // Compares with the sort in the answer, so an order that the server picked can be turned too.
    // If the answer is sorted by a key with "desc", a click on that header asks for "asc", and the
    // next one for "desc" again. A click on another column starts at "desc".
    const isTurned = data?.sort.key === key && data.sort.dir === "desc";
    setSort({ sort: key, dir: isTurned ? "asc" : "desc" });
  }
  return (
    <ReportFrame
      title={title}
      subtitle={subtitle}
      file={
        data &&
        data.rows.length > 0 &&
        (async () => {
          // The export sends the query without cursor or limit, while the names of the filtered
          // parties are looked up at the same time. If either fails, no file is returned.
          const [whole, filtered] = await Promise.all([
            api.reports.tableExport(reportId, query),
            filterDetails(filters.filters, movement),
          ]);
          // Loaded when a file is asked for, so that opening the report does not wait for the
          // export code.
          const { reportExportTable } = await import("#ui/export/report-table.ts");
          return {
            fileBase: reportId,
            details: [subtitleOf(whole), ...narrowedDetails(query), ...filtered],
            table: reportExportTable(whole, reportExportLabels(whole.gst?.registration)),
          };
        })
      }
      controls={
        <>
          <ReportSearchBox
            value={search}
            onChange={setSearch}
            label={translate("reports.table.searchPlaceholder")}
            guide="reports.table.search"
          />
          {gstKind && gstPeriod && (
            <>
              <GstPeriodPicker
                kind={gstKind}
                period={gstPeriod}
                onChange={setGstPeriod}
                guide="reports.table.gst-period"
              />
              <GstRegistrationPicker
                registration={data?.gst?.registration}
                registrations={data?.gst?.registrations}
                onPick={setRegistrationId}
                guide="reports.table.gst-registration"
              />
            </>
          )}
          {isAsOf && <AsOfToday />}
          {!gstKind && !isAsOf && (
            <DateRangeButton
              value={dates}
              presets={isOfDeadStock ? ["last90", ...REPORT_DATE_PRESETS] : REPORT_DATE_PRESETS}
              onChange={setDates}
              guide="reports.table.date-range"
            />
          )}
          <TableFilterButton reportId={reportId} controls={filters} />
          {reportId === "stock-mov" && <MovementTypeSelect value={movement} onChange={setMovement} />}
          {reportTakesSeriesFilter(reportId) && (
            <InvoiceSeriesSelect value={series} onChange={setSeries} guide="reports.table.series" />
          )}
        </>
      }
      summary={
        <>
          <GstTableNotices reportId={reportId} gst={data?.gst} />
          {data && <TotalCards answer={data} />}
        </>
      }
      isCurrent={isCurrent}
      guide="reports.table"
    >
      <PagedTableCard
        pager={pager}
        read={read}
        total={data?.total ?? 0}
        noun={translate("reports.table.rows")}
        empty={translate(isNarrowed ? "common.noMatches" : nothing)}
        guide="reports.table"
      >
        {(answer) => (
          <ServerReportTable
            answer={answer}
            onSort={sortBy}
            onOpen={answer.drill && canOpen ? setOpenEntry : undefined}
          />
        )}
      </PagedTableCard>
      {openEntry && <VoucherViewModal entryId={openEntry} onClose={() => setOpenEntry(null)} />}
    </ReportFrame>
  );
}
