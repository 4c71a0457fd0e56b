import type { SalesSummaryMetrics } from "#shared/reports/sales-summary.ts";
import { useDateRange } from "#ui/data/day.ts";
import { fetchWholeSalesSummary, useSalesSummaryReport } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useSought } from "#ui/kit/list/list-state.ts";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import {
  DateRangeButton,
  InvoiceSeriesSelect,
  REPORT_DATE_PRESETS,
  ReportSearchBox,
} from "../frame/controls.tsx";
import { useNarrowedDetails } from "../frame/headings.ts";
import { figure, KpiCard, NO_FIGURE, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { PagedTableCard } from "../frame/paged-table-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { REPORT_PAGE_SIZE, useCursorPager } from "../frame/report-pages.ts";
import { salesSummaryExport } from "./sales-summary.ts";
import { SalesSummaryTable } from "./sales-summary-table.tsx";

/** Every bill of a period, newest first. */
export function SalesSummaryReport() {
  const [period, setPeriod] = useLeftState<DateRangeValue>("sales-summary.period", { preset: "month" });
  const [search, setSearch] = useLeftState("sales-summary.search", "");
  const [series, setSeries] = useLeftState<string | null>("sales-summary.series", null);
  const sought = useSought(search);
  const { from, to } = useDateRange(period);
  const query = { from, to, search: sought || null, invoiceSeries: series };
  const pager = useCursorPager("sales-summary", query);
  const read = useSalesSummaryReport({ ...query, cursor: pager.cursor, limit: REPORT_PAGE_SIZE });
  const { data, answered, isCurrent } = read;
  const narrowedDetails = useNarrowedDetails();

  const subtitle = formatCompactDateSpan(answered.from, answered.to);
  return (
    <ReportFrame
      title={translate("reports.sales.title")}
      subtitle={subtitle}
      file={
        data &&
        data.rows.length > 0 &&
        (async () => ({
          fileBase: "sales-summary",
          details: [subtitle, ...narrowedDetails(query)],
          table: salesSummaryExport(await fetchWholeSalesSummary(query)),
        }))
      }
      controls={
        <>
          <ReportSearchBox
            value={search}
            onChange={setSearch}
            label={translate("reports.sales.searchPlaceholder")}
            guide="reports.sales.search"
          />
          <DateRangeButton
            value={period}
            presets={REPORT_DATE_PRESETS}
            onChange={setPeriod}
            guide="reports.sales.date-range"
          />
          <InvoiceSeriesSelect value={series} onChange={setSeries} guide="reports.sales.series" />
        </>
      }
      summary={<SalesFigures metrics={data?.metrics} />}
      isCurrent={isCurrent}
      guide="reports.sales"
    >
      <PagedTableCard
        pager={pager}
        read={read}
        total={data?.totalBillCount ?? 0}
        noun={translate("reports.sales.transactions")}
        empty={translate(narrowedDetails(answered).length > 0 ? "common.noMatches" : "reports.sales.empty")}
        guide="reports.sales"
      >
        {(answer) => <SalesSummaryTable answer={answer} />}
      </PagedTableCard>
    </ReportFrame>
  );
}

function SalesFigures({ metrics }: { metrics: SalesSummaryMetrics | undefined }) {
  const comparison = translate("reports.sales.vsPrevious");
  return (
    <ReportKpiGrid>
      <KpiCard
        icon="calendarSm"
        label={translate("reports.sales.totalBills")}
        value={metrics ? String(metrics.billCount) : NO_FIGURE}
        delta={metrics?.billCountDeltaPct}
        comparison={comparison}
        guide="reports.sales.metric-bills"
      />
      <KpiCard
        icon="rupeeSign"
        label={translate("reports.sales.avgBill")}
        value={figure(metrics?.avgBillValue)}
        delta={metrics?.avgBillValueDeltaPct}
        comparison={comparison}
        guide="reports.sales.metric-avg"
      />
      <KpiCard
        icon="repeat"
        label={translate("reports.sales.returns")}
        value={figure(metrics?.returns)}
        delta={metrics?.returnsDeltaPct}
        riseIsGood={false}
        comparison={comparison}
        guide="reports.sales.metric-returns"
      />
      <KpiCard
        main
        label={translate("reports.sales.totalSales")}
        value={figure(metrics?.totalSales)}
        delta={metrics?.totalSalesDeltaPct}
        comparison={comparison}
        guide="reports.sales.metric-total"
      />
    </ReportKpiGrid>
  );
}
