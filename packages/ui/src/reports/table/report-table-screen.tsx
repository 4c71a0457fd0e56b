import { useState } from "react";
import { useParams } from "react-router";
import { defaultGstPeriod, gstPeriodLabel } from "#shared/accounting/gst-periods.ts";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import { STOCK_REASONS, type StockReason } from "#shared/commerce/stock.ts";
import { gstReportPeriodKind, reportIsAsOf, reportTakesSeriesFilter } from "#shared/reports/report-ids.ts";
import type { ReportSortDir, ReportTable } from "#shared/reports/tables.ts";
import { businessToday } from "#shared/rules/business-date.ts";
import { dateRangePresetLabel, formatCompactDateSpan } from "#ui/accounting/dates.ts";
import { VoucherViewModal } from "#ui/accounting/entry/voucher-view-modal.tsx";
import { GstPeriodPicker } from "#ui/accounting/gst/period-picker.tsx";
import { GstRegistrationPicker } from "#ui/accounting/gst/registration-picker.tsx";
import { api } from "#ui/api/endpoints.ts";
import { useReportTable } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import { useSavedFilters } from "#ui/kit/filters/use-saved-filters.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useDebouncedValue } from "#ui/kit/list/debounced-value.ts";
import { usePermission } from "#ui/session/permissions.ts";
import {
  DateRangeButton,
  InvoiceSeriesSelect,
  REPORT_DATE_PRESETS,
  REPORT_SEARCH_DEBOUNCE_MS,
  ReportSearchBox,
  ToolbarSelect,
} from "../frame/controls.tsx";
import { ReportExportMenu } from "../frame/export-menu.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { pageRange, REPORT_PAGE_SIZE, useCursorPager } from "../frame/report-pages.ts";
import {
  ReportBody,
  ReportEmptyMessage,
  ReportPager,
  ShowingRange,
  TableCard,
} from "../frame/table-card.tsx";
import { searchDetails, useReportExport } from "../frame/use-report-export.ts";
import { headlineTotals, reportColumnLabel, reportExportLabels } from "./cells.ts";
import { EMPTY_REPORT_FILTERS, TableFilterButton } from "./filters.tsx";
import { GstTableNotices } from "./gst-notices.tsx";
import { ServerReportTable } from "./report-table.tsx";

const ALL_MOVEMENTS = "all";

/** Any report that the shop's server describes by itself. Each begins with its own choices. */
export function ReportTableScreen() {
  const { reportId = "" } = useParams();
  return <TableReport key={reportId} reportId={reportId} />;
}

function TableReport({ reportId }: { reportId: string }) {
  const gstKind = gstReportPeriodKind(reportId);
  const isAsOf = reportIsAsOf(reportId);
  const [dates, setDates] = useState<DateRangeValue>({ preset: "month" });
  const [gstPeriod, setGstPeriod] = useState(() => gstKind && defaultGstPeriod(gstKind, businessToday()));
  const [registrationId, setRegistrationId] = useState<string | null>(null);
  const [search, setSearch] = useState("");
  const [series, setSeries] = useState<string>(ALL_INVOICE_SERIES);
  const [movement, setMovement] = useState<StockReason | null>(null);
  const [sort, setSort] = useState<{ sort: string; dir: ReportSortDir } | null>(null);
  const [openEntry, setOpenEntry] = useState<string | null>(null);
  const filters = useSavedFilters(`report.${reportId}`, EMPTY_REPORT_FILTERS);
  const canOpen = usePermission("accounting.view");
  const pager = useCursorPager();

  const sought = useDebouncedValue(search, REPORT_SEARCH_DEBOUNCE_MS);
  const range = gstKind || isAsOf ? { from: null, to: null } : resolveDateRange(dates);
  const query = {
    ...range,
    ...sort,
    ...filters.filters,
    period: gstPeriod,
    registrationId,
    search: sought,
    invoiceSeries: series === ALL_INVOICE_SERIES ? null : series,
    movementType: movement,
  };
  const read = useReportTable(reportId, {
    ...query,
    cursor: pager.cursor,
    limit: REPORT_PAGE_SIZE,
    withTotal: true,
  });
  const { data } = read;
  const rowCount = data?.rows.length ?? 0;
  const pages = pageRange(pager.page, rowCount, data?.total ?? 0);
  const nextCursor = data?.nextCursor;

  const title = translate(`reports.table.${reportId}.title`);
  const subtitle = gstPeriod
    ? `${gstPeriodLabel(gstPeriod)} · ${translate("reports.gst.gstin")} ${data?.gst?.registration.gstin ?? translate("reports.gst.noGstin")}`
    : isAsOf
      ? translate("reports.table.asOfToday")
      : formatCompactDateSpan(range.from, range.to);
  const exports = useReportExport(async () => {
    const whole = await api.reports.tableExport(reportId, query);
    const { reportExportTable } = await import("#ui/export/report-table.ts");
    return {
      fileBase: reportId,
      title,
      details: [subtitle, ...searchDetails(sought)],
      table: reportExportTable(whole, reportExportLabels(whole.gst?.registration)),
    };
  }, rowCount > 0);

  /** Another question begins with its first page. */
  const anew =
    <Value,>(change: (value: Value) => void) =>
    (value: Value) => {
      change(value);
      pager.reset();
    };
  const sortBy = anew((key: string) => {
    const isTurned = data?.sort.key === key && data.sort.dir === "desc";
    setSort({ sort: key, dir: isTurned ? "asc" : "desc" });
  });
  return (
    <ReportFrame
      title={title}
      subtitle={subtitle}
      actions={<ReportExportMenu {...exports} guide="reports.table.export" />}
      controls={
        <>
          <ReportSearchBox
            value={search}
            onChange={anew(setSearch)}
            placeholder={translate("reports.table.searchPlaceholder")}
            guide="reports.table.search"
          />
          {gstKind && gstPeriod && (
            <>
              <GstPeriodPicker
                kind={gstKind}
                period={gstPeriod}
                onChange={anew(setGstPeriod)}
                guide="reports.table.gst-period"
              />
              <GstRegistrationPicker
                registration={data?.gst?.registration}
                registrations={data?.gst?.registrations}
                onPick={anew(setRegistrationId)}
                guide="reports.table.gst-registration"
              />
            </>
          )}
          {isAsOf && <AsOfToday />}
          {!gstKind && !isAsOf && (
            <DateRangeButton
              label={dateRangePresetLabel(dates)}
              value={dates}
              presets={REPORT_DATE_PRESETS}
              onChange={anew(setDates)}
              guide="reports.table.date-range"
            />
          )}
          <TableFilterButton reportId={reportId} controls={filters} onApplied={pager.reset} />
          {reportId === "stock-mov" && <MovementTypeSelect value={movement} onChange={anew(setMovement)} />}
          {reportTakesSeriesFilter(reportId) && (
            <InvoiceSeriesSelect value={series} onChange={anew(setSeries)} guide="reports.table.series" />
          )}
        </>
      }
      summary={
        <>
          <GstTableNotices reportId={reportId} gst={data?.gst} />
          {data && <TotalCards answer={data} />}
        </>
      }
      guide="reports.table.screen"
    >
      <TableCard
        caption={<ShowingRange pages={pages} noun={translate("reports.table.rows")} />}
        footer={
          rowCount > 0 && (
            <ReportPager
              page={pager.page}
              pageCount={pages.pageCount}
              onPrev={pager.prev}
              onNext={nextCursor ? () => pager.next(nextCursor) : undefined}
              guide="reports.table"
            />
          )
        }
        guide="reports.table.table"
      >
        <ReportBody read={read}>
          {(answer) =>
            answer.rows.length === 0 ? (
              <ReportEmptyMessage
                message={translate(isAsOf ? "reports.table.emptyNow" : "reports.table.empty")}
              />
            ) : (
              <ServerReportTable
                answer={answer}
                onSort={sortBy}
                onOpen={answer.drill && canOpen ? setOpenEntry : undefined}
              />
            )
          }
        </ReportBody>
      </TableCard>
      {openEntry && <VoucherViewModal entryId={openEntry} onClose={() => setOpenEntry(null)} />}
    </ReportFrame>
  );
}

/** In the place of the dates: such a report knows only how things stand now. */
const AsOfToday = () => (
  <span className="inline-flex h-7 items-center gap-1.5 px-2 text-label text-ink-3">
    <Icon name="calendar" />
    {translate("reports.table.asOfToday")}
  </span>
);

interface MovementTypeSelectProps {
  value: StockReason | null;
  onChange: (reason: StockReason | null) => void;
}

const MovementTypeSelect = ({ value, onChange }: MovementTypeSelectProps) => (
  <ToolbarSelect
    label={translate("reports.table.movementType")}
    value={value ?? ALL_MOVEMENTS}
    resting={ALL_MOVEMENTS}
    options={[
      { value: ALL_MOVEMENTS, label: translate("reports.table.allTypes") },
      ...STOCK_REASONS.map((reason) => ({
        value: reason,
        label: translate(`reports.movementType.${reason}`),
      })),
    ]}
    onChange={(chosen) => onChange(STOCK_REASONS.find((reason) => reason === chosen) ?? null)}
    guide="reports.table.movement-type"
  />
);

function TotalCards({ answer }: { answer: ReportTable }) {
  const totals = headlineTotals(answer);
  if (totals.length === 0) return null;
  return (
    <ReportKpiGrid>
      {totals.map(({ key, value }) => (
        <KpiCard
          key={key}
          label={reportColumnLabel(key, answer.gst?.registration)}
          value={value}
          guide="reports.table.total-card"
        />
      ))}
    </ReportKpiGrid>
  );
}
