import { useState } from "react";
import type { BreakdownDetail as BreakdownFigures } from "#shared/reports/dashboard-details.ts";
import { useDashboardDetail } from "#ui/data/dashboard.ts";
import { CardSection } from "#ui/figures/card-section.tsx";
import { type BreakdownMeasure, breakdownMeasures, formatMeasure } from "#ui/figures/cards/figure-cards.tsx";
import { HBarChart } from "#ui/figures/charts/h-bar-chart.tsx";
import { ChartLegend, comparedPeriods } from "#ui/figures/charts/legend.tsx";
import { TrendChart } from "#ui/figures/charts/trend-chart.tsx";
import { KpiTiles } from "#ui/figures/kpi-tile.tsx";
import { sharePercent, sumOf } from "#ui/figures/labels.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { formatCount, formatRupees, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { type DetailProps, InsightQueryState, NoSalesNote, SectionPair } from "../detail-page.tsx";
import { comparedColumns, DetailTable } from "../detail-table.tsx";
import {
  type BreakdownKind,
  type BreakdownRow,
  breakdownRowLabel,
  rankedRows,
  rowTrend,
} from "./breakdown.ts";
import { averageBill } from "./sales.ts";

/** What each payment method, counter or member of staff sold. */
export function BreakdownDetail({ kind, query, toolbar }: DetailProps & { kind: BreakdownKind }) {
  const read = useDashboardDetail(kind, query);
  // Both outlast the figures: another period shows the same row.
  const [measure, setMeasure] = useState<BreakdownMeasure>("revenue");
  const [pickedKey, pick] = useState<string | null>(null);
  return (
    <InsightQueryState toolbar={toolbar(read.data?.window)} query={read}>
      {(detail) =>
        detail.rows.length === 0 ? (
          <NoSalesNote />
        ) : (
          <BreakdownDetailBody
            detail={detail}
            measure={measure}
            onMeasure={setMeasure}
            pickedKey={pickedKey}
            onPick={pick}
          />
        )
      }
    </InsightQueryState>
  );
}

interface BreakdownDetailBodyProps {
  detail: BreakdownFigures;
  measure: BreakdownMeasure;
  onMeasure: (measure: BreakdownMeasure) => void;
  pickedKey: string | null;
  onPick: (key: string) => void;
}

function BreakdownDetailBody({ detail, measure, onMeasure, pickedKey, onPick }: BreakdownDetailBodyProps) {
  const { card: kind, rows } = detail;
  const guide = `insights.detail-${kind}`;
  const picked = rows.find((row) => row.key === pickedKey) ?? rows[0];
  const ranked = rankedRows(rows, measure);
  const labelOf = (row: BreakdownRow) => breakdownRowLabel(kind, row);
  // What was paid: part of it may still be owed, and a bill paid in two ways has two payments.
  const isPaid = kind === "payments";
  const sold = translate(isPaid ? "analytics.kpi.received" : "analytics.kpi.revenue");
  const counted = translate(isPaid ? "analytics.kpi.payments" : "analytics.kpi.bills");
  const average = translate(isPaid ? "analytics.kpi.avgPayment" : "analytics.kpi.avgBill");
  const revenue = sumOf(rows, (row) => row.revenue);
  const bills = sumOf(rows, (row) => row.bills);
  return (
    <>
      <KpiTiles
        figures={{
          revenue: [sold, formatRupeesRounded(revenue)],
          bills: [counted, formatCount(bills)],
          "avg-bill": [average, formatRupeesRounded(averageBill(revenue, bills))],
          count: [
            translate(`analytics.kpi.${kind}Count`),
            String(rows.filter((row) => row.bills > 0).length),
          ],
        }}
        main="revenue"
        guide={guide}
      />
      <SectionPair>
        <CardSection
          title={translate("analytics.ranking")}
          control={
            <SegmentedControl
              size="sm"
              ariaLabel={translate("analytics.measure")}
              value={measure}
              options={
                isPaid
                  ? [
                      { value: "revenue", label: sold },
                      { value: "bills", label: counted },
                    ]
                  : breakdownMeasures()
              }
              onChange={onMeasure}
              guide={`${guide}.measure`}
            />
          }
          guide={`${guide}.ranking`}
        >
          <HBarChart
            points={ranked.map((row) => ({ label: labelOf(row), value: Number(row[measure]) }))}
            format={formatMeasure(measure)}
            unlabelled={translate("analytics.counter.none")}
            description={translate(`analytics.card.${kind}`)}
          />
        </CardSection>
        {picked && <RowTrend detail={detail} measure={measure} picked={picked} onPick={onPick} />}
      </SectionPair>
      <CardSection title={translate("analytics.breakdownTable")} guide={`${guide}.table`} flush>
        <DetailTable
          rows={ranked}
          keyOf={(row) => row.key}
          wayOf={(row) => () => onPick(row.key)}
          isCurrent={(row) => row === picked}
          columns={[
            { head: translate(`analytics.col.${kind}`), isText: true, cell: labelOf },
            { head: sold, cell: (row) => formatRupees(row.revenue) },
            {
              head: translate("analytics.col.share"),
              cell: (row) => sharePercent(Number(row.revenue), revenue),
            },
            { head: counted, cell: (row) => row.bills },
            {
              head: average,
              cell: (row) => (row.bills > 0 ? formatRupees(averageBill(row.revenue, row.bills)) : "—"),
            },
            ...comparedColumns<BreakdownRow>(),
          ]}
        />
      </CardSection>
    </>
  );
}

interface RowTrendProps {
  detail: BreakdownFigures;
  measure: BreakdownMeasure;
  picked: BreakdownRow;
  onPick: (key: string) => void;
}

function RowTrend({ detail, measure, picked, onPick }: RowTrendProps) {
  const { card: kind, rows, grain, previousTrend } = detail;
  const labels = comparedPeriods();
  return (
    <CardSection
      title={translate("analytics.card.trend")}
      control={
        <>
          {previousTrend && <ChartLegend series={labels.seriesLabel} reference={labels.referenceLabel} />}
          <SelectInput
            aria-label={translate(`analytics.pick.${kind}`)}
            wrapperClassName="w-44!"
            className="h-6!"
            value={picked.key}
            onChange={(event) => onPick(event.target.value)}
            guide={`insights.detail-${kind}.pick`}
          >
            {rows.map((row) => (
              <option key={row.key} value={row.key}>
                {breakdownRowLabel(kind, row)}
              </option>
            ))}
          </SelectInput>
        </>
      }
      guide={`insights.detail-${kind}.trend`}
    >
      <TrendChart
        {...labels}
        points={rowTrend(detail, picked.key, measure)}
        grain={grain}
        format={formatMeasure(measure)}
        description={translate("analytics.keyTrendSummary", { name: breakdownRowLabel(kind, picked) })}
      />
    </CardSection>
  );
}
