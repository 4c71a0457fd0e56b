/*
 * Draws a dashboard's figure tiles and its cards for trend, categories, dues and breakdowns from
 * figures the caller hands in; none of these components loads them itself. Each card puts its
 * content in a `CardSection` with a `DetailsLink` that runs the caller's `onOpen`, and a note
 * appears where a list or chart would have nothing to show. Charts get plain numbers, so amounts
 * pass through `Number` before they are drawn. The measure chosen in `BreakdownCard` is the only
 * state kept here.
 */
import { useState } from "react";
import type {
  DashboardBreakdownRow,
  DashboardCategory,
  DashboardSummary,
  DashboardTrend,
} from "#shared/reports/dashboards.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { formatCount, formatRupees, formatRupeesCompact, formatRupeesRounded } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { useWayTo } from "#ui/session/places.ts";
import { CardSection, DetailsLink, SectionNote } from "../card-section.tsx";
import { HBarChart } from "../charts/h-bar-chart.tsx";
import { ChartLegend, comparedPeriods } from "../charts/legend.tsx";
import { TrendChart } from "../charts/trend-chart.tsx";
import { KpiTiles } from "../kpi-tile.tsx";
import { comparisonLabel, counterLabel, staffLabel, sumOf } from "../labels.ts";
import { DueCustomerRow, RankedList } from "./rows.tsx";

interface CardProps {
  onOpen: () => void;
  /**
   * Start of the `guide` ids: with `home`, the trend card's link gets `home.card-trend`.
   */
  prefix: string;
}

export const customerCountText = (count: number) =>
  pluralize(count, translate("words.customerOne"), translate("words.customerMany"));

interface KpiRowProps {
  summary: DashboardSummary;
  onOpenSales: () => void;
  onOpenDues: () => void;
  prefix: string;
}

export function KpiRow({ summary, onOpenSales, onOpenDues, prefix }: KpiRowProps) {
  const { revenue, bills, avgBill, dues, window } = summary;
  // The three sales tiles spread this and add their own `deltaPct`, so they share one comparison
  // label and one target. The dues tile leaves it out: its sub-label is the number of customers,
  // it carries no change, and it opens `onOpenDues`.
  const compared = { subLabel: comparisonLabel(window.comparison), onClick: onOpenSales };
  return (
    <KpiTiles
      figures={{
        revenue: [
          translate("analytics.kpi.revenue"),
          formatRupeesRounded(revenue.current),
          { ...compared, deltaPct: revenue.deltaPct },
        ],
        bills: [
          translate("analytics.kpi.bills"),
          formatCount(Number(bills.current)),
          { ...compared, deltaPct: bills.deltaPct },
        ],
        "avg-bill": [
          translate("analytics.kpi.avgBill"),
          formatRupeesRounded(avgBill.current),
          { ...compared, deltaPct: avgBill.deltaPct },
        ],
        outstanding: [
          translate("analytics.kpi.dues"),
          formatRupeesRounded(dues.total),
          { subLabel: customerCountText(dues.customerCount), onClick: onOpenDues },
        ],
      }}
      main="revenue"
      guide={prefix}
    />
  );
}

interface TrendCardProps extends CardProps {
  trend: DashboardTrend;
  /**
   * Comes from the caller and is not summed from `trend.points`, so the two have to cover the same
   * period.
   */
  total: string;
}

export function TrendCard({ trend, total, onOpen, prefix }: TrendCardProps) {
  // A missing previous revenue stays null, since `Number(null)` would turn it into a real 0. One
  // previous value that is not null is enough for the legend to appear. The chart gives way to the
  // note when no point has a value or a previous value other than 0, which also holds for an empty
  // list, because `every` is true there.
  const points = trend.points.map(({ label, revenue, previousRevenue }) => ({
    label,
    value: Number(revenue),
    previous: previousRevenue === null ? null : Number(previousRevenue),
  }));
  const labels = comparedPeriods();
  return (
    <CardSection
      title={translate("analytics.card.trend")}
      meta={`${translate("words.total")} ${formatRupeesRounded(total)}`}
      control={
        points.some((point) => point.previous !== null) && (
          <ChartLegend series={labels.seriesLabel} reference={labels.referenceLabel} />
        )
      }
      link={<DetailsLink onOpen={onOpen} guide={`${prefix}.card-trend`} />}
    >
      {points.every((point) => point.value === 0 && !point.previous) ? (
        <SectionNote>{translate("analytics.noSales")}</SectionNote>
      ) : (
        <TrendChart
          {...labels}
          points={points}
          grain={trend.grain}
          format={formatRupeesCompact}
          description={translate("analytics.trendSummary", { total: formatRupees(total) })}
        />
      )}
    </CardSection>
  );
}

/**
 * Fits categories to the item list: `itemId` is null, so `RankedList` falls back to the name as
 * the row's key, and names have to differ within `rows`. A null name is replaced by the
 * uncategorised label.
 */
export const CategoriesCard = ({
  rows,
  onOpen,
  prefix,
}: CardProps & { rows: readonly DashboardCategory[] }) => (
  <CardSection
    title={translate("analytics.card.categories")}
    link={<DetailsLink onOpen={onOpen} guide={`${prefix}.card-categories`} />}
  >
    <RankedList
      rows={rows.map(({ name, ...figures }) => ({
        ...figures,
        itemId: null,
        itemName: name ?? translate("analytics.uncategorised"),
      }))}
      emptyLabel={translate("analytics.noSales")}
    />
  </CardSection>
);

export function DuesCard({ dues, onOpen, prefix }: CardProps & { dues: DashboardSummary["dues"] }) {
  // `customer.id` is a bill's id when `isInvoice` is set and a customer's id otherwise, so the
  // flag has to be tested before a path is built. Where `wayTo` gives undefined, `DueCustomerRow`
  // is disabled.
  const wayTo = useWayTo();
  return (
    <CardSection
      title={translate("analytics.card.dues")}
      meta={translate("analytics.asOfToday")}
      link={<DetailsLink onOpen={onOpen} guide={`${prefix}.card-dues`} />}
      flush
    >
      <p className="flex items-baseline gap-2 px-4 pb-2">
        <span className="text-figure font-semibold">{formatRupeesRounded(dues.total)}</span>
        <span className="text-label text-ink-3">{customerCountText(dues.customerCount)}</span>
      </p>
      {dues.customers.length === 0 && <SectionNote flush>{translate("analytics.noDues")}</SectionNote>}
      {dues.customers.map((customer) => (
        <DueCustomerRow
          key={customer.id}
          customer={customer}
          onOpen={wayTo(
            customer.isInvoice ? BILLING_ROUTES.bill(customer.id) : CUSTOMER_PATHS.ledgerOf(customer.id),
          )}
        />
      ))}
    </CardSection>
  );
}

interface BreakdownCardProps extends CardProps {
  kind: "counters" | "staff";
  rows: readonly DashboardBreakdownRow[];
}

/**
 * Each value is also a field of the rows, read as `figures[measure]`, and the end of a translation
 * key. A new measure needs both, and a format in `formatMeasure`, where everything but `bills` is
 * written as rupees.
 */
export type BreakdownMeasure = "revenue" | "bills";

/** Counts are whole. */
export const formatMeasure = (measure: BreakdownMeasure | "avg") =>
  measure === "bills" ? (value: number) => formatCount(Math.round(value)) : formatRupeesCompact;

/**
 * `as const` keeps the values as literals, so the options match `BreakdownMeasure` instead of
 * widening to string.
 */
export const breakdownMeasures = () =>
  (["revenue", "bills"] as const).map((value) => ({ value, label: translate(`analytics.metric.${value}`) }));

/** Who or what sold how much. */
export function BreakdownCard({ kind, rows, onOpen, prefix }: BreakdownCardProps) {
  const [measure, setMeasure] = useState<BreakdownMeasure>("revenue");
  const title = translate(`analytics.card.${kind}`);
  // Counts the bills of all rows whichever measure is chosen, so the card's head stays the same
  // when the bars change.
  const bills = sumOf(rows, (row) => row.bills);
  return (
    <CardSection
      title={title}
      meta={pluralize(bills, translate("words.billOne"), translate("words.billMany"))}
      control={
        <SegmentedControl
          size="sm"
          ariaLabel={translate("analytics.measure")}
          value={measure}
          options={breakdownMeasures()}
          onChange={setMeasure}
          guide={`${prefix}.${kind}-measure`}
        />
      }
      link={<DetailsLink onOpen={onOpen} guide={`${prefix}.card-${kind}`} />}
    >
      {rows.length === 0 ? (
        <SectionNote>{translate("analytics.noSales")}</SectionNote>
      ) : (
        <HBarChart
          points={rows.map(({ key, name, branchName, ...figures }) => ({
            label: kind === "counters" ? counterLabel(key, name, branchName) : staffLabel(key, name),
            value: Number(figures[measure]),
          }))}
          format={formatMeasure(measure)}
          unlabelled={translate("analytics.counter.none")}
          description={title}
        />
      )}
    </CardSection>
  );
}
