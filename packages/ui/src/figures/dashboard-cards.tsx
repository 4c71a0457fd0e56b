/*
 * Lays out the figures of a period as a row of headline figures, a main and a side column of
 * cards, and an optional footer. DashboardCards picks the cards by the caller's choice and two
 * permissions, and gathers them in two lists without gaps. CardColumns decides from the lengths of
 * these lists whether there are one or two columns. After rendering, useTwoColumnSplit measures
 * the cards and lets those at the side flow in two columns when they would end far below the main
 * ones.
 */
import { type ReactElement, type ReactNode, useLayoutEffect, useRef, useState } from "react";
import { useNavigate } from "react-router";
import type { AnalyticsCard, DashboardRecentBill, DashboardSummary } from "#shared/reports/dashboards.ts";
import type { PeriodQuery } from "#shared/reports/periods.ts";
import { translate } from "#ui/i18n/translate.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useUiScaleStore } from "#ui/kit/theme/ui-scale.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { CARD_DETAILS, type InsightDetail } from "#ui/paths/insights.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { CardSection, DetailsLink, SectionRow } from "./card-section.tsx";
import { BreakdownCard, CategoriesCard, DuesCard, KpiRow, TrendCard } from "./cards/figure-cards.tsx";
import { ItemPerformanceCard } from "./cards/item-performance-card.tsx";
import { LowStockCard } from "./cards/low-stock-card.tsx";
import { ProfitLossCard } from "./cards/profit-loss-card.tsx";
import { RecentInvoicesTable } from "./cards/recent-invoices.tsx";
import { PaymentMixBars, RankedList } from "./cards/rows.tsx";

interface DashboardCardsProps {
  summary: DashboardSummary;
  query: PeriodQuery;
  /**
   * The caller's choice alone is not enough for the profit and the stock card, which also need a
   * permission.
   */
  shown: (card: AnalyticsCard) => boolean;
  /** Of the guide ids: "dashboard.home". */
  prefix: string;
  onDetail: (detail: InsightDetail) => void;
  footer?: ReactNode;
}

/** The figures of a period, on the owner's dashboard and on the home of the insights. */
export function DashboardCards({ summary, query, shown, prefix, onDetail, footer }: DashboardCardsProps) {
  const canSeeReports = usePermission("reports.view");
  const canSeeStock = usePermission("inventory.view");
  // Most cards get both fields by a spread. Those that build their own link take only onOpen and
  // put the guide id together from the prefix.
  const opens = (card: keyof typeof CARD_DETAILS) => ({
    prefix,
    onOpen: () => onDetail(CARD_DETAILS[card]),
  });
  const noSales = translate("analytics.noSales");

  // Counters and staff share one row of the main column, so they are gathered first. If both are
  // left out, the list is empty and the row goes too.
  const people = present(
    shown("counters") && (
      <BreakdownCard key="counters" kind="counters" rows={summary.counters} {...opens("counters")} />
    ),
    shown("staff") && <BreakdownCard key="staff" kind="staff" rows={summary.staff} {...opens("staff")} />,
  );
  // The order here is the order on the screen. Each entry needs a key of its own, since CardStack
  // reads it for the row around the card.
  const main = present(
    shown("trend") && (
      <TrendCard key="trend" trend={summary.trend} total={summary.revenue.current} {...opens("trend")} />
    ),
    people.length > 0 && (
      <div key="people" className="grid md:auto-cols-fr md:grid-flow-col">
        {people.map((card) => (
          <div
            key={card.key}
            className="min-w-0 border-line not-first:border-t md:not-first:border-t-0 md:not-first:border-l"
          >
            {card}
          </div>
        ))}
      </div>
    ),
    shown("item-performance") && (
      <ItemPerformanceCard key="performance" query={query} {...opens("item-performance")} />
    ),
    shown("recent-invoices") && (
      <RecentInvoicesCard key="recent" rows={summary.recentBills} prefix={prefix} />
    ),
  );
  const side = present(
    shown("profit-loss") && canSeeReports && (
      <ProfitLossCard key="profit" window={summary.window} {...opens("profit-loss")} />
    ),
    shown("payments") && (
      <CardSection
        key="payments"
        title={translate("analytics.card.payments")}
        link={<DetailsLink onOpen={opens("payments").onOpen} guide={`${prefix}.card-payments`} />}
      >
        <PaymentMixBars rows={summary.paymentSplit} emptyLabel={noSales} />
      </CardSection>
    ),
    shown("top-items") && (
      <CardSection
        key="items"
        title={translate("analytics.card.top-items")}
        link={<DetailsLink onOpen={opens("top-items").onOpen} guide={`${prefix}.card-top-items`} />}
      >
        <RankedList rows={summary.topItems} emptyLabel={noSales} />
      </CardSection>
    ),
    shown("categories") && (
      <CategoriesCard key="categories" rows={summary.categories} {...opens("categories")} />
    ),
    shown("dues") && <DuesCard key="dues" dues={summary.dues} {...opens("dues")} />,
    shown("low-stock") && canSeeStock && (
      <LowStockCard
        key="stock"
        title={translate("analytics.card.low-stock")}
        guide={`${prefix}.low-stock`}
        details={{ onOpen: opens("low-stock").onOpen, guide: `${prefix}.card-low-stock` }}
      />
    ),
  );

  return (
    <>
      {shown("kpis") && (
        <KpiRow
          summary={summary}
          prefix={prefix}
          onOpenSales={opens("kpis").onOpen}
          onOpenDues={opens("dues").onOpen}
        />
      )}
      <CardColumns main={main} side={side} />
      {/* Its line covers the one below the taller column. */}
      {footer && <div className="-mt-px border-t border-line">{footer}</div>}
    </>
  );
}

type Card = ReactElement;

/**
 * Only false is dropped, so a condition has to be a real boolean: "people.length > 0 &&" is
 * removed when it fails, whereas a bare "people.length &&" would leave a 0 in the list.
 */
const present = (...cards: readonly (Card | false)[]) => cards.filter((card) => card !== false);

/** What the shop lives on at the left, what accompanies it at the right; one column takes the whole width. */
function CardColumns({ main, side }: { main: readonly Card[]; side: readonly Card[] }) {
  // Without main cards there is no height to compare with. A count of 0 then keeps the hook from
  // splitting.
  const { gridRef, mainRef, sideRef, isSplit } = useTwoColumnSplit(main.length > 0 ? side.length : 0);
  const isPaired = main.length > 0 && side.length > 0;
  return (
    <div
      ref={gridRef}
      className={classList(
        "grid flex-1",
        isPaired &&
          (isSplit ? "lg:grid-cols-[minmax(0,1fr)_38.125rem]" : "lg:grid-cols-[minmax(0,1fr)_18.75rem]"),
      )}
    >
      {main.length > 0 && (
        <div className="min-w-0">
          <div ref={mainRef}>
            <CardStack cards={main} />
          </div>
        </div>
      )}
      {side.length > 0 && (
        <div className={classList("min-w-0", isPaired && "border-line lg:border-l")}>
          <div
            ref={sideRef}
            className={classList(isSplit && "columns-2 gap-0 [column-rule:1px_solid_var(--line)]")}
          >
            <CardStack cards={side} />
          </div>
        </div>
      )}
    </div>
  );
}

/**
 * The rows come without a box around them. The hook measures the direct children of the side box,
 * and a wrapper would count there as one single card.
 */
const CardStack = ({ cards }: { cards: readonly Card[] }) =>
  cards.map((card) => <SectionRow key={card.key}>{card}</SectionRow>);

/**
 * Unlike the other cards, its link goes to the list of bills and not through onDetail.
 */
function RecentInvoicesCard({ rows, prefix }: { rows: readonly DashboardRecentBill[]; prefix: string }) {
  const navigate = useNavigate();
  return (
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
      <RecentInvoicesTable rows={rows} />
    </CardSection>
  );
}

/**
 * Like the overflow below, it grows with the scale of the interface: at a scale of 1.25 the grid
 * must be 1475 wide.
 */
const SPLIT_MIN_WIDTH = 1_180;
/** How much taller the side column may be before its cards stand in two columns. */
const SPLIT_OVERFLOW = 160;

/** Whether the cards of the side column stand in two columns, so that both columns end at about one height. */
export function useTwoColumnSplit(cardCount: number) {
  const gridRef = useRef<HTMLDivElement>(null);
  // Belongs on a box inside the grid cell. The cell is stretched to the height of the taller
  // column, while the inner box keeps the height of its cards.
  const mainRef = useRef<HTMLDivElement>(null);
  const sideRef = useRef<HTMLDivElement>(null);
  const [isSplit, setSplit] = useState(false);
  const scale = useUiScaleStore((state) => state.scale);

  // A layout effect measures and decides before the browser paints, so the side column is not
  // first seen in the wrong form.
  useLayoutEffect(() => {
    const [grid, main, side] = [gridRef.current, mainRef.current, sideRef.current];
    // A column that is not rendered leaves its ref null, and a single card cannot be shared
    // between two columns. An earlier split has to be taken back here, as no observer will do it.
    if (!grid || !main || !side || cardCount < 2) {
      setSplit(false);
      return;
    }
    const cards = [...side.children];
    const heightOf = (element: Element) => element.getBoundingClientRect().height;
    const decide = () => {
      // Adds up the cards instead of measuring their box, which gets shorter once it is split.
      // Cards of 300, 400 and 350 beside a main column of 800 give 250, more than 160, so they
      // split at a scale of 1. If the main column then grows to 950, the excess of 100 is still
      // above 0 and the split stays.
      const excess = cards.reduce((sum, card) => sum + heightOf(card), 0) - heightOf(main);
      const isWide = grid.clientWidth >= SPLIT_MIN_WIDTH * scale;
      // Two columns leave the main one less width, and it grows: it must not lead back to one, and so on.
      setSplit((wasSplit) => isWide && excess > (wasSplit ? 0 : SPLIT_OVERFLOW * scale));
    };
    decide();
    const observer = new ResizeObserver(decide);
    // The cards are watched one by one, because one that fills up later changes the sum. The grid
    // is watched for its width, the main box for its height.
    for (const element of [grid, main, ...cards]) observer.observe(element);
    // Runs before the effect starts anew and when the component goes, so no observer keeps
    // deciding with old elements or an old scale.
    return () => observer.disconnect();
  }, [cardCount, scale]);

  return { gridRef, mainRef, sideRef, isSplit };
}
