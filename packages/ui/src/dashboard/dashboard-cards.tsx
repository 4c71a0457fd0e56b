/*
 * Builds the dashboard cards from a summary that the caller has already loaded. The caller also
 * decides which cards are shown, what prefix their guide ids carry and what happens when a detail
 * is opened, so the same cards can serve more than one page. Links to bills are the exception:
 * they navigate directly.
 */
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import type { AnalyticsCard, DashboardSummary } from "#shared/reports/dashboards.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { BILLING_ROUTES } from "#ui/billing/routes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { CARD_DETAILS, type InsightDetail } from "#ui/insights/paths.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CardSection, DetailsLink } from "./card-section.tsx";
import { BreakdownCard, CategoriesCard, DuesCard, KpiRow, TrendCard } from "./cards/figure-cards.tsx";
import { ItemPerformanceCard } from "./cards/item-performance-card.tsx";
import { LowStockCard } from "./cards/low-stock-card.tsx";
import { ProfitLossCard } from "./cards/profit-loss-card.tsx";
import { RecentInvoicesTable } from "./cards/recent-invoices.tsx";
import { PaymentMixBars, RankedList } from "./cards/rows.tsx";
import { useTwoColumnSplit } from "./use-two-column-split.ts";

interface DashboardCardsProps {
  summary: DashboardSummary;
  /**
   * For the item performance card, which is given the period instead of figures from the summary.
   */
  query: PeriodQuery;
  shown: (card: AnalyticsCard) => boolean;
  /** Of the guide ids: "dashboard.home". */
  prefix: string;
  onDetail: (detail: InsightDetail) => void;
  footer?: ReactNode;
}

/** The figures of a period, on the owner's dashboard and on the home of the insights. */
export function DashboardCards({ summary, query, shown, prefix, onDetail, footer }: DashboardCardsProps) {
  const navigate = useNavigate();
  const canSeeReports = usePermission("reports.view");
  // Spread into a card to give it the guide prefix and its way to the details. The parameter type
  // allows only keys of `CARD_DETAILS`, so a card without a detail page fails to compile.
  const opens = (card: keyof typeof CARD_DETAILS) => ({
    prefix,
    onOpen: () => onDetail(CARD_DETAILS[card]),
  });
  const noSales = translate("analytics.noSales");

  // Counters and staff share the one slot `people`, which is false when neither is shown. Its grid
  // makes equal columns from the children present, so on wide screens a single card takes the full
  // width and two take half each, with a line between them.
  const main = {
    trend: <TrendCard trend={summary.trend} total={summary.revenue.current} {...opens("trend")} />,
    people: (shown("counters") || shown("staff")) && (
      <div className="grid auto-cols-fr *:not-first:border-line md:grid-flow-col md:*:not-first:border-l">
        {shown("counters") && (
          <BreakdownCard kind="counters" rows={summary.counters} {...opens("counters")} />
        )}
        {shown("staff") && <BreakdownCard kind="staff" rows={summary.staff} {...opens("staff")} />}
      </div>
    ),
    "item-performance": <ItemPerformanceCard query={query} {...opens("item-performance")} />,
    "recent-invoices": (
      <CardSection
        title={translate("analytics.card.recent-invoices")}
        link={
          <DetailsLink
            onOpen={() => void navigate(BILLING_ROUTES.bills)}
            guide={`${prefix}.card-recent-invoices`}
          />
        }
        flush
      >
        <RecentInvoicesTable
          rows={summary.recentBills}
          emptyLabel={translate("dashboard.noBillsYet")}
          onOpen={({ id }) => void navigate(BILLING_ROUTES.bill(id))}
        />
      </CardSection>
    ),
  };
}
