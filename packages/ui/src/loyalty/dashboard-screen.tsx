import { type UseQueryResult, useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { Link } from "react-router";
import type { LoyaltySummary, LoyaltyTransaction } from "#shared/settings/loyalty.ts";
import { api } from "#ui/api/endpoints.ts";
import { useLoyaltyMembers } from "#ui/data/loyalty.ts";
import { readOf } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, pluralize, translate } from "#ui/i18n/translate.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { SEARCH_DEBOUNCE_MS } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { formatCount, formatRupees } from "#ui/lib/money-format.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { LoyaltyMembersTable } from "./members-table.tsx";
import { issuedChange, loyaltyActivityText, loyaltyRulesSummary, signedPoints } from "./texts.ts";
import { LoyaltyTierStrip } from "./tiers.tsx";

/** What the loyalty programme costs and brings, and who takes part. */
export function LoyaltyDashboardScreen() {
  const canView = usePermission("loyalty.view");
  const [search, setSearch] = useState("");
  const [tierId, setTierId] = useState("");
  const sought = useDebouncedValue(soughtText(search), SEARCH_DEBOUNCE_MS);
  const summaryRead = useQuery({ ...readOf(api.loyalty.summary), enabled: canView });
  const members = useLoyaltyMembers(sought, tierId, canView);
  const activity = useQuery({ ...readOf(api.loyalty.activity), enabled: canView });
  const program = useSettings().loyalty;
  const summary = summaryRead.data;
  usePageHeader({
    title: translate("nav.loyalty"),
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

const LoyaltyDashboardHeader = ({ name, rules }: { name: string | undefined; rules: string | undefined }) => (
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

const LoyaltyRecentActivity = ({ activity }: { activity: UseQueryResult<LoyaltyTransaction[]> }) => (
  <section className="w-75 flex-none border-l border-line">
    <h3 className="flex h-10.5 items-center border-b border-line px-4 text-read font-semibold">
      {translate("loyalty.activity.title")}
    </h3>
    {!activity.data && <RowsPending error={activity.error} refetch={activity.refetch} />}
    {activity.data?.length === 0 && (
      <p className="px-4 py-6 text-ink-3">{translate("loyalty.activity.empty")}</p>
    )}
    <ul>
      {activity.data?.map((entry) => (
        <ActivityEntry key={entry.id} entry={entry} />
      ))}
    </ul>
  </section>
);

function ActivityEntry({ entry }: { entry: LoyaltyTransaction }) {
  const isEarned = entry.points > 0;
  const text = loyaltyActivityText(entry);
  return (
    <li className="flex h-11 items-center gap-2 border-b border-line-soft px-4">
      <Icon
        name={isEarned ? "loyIssued" : "loyRedeemed"}
        className={isEarned ? "text-success-ink" : "text-ink-3"}
      />
      <div className="min-w-0 flex-1">
        <div className="truncate font-medium" title={entry.customerName}>
          {entry.customerName}
        </div>
        <div className="truncate text-label text-ink-3" title={text}>
          {text}
        </div>
      </div>
      <span className={classList("font-medium", isEarned && "text-success-ink")}>
        {signedPoints(entry.points)}
      </span>
    </li>
  );
}

/** The last 30 days in four figures. */
function LoyaltyFigures({ summary }: { summary: LoyaltySummary | undefined }) {
  const filled = (text: string, values: Record<string, string | number>) =>
    summary && fillPlaceholders(text, values);
  return (
    <div className="grid grid-cols-4 border-b border-line px-4 pb-3">
      <LoyaltyFigure
        icon="loyLiability"
        label={translate("loyalty.figure.liability")}
        value={summary && formatRupees(summary.liabilityValue)}
        sub={filled(translate("loyalty.figure.outstanding"), {
          n: formatCount(summary?.pointsOutstanding ?? 0),
        })}
        guide="kpi-liability"
      />
      <LoyaltyFigure
        icon="loyIssued"
        label={translate("loyalty.figure.issued")}
        value={summary && formatCount(summary.pointsIssued)}
        sub={issuedChange(summary?.pointsIssued ?? 0, summary?.pointsIssuedPrevious ?? 0)}
        guide="kpi-issued"
      />
      <LoyaltyFigure
        icon="loyRedeemed"
        label={translate("loyalty.figure.redeemed")}
        value={summary && formatCount(summary.pointsRedeemed)}
        sub={filled(translate("loyalty.figure.discount"), { value: formatRupees(summary?.redeemedValue) })}
        guide="kpi-redeemed"
      />
      <LoyaltyFigure
        icon="loyMembers"
        label={translate("loyalty.figure.members")}
        value={summary && formatCount(summary.activeMembers)}
        sub={filled(translate("loyalty.figure.redemptions"), { n: summary?.redeemedThisMonth ?? 0 })}
        guide="kpi-members"
      />
    </div>
  );
}

interface LoyaltyFigureProps {
  icon: IconName;
  label: string;
  value: string | undefined;
  sub: string | undefined;
  guide: string;
}

const LoyaltyFigure = ({ icon, label, value = "-", sub, guide }: LoyaltyFigureProps) => (
  <div
    className="min-w-0 border-l border-line px-4 first:border-l-0 first:pl-0"
    {...guideId(`loyalty.loyalty-dashboard.${guide}`)}
  >
    <div className="flex items-center gap-1.5 text-label text-ink-2">
      <Icon name={icon} className="text-ink-3" />
      {label}
    </div>
    <div className="truncate text-figure font-semibold">{value}</div>
    <div className="h-4 truncate text-label text-ink-3">{sub}</div>
  </div>
);
