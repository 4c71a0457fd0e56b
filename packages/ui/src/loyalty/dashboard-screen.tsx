import { useState } from "react";
import { Link } from "react-router";
import { useLoyaltyActivity, useLoyaltyMembers, useLoyaltySummary } from "#ui/data/loyalty.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { LoyaltyFigures } from "./figures.tsx";
import { LoyaltyMembersTable } from "./members-table.tsx";
import { LoyaltyRecentActivity } from "./recent-activity.tsx";
import { loyaltyRulesSummary } from "./texts.ts";
import { LoyaltyTierStrip } from "./tiers.tsx";

/** What the loyalty programme costs and brings, and who takes part. */
export function LoyaltyDashboardScreen() {
  const canView = usePermission("loyalty.view");
  const [search, setSearch] = useState("");
  const [tierId, setTierId] = useState("");
  const sought = useDebouncedValue(soughtText(search), SEARCH_DEBOUNCE_MS);
  const summaryRead = useLoyaltySummary(canView);
  const members = useLoyaltyMembers(sought, tierId, canView);
  const activity = useLoyaltyActivity(canView);
  const program = useSettings().loyalty;
  const summary = summaryRead.data;
  usePageHeader({
    title: translate("loyalty.title"),
    meta:
      summary &&
      pluralize(summary.activeMembers, translate("loyalty.memberOne"), translate("loyalty.memberMany")),
  });
  if (!canView) return <CenteredNotice message="loyalty.noPermission" />;

  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto *:flex-none">
      <LoyaltyDashboardHeader
        name={program?.programName}
        rules={
          summary &&
          (program?.enabled === false ? translate("loyalty.notRunning") : loyaltyRulesSummary(summary.rules))
        }
      />
      {summaryRead.isLoadingError ? (
        <LoadFailed
          error={summaryRead.error}
          title={translate("loyalty.loadError")}
          refetch={() => Promise.all([summaryRead, members, activity].map(({ refetch }) => refetch()))}
        />
      ) : (
        <>
          <LoyaltyFigures summary={summary} />
          <LoyaltyTierStrip tiers={summary?.tierCounts ?? []} />
          <div className="flex grow!">
            <LoyaltyMembersTable
              members={members}
              search={search}
              onSearch={setSearch}
              tierId={tierId}
              onTier={setTierId}
              tiers={summary?.tierCounts ?? []}
              isNarrowed={sought !== "" || tierId !== ""}
            />
            <LoyaltyRecentActivity activity={activity} />
          </div>
        </>
      )}
    </div>
  );
}

interface LoyaltyDashboardHeaderProps {
  name: string | undefined;
  rules: string | undefined;
}

const LoyaltyDashboardHeader = ({ name, rules }: LoyaltyDashboardHeaderProps) => (
  <header className="flex h-15 items-center gap-3 px-4">
    <div className="min-w-0 flex-1">
      <h2 className="text-title font-semibold">
        {[translate("loyalty.heading"), name].filter(Boolean).join(" · ")}
      </h2>
      <p className="h-4 truncate text-label text-ink-3">{rules}</p>
    </div>
    <Link
      to={SETTINGS_PATHS.panel("loyalty")}
      className="button button-md button-ghost"
      {...guideId("loyalty.loyalty-dashboard.program-settings")}
    >
      <Icon name="settings" />
      {translate("loyalty.settings")}
    </Link>
  </header>
);
