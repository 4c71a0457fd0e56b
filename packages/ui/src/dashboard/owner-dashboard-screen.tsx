/*
 * Shows the figures of the shop for a period that is kept in the address, so that a reload or a
 * shared link opens the same one. The screen reads the summary for the time in the header and for
 * a refusal. The body below reads the same summary for the same period and chooses between
 * loading, failure, an empty notice and the cards. Both turn the period into a preset before they
 * lead on to the insights.
 */
import { useNavigate, useSearchParams } from "react-router";
import { ANALYTICS_CARDS } from "#shared/reports/dashboards.ts";
import {
  ANALYTICS_PERIOD_OPTIONS,
  type AnalyticsPeriod,
  DASHBOARD_PERIOD_PRESETS,
} from "#shared/reports/periods.ts";
import { api } from "#ui/api/endpoints.ts";
import { isForbiddenError } from "#ui/api/errors.ts";
import { useFiguresTime } from "#ui/data/dashboard.ts";
import { useRead } from "#ui/data/reads.ts";
import { useDashboardCardPrefs } from "#ui/figures/card-prefs.ts";
import { DashboardCards } from "#ui/figures/dashboard-cards.tsx";
import { FiguresFailed, FiguresLoading } from "#ui/figures/read-state.tsx";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListFilterBar } from "#ui/kit/list/bars.tsx";
import { CenteredNotice, ListNotice } from "#ui/kit/list/notices.tsx";
import { INSIGHTS_PATH, insightDetailPath, insightSearchOf } from "#ui/paths/insights.ts";
import { useMe } from "#ui/session/me.ts";
import { FirstSteps } from "./first-steps.tsx";

/**
 * Prefix of the guide ids on this screen. The cards get it too, so a change here renames theirs
 * along with the ones written out below.
 */
const GUIDE = "dashboard.home";

/** The shop at a glance: where its owner starts the day. */
export function OwnerDashboardScreen() {
  const navigate = useNavigate();
  const [search, setSearch] = useSearchParams();
  // The address can hold anything, so only a known option is taken: "?period=abc" and no period at
  // all both give "today". Choosing a period replaces the whole query string and the current
  // history entry, so Back leaves the screen instead of stepping through periods.
  const period = ANALYTICS_PERIOD_OPTIONS.find((known) => known === search.get("period")) ?? "today";
  const { error, dataUpdatedAt } = useRead(api.dashboard.summary, { period });
  usePageHeader({
    title: translate("nav.dashboard"),
    meta: useFiguresTime(dataUpdatedAt),
    branchTitle: true,
  });
  // Comes after the hooks, which must run in the same order on every render. A refusal takes away
  // the filter bar as well; other errors are left to the body, which can retry.
  if (isForbiddenError(error)) return <CenteredNotice message="dashboard.noPermission" />;

  const selection = { preset: DASHBOARD_PERIOD_PRESETS[period] };
  return (
    <>
      <ListFilterBar>
        <SegmentedControl
          size="sm"
          className="self-center"
          ariaLabel={translate("analytics.col.period")}
          value={period}
          options={ANALYTICS_PERIOD_OPTIONS.map((value) => ({
            value,
            label: translate(`analytics.periods.${value}`),
          }))}
          onChange={(chosen) => setSearch({ period: chosen }, { replace: true })}
          guide={`${GUIDE}.period`}
        />
        <span className="flex-1" />
        <Button
          variant="ghost"
          onClick={() => void navigate(INSIGHTS_PATH + insightSearchOf(selection))}
          guide={`${GUIDE}.view-all`}
        >
          {translate("analytics.viewAllInsights")}
          <Icon name="chevronRight" size={12} />
        </Button>
      </ListFilterBar>
      <DashboardBody period={period} />
    </>
  );
}

function DashboardBody({ period }: { period: AnalyticsPeriod }) {
  const navigate = useNavigate();
  const query = { period };
  // Must ask with the same period as the screen above, or the time in the header would belong to
  // other figures than the cards.
  const { data, isPending, refetch } = useRead(api.dashboard.summary, query);
  const { hidden, isShown } = useDashboardCardPrefs(useMe().data?.user.id);
  const selection = { preset: DASHBOARD_PERIOD_PRESETS[period] };

  if (isPending) return <FiguresLoading />;
  // Tested by the data and not by the error, so figures that are at hand stay on the screen even
  // if a later read fails.
  if (!data) return <FiguresFailed message={translate("dashboard.loadError")} onRetry={refetch} />;
  // Every card is switched off. This is decided before the first steps are drawn, so they are not
  // shown here either, and the notice leads to the insights with the chosen period.
  if (hidden.length >= ANALYTICS_CARDS.length) {
    return (
      <div {...guideId(`${GUIDE}.empty`)}>
        <ListNotice
          icon="dashboard"
          title={translate("analytics.emptyDashboard.title")}
          hint={translate("analytics.emptyDashboard.body")}
        >
          <Button variant="ghost" onClick={() => void navigate(INSIGHTS_PATH + insightSearchOf(selection))}>
            {translate("analytics.emptyDashboard.cta")}
          </Button>
        </ListNotice>
      </div>
    );
  }
  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto">
      <FirstSteps hasSales={Number(data.bills.current) > 0} />
      <DashboardCards
        summary={data}
        query={query}
        shown={isShown}
        prefix={GUIDE}
        onDetail={(detail) => void navigate(insightDetailPath(detail, selection))}
      />
    </div>
  );
}
