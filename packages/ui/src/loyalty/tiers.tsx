import type { LoyaltySummary } from "#shared/settings/loyalty.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { formatCount } from "#ui/lib/money-format.ts";

export type TierCount = LoyaltySummary["tierCounts"][number];

/** How many members each tier has. */
export const LoyaltyTierStrip = ({ tiers }: { tiers: readonly TierCount[] }) =>
  tiers.length > 0 && (
    <div
      className="flex min-h-10.5 flex-wrap items-center gap-x-6 gap-y-1 border-b border-line px-4"
      {...guideId("loyalty.loyalty-dashboard.tier-strip")}
    >
      <span className="text-label text-ink-2">{translate("loyalty.tiers")}</span>
      <dl className="contents">
        {tiers.map(({ tierId, tierName, colour, count }) => (
          <div key={tierId} className="flex items-center gap-2">
            <dt className="flex items-center gap-1.5">
              <TierStar colour={colour} />
              {tierName}
            </dt>
            <dd className="font-semibold">{formatCount(count)}</dd>
          </div>
        ))}
      </dl>
    </div>
  );

/** The star of a tier, in its own colour where it has one. */
export const TierStar = ({ colour }: { colour: string | null }) => (
  <span className="inline-flex" style={{ color: colour ?? "var(--line-strong)" }}>
    <Icon name="starFilled" size={14} />
  </span>
);
