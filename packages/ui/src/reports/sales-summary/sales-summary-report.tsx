/*
 * Shows the bills of a period page by page, with key figures above and a whole-period export.
 * Period, search and series make up one query, which feeds the pager, the read and the export
 * alike. The pager supplies the cursor for the read, and the answer then goes to the figures and
 * to the table. What is shown is labelled by the query that was answered, which may lag behind the
 * one just chosen. Screen and file share the column list and the small text helpers, so both use
 * the same words.
 */
import type {
  SalesSummaryMetrics,
  SalesSummaryResponse,
  SalesSummaryRow,
} from "#shared/reports/sales-summary.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { useDateRange } from "#ui/data/day.ts";
import { useReadAnswer } from "#ui/data/last-answer.ts";
import { fetchWholeSalesSummary } from "#ui/data/reports.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import type { DateRangeValue } from "#ui/kit/dates/range.ts";
import { useLeftState } from "#ui/kit/list/left-state.ts";
import { useSought } from "#ui/kit/list/list-state.ts";
import { TableBody, TableCell, TableHead, TableRow } from "#ui/kit/list/table.tsx";
import { formatCompactDateSpan } from "#ui/lib/date-span.ts";
import type { ExportTable } from "#ui/lib/export-table.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import {
  DateRangeButton,
  InvoiceSeriesSelect,
  REPORT_DATE_PRESETS,
  ReportSearchBox,
} from "../frame/controls.tsx";
import { useNarrowedDetails } from "../frame/headings.ts";
import { figure, NO_FIGURE, ReportFigures } from "../frame/kpi-card.tsx";
import { PagedTableCard } from "../frame/paged-table-card.tsx";
import { ReportFrame } from "../frame/report-frame.tsx";
import { REPORT_PAGE_SIZE, useCursorPager } from "../frame/report-pages.ts";
import { FigureTable, SortableHeaderCell, SpareRow, TableTotals } from "../frame/table-card.tsx";

/** Every bill of a period, newest first. */
export function SalesSummaryReport() {
  // The three choices are kept under their own names, so the report is found again as it was left.
  // The names must stay distinct from those of other reports.
  const [period, setPeriod] = useLeftState<DateRangeValue>("sales-summary.period", { preset: "month" });
  const [search, setSearch] = useLeftState("sales-summary.search", "");
  const [series, setSeries] = useLeftState<string | null>("sales-summary.series", null);
  // The box shows search at once, while the query uses sought, so the two can differ while someone
  // is typing.
  const sought = useSought(search);
  const { from, to } = useDateRange(period);
  // Holds just what narrows the report, without cursor or limit. The pager starts over when it
  // changes, and the export reads all pages by it. A blank search goes out as null.
  const query = { from, to, search: sought || null, invoiceSeries: series };
  // Must come before the read, which takes its cursor from here.
  const pager = useCursorPager("sales-summary", query);
  const read = useReadAnswer(api.reports.salesSummary, {
    ...query,
    cursor: pager.cursor,
    limit: REPORT_PAGE_SIZE,
  });
  // While another query is being read, data is still the earlier answer, answered is the query it
  // belongs to, and isCurrent tells the frame that the two choices differ.
  const { data, answered, isCurrent } = read;
  // Puts the search and series of a query into words. They go into the file's details, and whether
  // there are any also picks the empty text: "no matches" for a narrowed query, "no sales" for a
  // bare period.
  const narrowedDetails = useNarrowedDetails();

  // Taken from answered and not from the chosen dates, so the heading keeps to the figures under
  // it. The file is offered only when the page has rows, and it fetches the whole report on
  // demand, because data holds no more than one page.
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
        empty={translate(narrowedDetails(answered).length > 0 ? "common.noMatches" : "analytics.noSales")}
        guide="reports.sales"
      >
        {(answer) => <SalesSummaryTable answer={answer} />}
      </PagedTableCard>
    </ReportFrame>
  );
}

/**
 * Before the first answer metrics is undefined and each figure shows its placeholder. The bill
 * count tests the object and not the number, so a period without bills shows 0 and not the
 * placeholder. Returns alone are marked as bad when they rise.
 */
const SalesFigures = ({ metrics }: { metrics: SalesSummaryMetrics | undefined }) => (
  <ReportFigures
    comparison={translate("reports.sales.vsPrevious")}
    figures={{
      "metric-bills": [
        translate("reports.sales.totalBills"),
        metrics ? String(metrics.billCount) : NO_FIGURE,
        { icon: "calendarSm", delta: metrics?.billCountDeltaPct },
      ],
      "metric-avg": [
        translate("reports.sales.avgBill"),
        figure(metrics?.avgBillValue),
        { icon: "rupeeSign", delta: metrics?.avgBillValueDeltaPct },
      ],
      "metric-returns": [
        translate("reports.sales.returns"),
        figure(metrics?.returns),
        { icon: "repeat", delta: metrics?.returnsDeltaPct, riseIsGood: false },
      ],
      "metric-total": [
        translate("reports.col.totalSales"),
        figure(metrics?.totalSales),
        { delta: metrics?.totalSalesDeltaPct },
      ],
    }}
    main="metric-total"
    guide="reports.sales"
  />
);

/**
 * The order here is the order of the cells in BillRow and in the export, and the footer counts on
 * it too: 4 columns before and with Items, 1 for Amount, 2 after it. Each id also ends a
 * translation key, as in reports.sales.colDate.
 */
export const SALES_COLUMNS = [
  { id: "Date", type: "date" },
  { id: "Bill", type: "text" },
  { id: "Customer", type: "text" },
  { id: "Items", type: "int" },
  { id: "Amount", type: "money" },
  { id: "Payment", type: "text" },
  { id: "Status", type: "text" },
] as const;

/**
 * A bill without a number gives null and not a dash, so the table can put "-" while the file gets
 * an empty value. "I-1" becomes "#I-1".
 */
export const billNumberText = ({ billNumber }: SalesSummaryRow) => (billNumber ? `#${billNumber}` : null);
/**
 * Only a missing name becomes the walk-in wording.
 */
export const customerText = ({ customerName }: SalesSummaryRow) => customerName ?? translate("words.walkIn");
/**
 * The mode is part of the key, "upi" giving reports.sales.mode.upi, so a new mode needs its
 * translation.
 */
export const modeText = ({ paymentMode }: SalesSummaryRow) => translate(`reports.sales.mode.${paymentMode}`);
export const statusText = ({ paymentStatus }: SalesSummaryRow) =>
  translate(`reports.sales.status.${paymentStatus}`);

/** "Total (847 bills)" */
export const totalLabel = ({ totalBillCount }: SalesSummaryResponse) =>
  `${translate("words.total")} (${totalBillCount} ${translate("words.billMany")})`;

/**
 * Amounts and dates go out as the answer has them, with the column's type saying how to treat
 * them. The total sits in the fifth place, under Amount, and comes from the answer and not from a
 * sum over the rows.
 */
const salesSummaryExport = (answer: SalesSummaryResponse): ExportTable => ({
  columns: SALES_COLUMNS.map(({ id, type }) => ({ header: translate(`reports.sales.col${id}`), type })),
  rows: answer.rows.map((row) => [
    row.date,
    billNumberText(row),
    customerText(row),
    row.itemCount,
    row.amount,
    modeText(row),
    statusText(row),
  ]),
  totals: [null, null, null, null, answer.totalAmount, null, null],
  totalLabel: totalLabel(answer),
});

/**
 * Has to cover each payment status: one without an entry here would give the badge no tone.
 */
const STATUS_TONES = { paid: "success", partial: "warning", unpaid: "error" } as const;

/**
 * Only the date column carries a sort mark, in line with bills coming newest first. The footer
 * speaks of the whole period, so under a page of 50 bills it may count 51. Its spans of 4, 1 and 2
 * must add up to the seven columns.
 */
const SalesSummaryTable = ({ answer }: { answer: SalesSummaryResponse }) => (
  <FigureTable>
    <TableHead>
      <tr>
        {SALES_COLUMNS.map(({ id, type }) => (
          <SortableHeaderCell
            key={id}
            align={type === "int" || type === "money" ? "right" : "left"}
            sort={id === "Date" ? "desc" : undefined}
          >
            {translate(`reports.sales.col${id}`)}
          </SortableHeaderCell>
        ))}
      </tr>
    </TableHead>
    <TableBody>
      {answer.rows.map((row) => (
        <BillRow key={row.billId} row={row} />
      ))}
      <SpareRow span={SALES_COLUMNS.length} />
    </TableBody>
    <TableTotals>
      <tr>
        <TableCell colSpan={4}>{totalLabel(answer)}</TableCell>
        <TableCell align="right">{formatRupees(answer.totalAmount)}</TableCell>
        <TableCell colSpan={2} />
      </tr>
    </TableTotals>
  </FigureTable>
);

/**
 * The cells follow SALES_COLUMNS one by one. The customer's column is limited in width, so the
 * title repeats the full text.
 */
const BillRow = ({ row }: { row: SalesSummaryRow }) => (
  <TableRow guide="reports.sales.row">
    <TableCell className="text-ink-2">{formatDayMonthYear(row.date)}</TableCell>
    <TableCell className="font-medium">{billNumberText(row) ?? "-"}</TableCell>
    <TableCell className="max-w-60" title={customerText(row)}>
      {customerText(row)}
    </TableCell>
    <TableCell align="right">{row.itemCount}</TableCell>
    <TableCell align="right" className="font-medium">
      {formatRupees(row.amount)}
    </TableCell>
    <TableCell>{modeText(row)}</TableCell>
    <TableCell>
      <ToneBadge tone={STATUS_TONES[row.paymentStatus]}>{statusText(row)}</ToneBadge>
    </TableCell>
  </TableRow>
);
