import { useState } from "react";
import type { ItemsDetail as ItemsFigures } from "#shared/reports/dashboard-details.ts";
import { useDashboardDetail } from "#ui/data/dashboard.ts";
import { CardSection, SectionRow } from "#ui/figures/card-section.tsx";
import { HBarChart } from "#ui/figures/charts/h-bar-chart.tsx";
import { sharePercent, sumOf } from "#ui/figures/labels.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { formatQty, formatRupees, formatRupeesCompact } from "#ui/lib/money-format.ts";
import { type DetailProps, InsightQueryState, NoSalesNote, SectionPair } from "../detail-page.tsx";
import { changeColumn, comparedColumns, type DetailColumn, DetailTable } from "../detail-table.tsx";

const GUIDE = "insights.detail-items";
const ITEM_RANKING_ROWS = 10;

const MEASURES = ["revenue", "quantity"] as const;
type ItemMeasure = (typeof MEASURES)[number];

type Item = ItemsFigures["items"][number];
type Category = ItemsFigures["categories"][number];

export function ItemsDetail({ query, toolbar }: DetailProps) {
  const read = useDashboardDetail("items", query);
  const [measure, setMeasure] = useState<ItemMeasure>("revenue");
  return (
    <InsightQueryState toolbar={toolbar(read.data?.window)} query={read}>
      {(detail) =>
        detail.items.length === 0 ? (
          <NoSalesNote />
        ) : (
          <ItemsDetailBody detail={detail} measure={measure} onMeasure={setMeasure} />
        )
      }
    </InsightQueryState>
  );
}

/** The place in the table's order. */
export const rankColumn = <Row,>(): DetailColumn<Row> => ({
  head: "#",
  isText: true,
  className: "w-12",
  cell: (_, index) => index + 1,
});

interface ItemsDetailBodyProps {
  detail: ItemsFigures;
  measure: ItemMeasure;
  onMeasure: (measure: ItemMeasure) => void;
}

function ItemsDetailBody({ detail: { items, categories }, measure, onMeasure }: ItemsDetailBodyProps) {
  const ranked = items.toSorted((one, other) => Number(other[measure]) - Number(one[measure]));
  return (
    <>
      <SectionRow>
        <CardSection
          title={translate("analytics.card.top-items")}
          control={
            <SegmentedControl
              size="sm"
              ariaLabel={translate("analytics.measure")}
              value={measure}
              options={MEASURES.map((value) => ({ value, label: translate(`analytics.metric.${value}`) }))}
              onChange={onMeasure}
              guide={`${GUIDE}.measure`}
            />
          }
          guide={`${GUIDE}.ranking`}
        >
          <HBarChart
            points={ranked
              .slice(0, ITEM_RANKING_ROWS)
              .map((item) => ({ label: item.name, value: Number(item[measure]) }))}
            format={measure === "revenue" ? formatRupeesCompact : formatQty}
            description={translate("analytics.card.top-items")}
          />
        </CardSection>
      </SectionRow>
      <SectionRow>
        <CardSection title={translate("analytics.breakdownTable")} guide={`${GUIDE}.table`} flush>
          <DetailTable
            rows={ranked}
            keyOf={(item) => item.itemId ?? item.name}
            columns={[
              rankColumn<Item>(),
              { head: translate("analytics.col.item"), isText: true, cell: (item) => item.name },
              { head: translate("analytics.col.quantity"), cell: (item) => formatQty(item.quantity) },
              { head: translate("analytics.col.revenue"), cell: (item) => formatRupees(item.revenue) },
              { head: translate("analytics.col.bills"), cell: (item) => item.bills },
              ...comparedColumns<Item>(),
            ]}
          />
        </CardSection>
      </SectionRow>
      {categories.length > 0 && <Categories categories={categories} />}
    </>
  );
}

const categoryName = ({ name }: Category) => name ?? translate("analytics.uncategorised");

function Categories({ categories }: Pick<ItemsFigures, "categories">) {
  const revenue = sumOf(categories, (category) => category.revenue);
  return (
    <SectionPair>
      <CardSection title={translate("analytics.card.categories")} guide={`${GUIDE}.categories`}>
        <HBarChart
          points={categories.map((category) => ({
            label: categoryName(category),
            value: Number(category.revenue),
          }))}
          format={formatRupeesCompact}
          description={translate("analytics.card.categories")}
        />
      </CardSection>
      <CardSection title={translate("analytics.categoryTable")} guide={`${GUIDE}.category-table`} flush>
        <DetailTable
          rows={categories}
          keyOf={categoryName}
          columns={[
            { head: translate("analytics.col.category"), isText: true, cell: categoryName },
            {
              head: translate("analytics.col.revenue"),
              cell: (category) => formatRupees(category.revenue),
            },
            {
              head: translate("analytics.col.share"),
              cell: (category) => sharePercent(Number(category.revenue), revenue),
            },
            {
              head: translate("analytics.col.quantity"),
              cell: (category) => formatQty(category.quantity),
            },
            changeColumn<Category>(),
          ]}
        />
      </CardSection>
    </SectionPair>
  );
}
