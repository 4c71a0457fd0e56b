import { Navigate, useNavigate, useParams, useSearchParams } from "react-router";
import type { InsightWindow } from "#shared/reports/insights.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListFilterBar, ToolbarDivider } from "#ui/kit/list/bars.tsx";
import {
  INSIGHTS_PATH,
  type InsightDetail,
  insightPeriodQuery,
  insightSearchOf,
  isInsightDetail,
  periodSelectionFromSearch,
} from "#ui/paths/insights.ts";
import { AdviceDetail } from "./advice/advice-detail.tsx";
import type { DetailProps } from "./detail-page.tsx";
import { BreakdownDetail } from "./details/breakdown.tsx";
import { DuesDetail } from "./details/dues.tsx";
import { ItemsDetail } from "./details/items.tsx";
import { ProductsDetail } from "./details/products.tsx";
import { ProfitDetail } from "./details/profit.tsx";
import { SalesDetail } from "./details/sales.tsx";
import { StockDetail } from "./details/stock.tsx";
import { AsOfToday, PeriodToolbar } from "./period-toolbar.tsx";

export function InsightDetailRoute() {
  const { detail } = useParams();
  // A page starts anew with its subject: nothing chosen on one belongs to the next.
  return isInsightDetail(detail) ? (
    <InsightDetailScreen key={detail} detail={detail} />
  ) : (
    <Navigate to={INSIGHTS_PATH} replace />
  );
}

/** One subject of the insights in full. */
function InsightDetailScreen({ detail }: { detail: InsightDetail }) {
  usePageHeader({
    title: translate(`analytics.detail.${detail}.title`),
    meta: translate(`analytics.detail.${detail}.meta`),
  });
  const navigate = useNavigate();
  const [search, setSearch] = useSearchParams();
  const range = periodSelectionFromSearch(search);
  const guide = `insights.detail-${detail}`;
  const toolbar = (window?: InsightWindow) => (
    <ListFilterBar>
      <Button
        variant="subtle"
        icon="back"
        onClick={() => void navigate(INSIGHTS_PATH + insightSearchOf(range))}
        guide={`${guide}.back`}
      >
        {translate("nav.insights")}
      </Button>
      <ToolbarDivider />
      {detail === "dues" || detail === "stock" ? (
        <AsOfToday />
      ) : (
        <PeriodToolbar
          range={range}
          onRange={(chosen) => setSearch(insightSearchOf(chosen), { replace: true })}
          window={window}
          guidePrefix={guide}
        />
      )}
    </ListFilterBar>
  );
  return <DetailBody detail={detail} query={insightPeriodQuery(range)} toolbar={toolbar} />;
}

function DetailBody({ detail, ...props }: DetailProps & { detail: InsightDetail }) {
  switch (detail) {
    case "sales":
      return <SalesDetail {...props} />;
    case "payments":
    case "counters":
    case "staff":
      return <BreakdownDetail kind={detail} {...props} />;
    case "items":
      return <ItemsDetail {...props} />;
    case "dues":
      return <DuesDetail {...props} />;
    case "stock":
      return <StockDetail {...props} />;
    case "profit":
      return <ProfitDetail {...props} />;
    case "products":
      return <ProductsDetail {...props} />;
    case "advice":
      return <AdviceDetail {...props} />;
  }
}
