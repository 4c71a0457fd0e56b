import { useState } from "react";
import { Link } from "react-router";
import type { LoyaltySummary } from "#shared/settings/loyalty.ts";
import { useLoyaltyActivity, useLoyaltyMembers, useLoyaltySummary } from "#ui/data/loyalty.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { useDebouncedValue } from "#ui/kit/list/debounced-value.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { LoyaltyFigures } from "./figures.tsx";
import { LoyaltyMembersTable } from "./members-table.tsx";
import { LoyaltyRecentActivity } from "./recent-activity.tsx";
import { loyaltyRulesSummary } from "./texts.ts";
import { LoyaltyTierStrip } from "./tiers.tsx";

const SEARCH_DEBOUNCE_MS = 250;

/** What the loyalty programme costs and brings, and who takes part. */
export function LoyaltyDashboardScreen() {
  const canView = usePermission("loyalty.view");
  const [search, setSearch] = useState("");
  const [tierId, setTierId] = useState("");
  const { data: summary } = useLoyaltySummary(canView);
  const members = useLoyaltyMembers(useDebouncedValue(search.trim(), SEARCH_DEBOUNCE_MS), tierId, canView);
  const activity = useLoyaltyActivity(canView);
  usePageHeader(
    translate("loyalty.title"),
    summary && fillPlaceholders(translate("loyalty.memberCount"), { n: summary.activeMembers }),
  );
  if (!canView) return <CenteredNotice message="loyalty.noPermission" />;

  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto *:flex-none">
      <LoyaltyDashboardHeader summary={summary} />
      <LoyaltyFigures summary={summary} />
      <LoyaltyTierStrip tiers={summary?.tierCounts ?? []} />
      <div className="flex grow!">
        <LoyaltyMembersTable
          members={members.data?.rows ?? []}
          loading={members.isPending}
          search={search}
          onSearch={setSearch}
          tierId={tierId}
          onTier={setTierId}
          tiers={summary?.tierCounts ?? []}
        />
        <LoyaltyRecentActivity rows={activity.data ?? []} loading={activity.isPending} />
      </div>
    </div>
  );
}

const LoyaltyDashboardHeader = ({ summary }: { summary: LoyaltySummary | undefined }) => (
  <header className="flex h-15 items-center gap-3 px-4">
    <div className="min-w-0 flex-1">
      <h2 className="text-title font-semibold">{translate("loyalty.heading")}</h2>
      <p className="truncate text-label text-ink-3">
        {summary ? loyaltyRulesSummary(summary.rules) : translate("loyalty.notRunning")}
      </p>
    </div>
    <Link
      to="/settings/loyalty"
      className="button button-md button-ghost"
      {...guideId("loyalty.loyalty-dashboard.program-settings")}
    >
      <Icon name="settings" />
      {translate("loyalty.settings")}
    </Link>
  </header>
);
