import { useState } from "react";
import type {
  ProductsDetail as ProductFigures,
  ProductMarginRow,
} from "#shared/reports/dashboard-details.ts";
import { isMarginTab, type ProductInsightTab, sortProductRows } from "#shared/reports/product-rankings.ts";
import { useDashboardDetail } from "#ui/data/dashboard.ts";
import { CardSection, SectionNote, SectionRow } from "#ui/figures/card-section.tsx";
import { HBarChart } from "#ui/figures/charts/h-bar-chart.tsx";
import { lastSoldText } from "#ui/figures/labels.ts";
import { emptyRankingText, marginText, offeredRankings, rankingLabel } from "#ui/figures/product-rankings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatQty, formatRupees, formatRupeesCompact } from "#ui/lib/money-format.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { useWayTo } from "#ui/session/places.ts";
import { type DetailProps, InsightQueryState } from "../detail-page.tsx";
import { type DetailColumn, DetailTable } from "../detail-table.tsx";
import { rankColumn } from "./items.tsx";
import { productPoints } from "./products.ts";

const GUIDE = "insights.detail-products";

export function ProductsDetail({ query, toolbar }: DetailProps) {
  const read = useDashboardDetail("products", query);
  const [wanted, setWanted] = useState<ProductInsightTab>("fast");
  return (
    <InsightQueryState toolbar={toolbar(read.data?.window)} query={read}>
      {(detail) => <ProductsDetailBody detail={detail} wanted={wanted} onWanted={setWanted} />}
    </InsightQueryState>
  );
}

interface ProductsDetailBodyProps {
  detail: ProductFigures;
  wanted: ProductInsightTab;
  onWanted: (ranking: ProductInsightTab) => void;
}

function ProductsDetailBody({ detail, wanted, onWanted }: ProductsDetailBodyProps) {
  const { tab, options } = offeredRankings(detail, wanted);
  const points = productPoints(detail, tab);
  const isMoney = tab === "profit" || (tab === "slow" && detail.slow[0]?.stockValue !== undefined);
  return (
    <>
      <SectionRow>
        <CardSection
          title={rankingLabel(tab)}
          meta={rankingNote(detail, tab)}
          control={
            <SegmentedControl
              size="sm"
              ariaLabel={translate("analytics.ranking")}
              value={tab}
              options={options}
              onChange={onWanted}
              guide={`${GUIDE}.ranking`}
            />
          }
          guide={`${GUIDE}.chart`}
        >
          {points.length > 0 && (
            <HBarChart
              points={points}
              format={isMoney ? formatRupeesCompact : formatQty}
              description={rankingLabel(tab)}
            />
          )}
          {isMarginTab(tab) && Boolean(detail.uncosted) && (
            <SectionNote>{translate("analytics.perf.uncosted", { count: detail.uncosted ?? 0 })}</SectionNote>
          )}
        </CardSection>
      </SectionRow>
      <CardSection title={translate("analytics.breakdownTable")} guide={`${GUIDE}.table`} flush>
        <RankingTable detail={detail} tab={tab} />
      </CardSection>
    </>
  );
}

function rankingNote({ slowDays, deadDays }: ProductFigures, tab: ProductInsightTab): string | undefined {
  if (isMarginTab(tab)) return translate("analytics.perf.gstNote");
  if (tab === "fast") return undefined;
  return translate("analytics.perf.slowNote", { days: slowDays, dead: deadDays });
}

interface RankedItem {
  itemId: string;
  name: string;
}

function RankingTable({ detail, tab }: { detail: ProductFigures; tab: ProductInsightTab }) {
  const wayTo = useWayTo();
  const table = <Row extends RankedItem>(rows: readonly Row[], columns: readonly DetailColumn<Row>[]) =>
    rows.length > 0 ? (
      <DetailTable
        rows={rows}
        columns={columns}
        keyOf={(row) => row.itemId}
        wayOf={(row) => wayTo(ITEM_ROUTES.edit(row.itemId), ITEM_ROUTES.view(row.itemId))}
      />
    ) : (
      <SectionNote flush>{emptyRankingText(detail, tab)}</SectionNote>
    );
  if (tab === "fast") return table(detail.fast, fastColumns());
  if (tab === "slow") return table(detail.slow, slowColumns(detail));
  return table(sortProductRows(detail.margins ?? [], tab), marginColumns());
}

const itemColumn = <Row extends RankedItem>(): DetailColumn<Row> => ({
  head: translate("analytics.col.item"),
  isText: true,
  cell: (row) => row.name,
});

type FastRow = ProductFigures["fast"][number];
type SlowRow = ProductFigures["slow"][number];

const fastColumns = (): DetailColumn<FastRow>[] => [
  rankColumn(),
  itemColumn(),
  { head: translate("analytics.perf.col.sold"), cell: (row) => formatQty(row.quantity) },
  { head: translate("analytics.perf.col.perDay"), cell: (row) => formatQty(row.perDay) },
  { head: translate("analytics.col.revenue"), cell: (row) => formatRupees(row.revenue) },
  {
    head: translate("analytics.col.inStock"),
    cell: ({ stock }) => (stock === null ? translate("analytics.perf.noStockTracked") : formatQty(stock)),
  },
  {
    head: translate("analytics.perf.col.cover"),
    cell: ({ daysCover }) =>
      daysCover === null ? "—" : translate("analytics.perf.daysCover", { days: daysCover }),
  },
];

const slowColumns = ({ slow, deadDays }: ProductFigures): DetailColumn<SlowRow>[] => [
  {
    ...itemColumn<SlowRow>(),
    cell: ({ name, daysSinceSale }) => (
      <span className="flex items-center gap-2">
        {name}
        {(daysSinceSale === null || daysSinceSale >= deadDays) && (
          <ToneBadge tone="error">{translate("analytics.perf.dead")}</ToneBadge>
        )}
      </span>
    ),
  },
  { head: translate("analytics.col.inStock"), cell: (row) => formatQty(row.stock) },
  ...(slow[0]?.stockValue === undefined
    ? []
    : [
        {
          head: translate("analytics.perf.col.stockValue"),
          cell: (row: SlowRow) => formatRupees(row.stockValue),
        },
      ]),
  { head: translate("analytics.perf.col.lastSale"), cell: (row) => lastSoldText(row.daysSinceSale) },
];

const marginColumns = (): DetailColumn<ProductMarginRow>[] => [
  rankColumn(),
  itemColumn(),
  { head: translate("analytics.perf.col.sold"), cell: (row) => formatQty(row.quantity) },
  { head: translate("analytics.kpi.revenue"), cell: (row) => formatRupees(row.sales) },
  {
    head: translate("words.cost"),
    cell: (row) => <span className="text-ink-3">{formatRupees(row.cost)}</span>,
  },
  {
    head: translate("analytics.perf.col.profit"),
    cell: ({ profit }) => (
      <span className={classList("font-semibold", Number(profit) < 0 && "text-danger-ink")}>
        {formatRupees(profit)}
      </span>
    ),
  },
  { head: translate("analytics.perf.col.perUnit"), cell: (row) => formatRupees(row.profitPerUnit) },
  { head: translate("words.margin"), cell: (row) => marginText(row.marginPct) },
];
