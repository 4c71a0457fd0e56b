import type { LoyaltySummary } from "#shared/settings/loyalty.ts";
import { guideId } from "#ui/guides/registry.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { formatCount, formatRupees } from "#ui/lib/money-format.ts";
import { issuedChange } from "./texts.ts";

/** The last 30 days in four figures. */
export function LoyaltyFigures({ summary }: { summary: LoyaltySummary | undefined }) {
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
