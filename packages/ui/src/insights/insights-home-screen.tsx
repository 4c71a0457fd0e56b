/*
 * Shows the dashboard's cards for a period that is kept in the address. The address is parsed into
 * a range, the range makes one query, and the summary, the cards and the advice all use that
 * query. Choosing a period only rewrites the address, and the new render then reads again.
 */
import { useNavigate, useSearchParams } from "react-router";
import { api } from "#ui/api/endpoints.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { useRead } from "#ui/data/reads.ts";
import { DashboardCards } from "#ui/figures/dashboard-cards.tsx";
import { FiguresFailed, FiguresLoading } from "#ui/figures/read-state.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import {
  type InsightDetail,
  insightDetailPath,
  insightPeriodQuery,
  insightSearchOf,
  periodSelectionFromSearch,
} from "#ui/paths/insights.ts";
import { InsightsAdviceCard } from "./advice/advice-card.tsx";
import { CustomiseCardsMenu } from "./customise-cards-menu.tsx";
import { PeriodToolbar } from "./period-toolbar.tsx";

const GUIDE = "insights.home";

/** Every card for any period, and what the figures suggest doing. */
export function InsightsHomeScreen() {
  usePageHeader({ title: translate("nav.insights"), meta: translate("insights.meta") });
  const navigate = useNavigate();
  const [search, setSearch] = useSearchParams();
  // There is no second copy of the period in state, so a reload or a shared address opens the same
  // days.
  const range = periodSelectionFromSearch(search);
  const query = insightPeriodQuery(range);
  const { data, error, isPending, refetch } = useRead(api.dashboard.summary, query);
  // The range goes along, so a detail opens on the period being looked at. void drops the promise
  // that navigate may return.
  const openDetail = (detail: InsightDetail) => void navigate(insightDetailPath(detail, range));
  // Stands after the hooks, which must run in the same order on every render, and replaces the
  // whole page with the toolbar included.
  if (isForbiddenError(error)) return <CenteredNotice message="insights.noPermission" />;
  // A new period replaces the history entry, so going back leaves the page and doesn't step
  // through earlier choices. After a failure the cards are hidden even if older data is still at
  // hand, and the retry takes their place.
  return (
    <>
      <ListFilterBar>
        <PeriodToolbar
          range={range}
          onRange={(chosen) => setSearch(insightSearchOf(chosen), { replace: true })}
          window={data?.window}
          guidePrefix={GUIDE}
        />
        <span className="flex-1" />
        <CustomiseCardsMenu />
      </ListFilterBar>
      {isPending && <FiguresLoading />}
      {error && <FiguresFailed message={translate("insights.loadError")} onRetry={refetch} />}
      {data && !error && (
        <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">
          <DashboardCards
            summary={data}
            query={query}
            shown={() => true}
            prefix={GUIDE}
            onDetail={openDetail}
            footer={<InsightsAdviceCard query={query} onOpen={() => openDetail("advice")} />}
          />
        </div>
      )}
    </>
  );
}
