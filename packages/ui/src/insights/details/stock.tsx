/*
 * Lists the items that are out of stock or run low, with their counts above and ways to order or
 * open them. The alerts are read without a period, so the toolbar is called without a window. Both
 * lists are merged into one set of rows, and the table and the count of low items are taken from
 * it.
 */
import type { StockAlertsResponse } from "#shared/commerce/stock.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { CardSection, SectionNote } from "#ui/figures/card-section.tsx";
import { KpiTiles } from "#ui/figures/kpi-tile.tsx";
import { stockToOrder } from "#ui/figures/short-lists.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatCount, formatQty } from "#ui/lib/money-format.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { PURCHASE_ORDER_ROUTES } from "#ui/paths/purchasing.ts";
import { useWayTo } from "#ui/session/places.ts";
import { type DetailProps, InsightQueryState } from "../detail-page.tsx";
import { DetailTable } from "../detail-table.tsx";

const GUIDE = "insights.detail-stock";

/** What is out or runs low today. */
export function StockDetail({ toolbar }: Pick<DetailProps, "toolbar">) {
  const read = useRead(api.stock.alerts);
  return (
    <InsightQueryState toolbar={toolbar()} query={read}>
      {(alerts) => <StockDetailBody {...alerts} />}
    </InsightQueryState>
  );
}

/**
 * The low count is whatever the rows hold beyond the items that are out: 8 rows with 3 out give 5.
 * Tile and table therefore agree, as long as stockToOrder keeps each item that is out exactly
 * once.
 */
function StockDetailBody({ outOfStock, lowStock }: StockAlertsResponse) {
  // Serves both the order button and the rows. A row hands over two paths, the edit page first and
  // the view page second.
  const wayTo = useWayTo();
  // Without a way to a new purchase order the button is left out, while the table stays.
  const order = wayTo(PURCHASE_ORDER_ROUTES.new);
  const rows = stockToOrder(outOfStock, lowStock);
  return (
    <>
      <KpiTiles
        figures={{
          out: [translate("analytics.kpi.outOfStock"), formatCount(outOfStock.length)],
          low: [translate("analytics.kpi.runningLow"), formatCount(rows.length - outOfStock.length)],
        }}
        main="out"
        guide={GUIDE}
      />
      <CardSection
        title={translate("analytics.card.low-stock")}
        control={
          order && (
            <Button variant="ghost" size="sm" onClick={order}>
              {translate("dashboard.orderStock")}
            </Button>
          )
        }
        guide={`${GUIDE}.table`}
        flush
      >
        {rows.length === 0 ? (
          <SectionNote flush>{translate("dashboard.lowStockNone")}</SectionNote>
        ) : (
          <DetailTable
            rows={rows}
            keyOf={({ item }) => item.itemId}
            wayOf={({ item }) => wayTo(ITEM_ROUTES.edit(item.itemId), ITEM_ROUTES.view(item.itemId))}
            columns={[
              { head: translate("analytics.col.item"), isText: true, cell: ({ item }) => item.name },
              { head: translate("analytics.col.code"), isText: true, cell: ({ item }) => item.itemCode },
              {
                head: translate("analytics.col.inStock"),
                // An item with no recorded stock is shown as 0.
                cell: ({ item }) => formatQty(item.currentStock ?? 0),
              },
              {
                head: translate("analytics.col.alertAt"),
                // A missing alert level gets a dash, because 0 would read as a level that somebody
                // had set.
                cell: ({ item }) => (item.lowStockAlertQty === null ? "—" : formatQty(item.lowStockAlertQty)),
              },
              {
                head: translate("analytics.col.status"),
                isText: true,
                // The badge repeats the words of the two tiles, so a row can be matched to the
                // count it belongs to.
                cell: ({ isOut }) => (
                  <ToneBadge tone={isOut ? "error" : "warning"}>
                    {translate(isOut ? "analytics.kpi.outOfStock" : "analytics.kpi.runningLow")}
                  </ToneBadge>
                ),
              },
            ]}
          />
        )}
      </CardSection>
    </>
  );
}
