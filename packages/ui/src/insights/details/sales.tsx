/*
 * Shows the sales of a period as tiles, a trend, bars by weekday and by hour, and a table of the
 * trend's points. One read supplies all of it. The only state is the chosen measure, which changes
 * nothing but the trend chart; the weekday and hour bars stay with revenue. Trimming the hours,
 * averaging and picking a point's values are left to the helpers in sales.ts.
 */
import { useState } from "react";
import type { SalesDetail as SalesFigures } from "#shared/reports/dashboard-details.ts";
import type { DashboardTrendPoint } from "#shared/reports/dashboards.ts";
import { useDashboardDetail } from "#ui/data/dashboard.ts";
import { CardSection, SectionNote, SectionRow } from "#ui/figures/card-section.tsx";
import { formatMeasure } from "#ui/figures/cards/figure-cards.tsx";
import { ChartLegend, comparedPeriods } from "#ui/figures/charts/legend.tsx";
import { TrendChart } from "#ui/figures/charts/trend-chart.tsx";
import { VBarChart } from "#ui/figures/charts/v-bar-chart.tsx";
import { KpiTiles } from "#ui/figures/kpi-tile.tsx";
import { bucketLabel, comparisonLabel, hourLabel, isToCome, weekdayLabel } from "#ui/figures/labels.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import {
  formatCount,
  formatQty,
  formatRupees,
  formatRupeesCompact,
  formatRupeesRounded,
} from "#ui/lib/money-format.ts";
import { type DetailProps, InsightQueryState, SectionPair } from "../detail-page.tsx";
import { comparedColumns, DetailTable } from "../detail-table.tsx";
import { averageBill, openHours, SALES_MEASURES, type SalesMeasure, trendValues } from "./sales.ts";

const GUIDE = "insights.detail-sales";

export function SalesDetail({ query, toolbar }: DetailProps) {
  const read = useDashboardDetail("sales", query);
  // Held above the query state and not in the trend, so the choice outlives the body when that is
  // taken down and drawn again for another period.
  const [measure, setMeasure] = useState<SalesMeasure>("revenue");
  return (
    <InsightQueryState toolbar={toolbar(read.data?.window)} query={read}>
      {(detail) => <SalesDetailBody detail={detail} measure={measure} onMeasure={setMeasure} />}
    </InsightQueryState>
  );
}

interface MeasuredSalesProps {
  detail: SalesFigures;
  measure: SalesMeasure;
  onMeasure: (measure: SalesMeasure) => void;
}

/**
 * The measure and its setter are passed through to the trend alone. A weekday is known only by its
 * place in byWeekday, so that list has to come in the order weekdayLabel counts in, with days
 * without sales included; leaving one out would shift the labels after it.
 */
const SalesDetailBody = ({ detail, ...measured }: MeasuredSalesProps) => (
  <>
    <SalesTiles detail={detail} />
    <SectionRow>
      <SalesTrend detail={detail} {...measured} />
    </SectionRow>
    <SectionPair>
      <CardSection title={translate("analytics.byWeekday")} guide={`${GUIDE}.by-weekday`}>
        <VBarChart
          points={detail.byWeekday.map(({ revenue }, day) => ({
            label: weekdayLabel(day),
            value: Number(revenue),
          }))}
          format={formatRupeesCompact}
          description={translate("analytics.byWeekday")}
        />
      </CardSection>
      <SalesByHour detail={detail} />
    </SectionPair>
    <SalesTable detail={detail} />
  </>
);

/**
 * Counts come as text here, while formatCount is given a number.
 */
const countText = (count: string) => formatCount(Number(count));

/**
 * Each entry names a field of the detail, which also ends the translation key, and the guide name
 * that becomes the tile's key. The two differ for avgBill and avg-bill, so neither can be derived
 * from the other. The const assertion keeps the names literal, which lets them index the detail
 * with the right types.
 */
function SalesTiles({ detail }: { detail: SalesFigures }) {
  const tiles = [
    { figure: "revenue", guide: "revenue", format: formatRupeesRounded },
    { figure: "bills", guide: "bills", format: countText },
    { figure: "avgBill", guide: "avg-bill", format: formatRupeesRounded },
    { figure: "unitsSold", guide: "units", format: formatQty },
    { figure: "customers", guide: "customers", format: countText },
    { figure: "discount", guide: "discount", format: formatRupeesRounded, inverted: true },
  ] as const;
  const subLabel = comparisonLabel(detail.window.comparison);
  // What is left in rest is at most the inverted flag, so only the discount tile gets it: its
  // options become deltaPct, subLabel and inverted, those of the others just the first two.
  const figures = tiles.map(({ figure, guide, format, ...rest }) => {
    const { current, deltaPct } = detail[figure];
    return [guide, [translate(`analytics.kpi.${figure}`), format(current), { deltaPct, subLabel, ...rest }]];
  });
  return <KpiTiles figures={Object.fromEntries(figures)} guide={GUIDE} />;
}

/**
 * The legend appears once a single point knows its earlier revenue, since without one there is no
 * second series to explain. The same labels go to legend and chart, so both name the periods
 * alike. Switching the measure changes each point's value, for example revenue of 500 over 4 bills
 * gives 125 as the average, but the spoken summary keeps giving the total revenue.
 */
function SalesTrend({ detail: { trend, revenue }, measure, onMeasure }: MeasuredSalesProps) {
  const labels = comparedPeriods();
  return (
    <CardSection
      title={translate("analytics.card.trend")}
      control={
        <>
          {trend.points.some((point) => point.previousRevenue !== null) && (
            <ChartLegend series={labels.seriesLabel} reference={labels.referenceLabel} />
          )}
          <SegmentedControl
            size="sm"
            ariaLabel={translate("analytics.measure")}
            value={measure}
            options={SALES_MEASURES.map((value) => ({
              value,
              label: translate(`analytics.metric.${value}`),
            }))}
            onChange={onMeasure}
            guide={`${GUIDE}.measure`}
          />
        </>
      }
      guide={`${GUIDE}.trend`}
    >
      <TrendChart
        {...labels}
        height={200}
        points={trend.points.map((point) => ({ label: point.label, ...trendValues(point, measure) }))}
        grain={trend.grain}
        format={formatMeasure(measure)}
        description={translate("analytics.trendSummary", { total: formatRupees(revenue.current) })}
      />
    </CardSection>
  );
}

function SalesByHour({ detail }: { detail: SalesFigures }) {
  // Bills decide the range, not revenue: with bills at 10 and 13 the bars run over 10, 11, 12 and
  // 13, and the hours before and after are cut. A period without a bill gives no hours and so the
  // note.
  const hours = openHours(detail.byHour);
  return (
    <CardSection title={translate("analytics.byHour")} guide={`${GUIDE}.by-hour`}>
      {hours.length === 0 ? (
        <SectionNote>{translate("analytics.noSales")}</SectionNote>
      ) : (
        <VBarChart
          points={hours.map(({ hour, revenue }) => ({ label: hourLabel(hour), value: Number(revenue) }))}
          format={formatRupeesCompact}
          description={translate("analytics.byHour")}
        />
      )}
    </CardSection>
  );
}

/**
 * Rows still to come are dropped, and so are those with no bill now and no revenue before. An
 * unknown earlier revenue counts as none, since Number(null) is 0. A row with earlier revenue but
 * no bills stays, because the drop to nothing is worth seeing. Labels serve as row keys and so
 * have to be unique within the trend.
 */
const SalesTable = ({ detail: { trend } }: { detail: SalesFigures }) => (
  <CardSection title={translate("analytics.breakdownTable")} guide={`${GUIDE}.table`} flush>
    <DetailTable
      isLong
      rows={trend.points.filter(
        ({ label, bills, previousRevenue }) => !isToCome(label) && (bills > 0 || Number(previousRevenue) > 0),
      )}
      keyOf={(point) => point.label}
      columns={[
        {
          head: translate("analytics.col.period"),
          isText: true,
          cell: (point) => bucketLabel(point.label, trend.grain),
        },
        { head: translate("analytics.col.revenue"), cell: (point) => formatRupees(point.revenue) },
        { head: translate("analytics.col.bills"), cell: (point) => point.bills },
        {
          head: translate("analytics.col.avgBill"),
          // A row kept only for its earlier revenue has 0 bills; averageBill answers 0 there,
          // where a plain division of 0 by 0 would print NaN.
          cell: (point) => formatRupees(averageBill(point.revenue, point.bills)),
        },
        ...comparedColumns<DashboardTrendPoint>(),
      ]}
    />
  </CardSection>
);
