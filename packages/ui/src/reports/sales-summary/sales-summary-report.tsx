import { useState } from "react";
import { ALL_INVOICE_SERIES } from "#shared/commerce/invoice-series.ts";
import type { SalesSummaryMetrics } from "#shared/reports/sales-summary.ts";
import { formatCompactDateSpan } from "#ui/accounting/dates.ts";
import { fetchWholeSalesSummary, useSalesSummaryReport } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type DateRangeValue, resolveDateRange } from "#ui/kit/dates/range.ts";
import { dateRangePresetLabel } from "#ui/kit/dates/range-label.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import {
  DateRangeButton,
  InvoiceSeriesSelect,
  REPORT_DATE_PRESETS,
  REPORT_SEARCH_DEBOUNCE_MS,
  ReportSearchBox,
} from "../frame/controls.tsx";
import { ReportExportMenu } from "../frame/export-menu.tsx";
import { KpiCard, ReportKpiGrid } from "../frame/kpi-card.tsx";
import { PagedTableCard } from "../frame/paged-table-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { REPORT_PAGE_SIZE, useCursorPager } from "../frame/report-pages.ts";
import { ReportBody, ReportEmptyMessage } from "../frame/table-card.tsx";
import { searchDetails, useReportExport } from "../frame/use-report-export.ts";
import { salesSummaryExport } from "./sales-summary.ts";
import { SalesSummaryTable } from "./sales-summary-table.tsx";

const NO_SALES: SalesSummaryMetrics = {
  totalSales: "0",
  totalSalesDeltaPct: null,
  billCount: 0,
  billCountDeltaPct: null,
  avgBillValue: "0",
  avgBillValueDeltaPct: null,
  returns: "0",
  returnsDeltaPct: null,
};

/** Every bill of a period, newest first. */
export function SalesSummaryReport() {
  const [period, setPeriod] = useState<DateRangeValue>({ preset: "month" });
  const [search, setSearch] = useState("");
  const [series, setSeries] = useState<string>(ALL_INVOICE_SERIES);
  const pager = useCursorPager();
  const { anew } = pager;
  const sought = useDebouncedValue(search, REPORT_SEARCH_DEBOUNCE_MS);
  const { from, to } = resolveDateRange(period);
  const query = {
    from,
    to,
    search: sought || null,
    invoiceSeries: series === ALL_INVOICE_SERIES ? null : series,
  };
  const read = useSalesSummaryReport({ ...query, cursor: pager.cursor, limit: REPORT_PAGE_SIZE });
  const rowCount = read.data?.rows.length ?? 0;

  const title = translate("reports.sales.title");
  const subtitle = formatCompactDateSpan(from, to);
  const exports = useReportExport(
    rowCount > 0 &&
      (async () => ({
        fileBase: "sales-summary",
        title,
        details: [subtitle, ...searchDetails(sought)],
        table: salesSummaryExport(await fetchWholeSalesSummary(query)),
      })),
  );
  return (
    <ReportFrame
      title={title}
      subtitle={subtitle}
      actions={<ReportExportMenu {...exports} guide="reports.sales.export" />}
      controls={
        <>
          <ReportSearchBox
            value={search}
            onChange={anew(setSearch)}
            placeholder={translate("reports.sales.searchPlaceholder")}
            guide="reports.sales.search"
          />
          <DateRangeButton
            label={dateRangePresetLabel(period)}
            value={period}
            presets={REPORT_DATE_PRESETS}
            onChange={anew(setPeriod)}
            guide="reports.sales.date-range"
          />
          <InvoiceSeriesSelect value={series} onChange={anew(setSeries)} guide="reports.sales.series" />
        </>
      }
      summary={<SalesFigures metrics={read.data?.metrics ?? NO_SALES} />}
      guide="reports.sales.screen"
    >
      <PagedTableCard
        pager={pager}
        read={read}
        total={read.data?.totalBillCount ?? 0}
        noun={translate("reports.sales.transactions")}
        guide="reports.sales"
      >
        <ReportBody read={read}>
          {(answer) =>
            answer.rows.length === 0 ? (
              <ReportEmptyMessage message={translate("reports.sales.empty")} />
            ) : (
              <SalesSummaryTable answer={answer} />
            )
          }
        </ReportBody>
      </PagedTableCard>
    </ReportFrame>
  );
}

function SalesFigures({ metrics }: { metrics: SalesSummaryMetrics }) {
  const comparison = translate("reports.sales.vsPrevious");
  return (
    <ReportKpiGrid>
      <KpiCard
        icon="calendarSm"
        label={translate("reports.sales.totalBills")}
        value={String(metrics.billCount)}
        delta={metrics.billCountDeltaPct}
        comparison={comparison}
        guide="reports.sales.metric-bills"
      />
      <KpiCard
        icon="rupeeSign"
        label={translate("reports.sales.avgBill")}
        value={formatRupees(metrics.avgBillValue)}
        delta={metrics.avgBillValueDeltaPct}
        comparison={comparison}
        guide="reports.sales.metric-avg"
      />
      <KpiCard
        icon="repeat"
        label={translate("reports.sales.returns")}
        value={formatRupees(metrics.returns)}
        delta={metrics.returnsDeltaPct}
        riseIsGood={false}
        comparison={comparison}
        guide="reports.sales.metric-returns"
      />
      <KpiCard
        main
        label={translate("reports.sales.totalSales")}
        value={formatRupees(metrics.totalSales)}
        delta={metrics.totalSalesDeltaPct}
        comparison={comparison}
        guide="reports.sales.metric-total"
      />
    </ReportKpiGrid>
  );
}
